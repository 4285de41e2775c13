/*
 * Tests the loading screen and the confirmation prompt against the templates of the real package.
 * Notifications open, update and close the panels, and the tests then read the nodes by their
 * path. Some tests run without served resources, when a panel must manage with its template;
 * others serve the package first, so that pictures and tips can be loaded.
 */
using Client.Resources;
using ContentBuilder;
using Engine.Ui;

namespace Client.Tests.Ui;

/// <summary>The loading screen and the prompt, with their real templates.</summary>
public sealed class BuiltInPanelTests() : PanelTest(Repository.Package)
{
    private const string Pictures = "texture/ui_loading.upk";

    private static readonly Action Nothing = () => { };

    /// <summary>
    /// A prompt takes a text, an ok action and optionally a cancel action, so two or three
    /// arguments are valid. The rows break one of these rules each.
    /// </summary>
    public static TheoryData<object?[], string> FaultyPrompts => new()
    {
        { [null, Nothing], "Confirm failed. content is null. " },
        { ["Really?", "no action"], "Confirm failed. ok is null. " },
        { ["Really?", Nothing, null], "Confirm failed. cancel is null. " },
        { ["Really?", Nothing, Nothing, Nothing], "Confirm failed. invalid args.Length:4" },
    };

    [Fact]
    public void Only_the_first_push_continues_and_before_the_resources_are_ready_the_screen_is_as_its_template()
    {
        Faults.Expect("CreatePanel failed");
        var continued = new List<Node>();
        Client.Send("Loading", "PushLoadingPanel", (Action<Node>)continued.Add);
        Client.Send("Loading", "PushLoadingPanel", (Action<Node>)continued.Add);

        // The second push fails because the panel exists, and its callback must not be called.
        Assert.Equal([Panels.PanelDict["LoadingPanel"]], continued);
        // The inner canvas sorts one above its panel, which keeps the text and bar over the
        // background.
        Assert.Equal((9999, 10000), (OrderOf("LoadingPanel"), Part<Canvas>("LoadingPanel/Loading").SortingOrder));
        Assert.Equal("", Part<Text>("LoadingPanel/Loading/Txt").Value);
        Assert.NotNull(Part<Image>("LoadingPanel/BG").Sprite);

        Client.Send("UpdateLoadingContent", null, 12);
        Assert.Equal("12", Part<Text>("LoadingPanel/Loading/Txt").Value);
    }

    /// <summary>
    /// Numbers of any type and numeric texts are accepted, and 7.0 is limited to 1. A refused body
    /// logs one error and leaves the slider at 0.03.
    /// </summary>
    [Theory]
    [InlineData(1, 1f, 0)]
    [InlineData(0.25f, 0.25f, 0)]
    [InlineData(7.0, 1f, 0)]
    [InlineData("0.5", 0.5f, 0)]
    [InlineData("half", 0.03f, 1)]
    [InlineData(true, 0.03f, 1)]
    [InlineData(null, 0.03f, 1)]
    public void Progress_is_any_number_or_its_text(object? body, float shown, int errors)
    {
        Faults.Expect("invalid param");
        Client.Send("Loading", "PushLoadingPanel");
        Client.Send("UpdateLoadingProgress", null, body);

        Assert.Equal((shown, errors), (Part<Slider>("LoadingPanel/Loading/Slider").Value, Client.Host.Problems.Count()));
    }

    [Fact]
    public void Another_picture_hides_the_bar_until_it_is_there_and_stays_when_its_bundle_has_gone()
    {
        PushWithAnotherPicture();
        Assert.Equal("A tip", Part<Text>("LoadingPanel/Loading/Txt").Value);
        // The bar is hidden by a scale of zero, not by deactivation, so its text can be set and
        // read meanwhile.
        Assert.Equal(Vector3.Zero, Part<Transform>("LoadingPanel/Loading").LocalScale);

        Assert.True(Client.Host.RunUntil(() => Part<Image>("LoadingPanel/BG").Enabled));
        Assert.Equal(Vector3.One, Part<Transform>("LoadingPanel/Loading").LocalScale);
        Assert.Contains(Pictures, Resources.Bundles.Loaded.Keys);

        // The bundle is given back shortly after the picture appears, and the sprite must survive
        // that.
        Client.Host.Run(0.3f);
        Assert.DoesNotContain(Pictures, Resources.Bundles.Loaded.Keys);
        Assert.StartsWith("bg_loading_00", Part<Image>("LoadingPanel/BG").Sprite!.Name);
    }

    [Fact]
    public void A_picture_that_comes_after_the_pop_harms_nothing_and_is_given_back()
    {
        PushWithAnotherPicture();
        Client.Send("Loading", "PopLoadingPanel");
        // Two seconds leave the load time to finish after its panel has gone; the bundle must then
        // be released without an error.
        Client.Host.Run(2);

        Assert.DoesNotContain(Pictures, Resources.Bundles.Loaded.Keys);
        Assert.Empty(Client.Host.Problems);
    }

    [Theory]
    [InlineData(true, 126, "ok ok cancel")]
    [InlineData(false, 0, "ok ok")]
    public void The_prompt_lies_over_the_loading_screen_and_stays_until_an_action_closes_it(bool asks, float okX, string expected)
    {
        var heard = new List<string>();
        object[] body = ["Really?", () => heard.Add("ok"), () => heard.Add("cancel")];
        Client.Send("Loading", "PushLoadingPanel");
        // Without the third element there is no cancel action: the ok button moves from x = 126 to
        // the middle, and the click on cancel is not heard.
        Client.Send("Prompt", "Confirm", asks ? body : body[..2]);
        Client.Send("Prompt", "Confirm", new object[] { "Another", Nothing });
        Client.Host.Step();
        // Clicking ok twice shows that a click does not close the prompt by itself; the owner has
        // to send ClosePanel, as below.
        Array.ForEach(["PromptPanel/BtnOk", "PromptPanel/BtnOk", "PromptPanel/BtnCancel"], Click);

        Assert.Equal(expected, string.Join(' ', heard));
        Assert.Equal(new(okX, -160, 0), Part<Transform>("PromptPanel/BtnOk").LocalPosition);
        // The second prompt was refused, so the first text still stands.
        Assert.Equal("Really?", Part<Text>("PromptPanel/Content/Text").Value);

        Client.Send("Panel", "ClosePanel", "Prompt");
        Client.Host.Step();
        Faults.AssertSingle("The prompt panel is already existed.");
    }

    [Theory]
    [MemberData(nameof(FaultyPrompts))]
    public void A_faulty_prompt_shows_nothing(object?[] body, string error)
    {
        Client.Send("Prompt", "Confirm", body);

        Assert.Empty(Panels.PanelDict);
        Faults.AssertSingle(error);
    }

    private void PushWithAnotherPicture()
    {
        Client.Serve(Repository.Package);
        // A single row makes the tip predictable.
        MetaDataManager.Instance.ParseMetaData("XiaoTieShiMetaData", """{ "1": { "ID": 1, "Prompt": "A tip" } }""");
        Client.Send("Loading", "PushLoadingPanel");
        // A push may keep the template's picture, and then the background stays enabled. The panel
        // is therefore popped and pushed again until the background is disabled, which means that
        // another picture is on its way.
        while (Part<Image>("LoadingPanel/BG").Enabled)
        {
            Client.Send("Loading", "PopLoadingPanel");
            Client.Host.Step();
            Client.Send("Loading", "PushLoadingPanel");
        }
    }
}
