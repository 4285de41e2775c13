/*
 * Drives the text commands that show, dress and hide models on images of the interface, and checks
 * the models, cameras and temporary textures that result. Show and Hide send the commands, and a
 * test settles the town before it looks a model up by its image name. The town is shared by the
 * tests of the class, so each test has to take its own images away again.
 */
using Engine.Rendering;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>Models on images of the interface.</summary>
public sealed class ModelImageTests(Strangers town) : IClassFixture<Strangers>, IDisposable
{
    /// <summary>
    /// Each value fills three fields. Show puts the image name in front and two numbers behind,
    /// which makes the six fields the command needs at least.
    /// </summary>
    private const string Figure = "YuLong/YuLongFigure|4|1", Deer = "RiverDeer#RiverDeer|102|4001", Wings = "Crane#CraneWing|103|5001";

    private readonly Strangers _town = town;

    /// <summary>
    /// Runs after each test while the shared town lives on; an image left showing would keep slot 0
    /// from the next test.
    /// </summary>
    public void Dispose() => Array.ForEach(["main", "other"], Hide);

    [Fact]
    public void Each_image_has_a_camera_that_sees_only_its_own_model_and_every_texture_goes_back()
    {
        int textures = RenderTexture.TemporaryCount;
        Show("main", Figure);
        Show("a", Deer);
        Show("b", Wings);
        _town.Settle();
        Assert.Equal(textures + 3, RenderTexture.TemporaryCount);
        Assert.Equal([0, 20, 40], Slots("main", "a", "b"));
        Assert.Null(UIViewUtil.GetUIModelByName("a")!.GetComponent<Client.Players.Steed>());

        // Hiding the middle model closes the gap: b moves from 40 to 20, and c takes 40.
        Hide("a");
        Show("c", Deer);
        _town.Settle();
        Assert.Equal([0, 20, 40], Slots("main", "b", "c"));
        Assert.Equal(0.8f, UIViewUtil.GetUIModelByName("b")!.Transform.LocalPosition.Y);

        Array.ForEach(["main", "b", "c"], Hide);
        _town.Game.Step();
        Assert.Equal(textures, RenderTexture.TemporaryCount);
        Assert.DoesNotContain(Camera.All, camera => camera.CullingMask == 1 << Layers.UI_PLAYER);
    }

    [Fact]
    public void Only_the_latest_request_of_an_image_is_served_and_its_model_is_dressed_apart_from_the_hero()
    {
        // Nothing steps between these four requests, so they wait together. An outdated one that
        // was still served would leave a second Animator in the container and fail Assert.Single.
        Show("main", Deer);
        Hide("main");
        Show("main", Figure);
        Show("main", Figure);
        _town.Settle();
        var model = Assert.Single(Node.Find("UIModelContainer")!.GetComponentsInChildren<Engine.Animation.Animator>()).Node;
        Assert.Equal("YuLongFigure_main", model.Name);

        var plain = Clothes(_town.Game.Body.Node);
        // The last field names the image, so only its model is dressed; the hero must keep the
        // very same mesh object.
        Notify("Player", "UpdatePlayerAvatar", "1601|2102|main");
        _town.Settle();
        Assert.Same(plain, Clothes(_town.Game.Body.Node));
        Assert.NotEqual(plain!.VertexCount, Clothes(model)!.VertexCount);
        Assert.All(Drawn(model), part => Assert.Equal(Layers.UI_PLAYER, part.Node.Layer));
    }

    [Fact]
    public void A_text_that_makes_no_sense_is_logged_and_takes_no_image()
    {
        // Fields count from 0. The rows fail in turn on a path without a slash, on a word in field
        // 3, on seven fields where field 9 is wanted, and on three fields where six are the least.
        foreach (var (text, line) in new[]
        {
            ("main|YuLongFigure|4|1|64|64", "'paths.Length' is not 2."),
            ("main|YuLong/YuLongFigure|4|one|64|64", "Field 3 is not a number"),
            ("main|Guard/Guard|1|1|64|64|180", "Field 9 is missing"),
            ("main|YuLong/YuLongFigure|4", "'args' length is less than 6."),
        })
        {
            Notify("Avatar", "ShowModelOnUI", text);
            Faults.AssertSingle(line);
        }

        // Slot 0 is still free only if none of the refused texts for main took it.
        Show("other", Figure);
        _town.Settle();
        Assert.Equal([0], Slots("other"));
    }

    [Theory]
    [InlineData("InkCarp#InkCarp|100|3002")]
    [InlineData("HuSha/HuSha2|1002|1302")]
    public void Companions_and_weapons_are_found_by_their_own_names(string model)
    {
        Show("main", model);
        _town.Settle();
        Assert.NotEmpty(Drawn(UIViewUtil.GetUIModelByName("main")!));
    }

    [Fact]
    public void A_pop_up_stands_beside_the_pointer_but_never_over_the_edge()
    {
        var (screen, popUp) = (ManagerUtil.PanelManager!.RootCanvasTF!, Engine.Ui.UiRect.Of(new Node("PopUp")));
        popUp.Size = new(200, 100);
        Engine.Interaction.InputFeed.Click(new(Screen.Width - 20, Screen.Height / 2f));
        _town.Settle();

        float unitsPerPixel = Engine.Ui.UiRect.Of(screen.Node).Width / Screen.Width;
        // Positions count from the middle of the screen, so the pointer is at half the width less
        // 20. Direction 0 would cross the right edge and is held back by half the pop-up, 100.
        // Direction 1 goes to the left: 20 + 10 of gap + 100 = 130.
        Assert.Equal((Screen.Width / 2f) - 100, X(direction: 0) / unitsPerPixel, 0.5f);
        Assert.Equal((Screen.Width / 2f) - 130, X(direction: 1) / unitsPerPixel, 0.5f);

        float X(int direction) => float.Parse(UIViewUtil.CheckRect(screen, popUp.Transform, 10, direction)!.Split('|')[0], System.Globalization.CultureInfo.InvariantCulture);
    }

    private static void Show(string image, string model) => Notify("Avatar", "ShowModelOnUI", $"{image}|{model}|128|128");

    private static void Hide(string image) => Notify("Avatar", "HideModelOnUI", $"{image}|||");

    /// <summary>
    /// Evaluated lazily, so the camera check runs while the caller's assertion reads the values.
    /// Single also fails when an image has no camera or two.
    /// </summary>
    private static IEnumerable<float> Slots(params string[] images) => images.Select(image =>
    {
        float x = UIViewUtil.GetUIModelByName(image)!.Transform.LocalPosition.X;
        Assert.Equal(x, Camera.All.Single(camera => camera.Target?.Name == "rt_" + image).Transform.LocalPosition.X);
        return x;
    });
}
