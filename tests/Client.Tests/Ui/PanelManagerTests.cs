/*
 * Checks how panels are stacked, requested, scaled and closed by the PanelManager. Most tests open
 * packaged panels with Open or a "Panel" notification, let the host run while they load, and then
 * read PanelDict, the sorting orders or the notifications recorded by Client. Ordinary panels are
 * numbered 10, 20, 30 from the bottom up, and closing one moves those above it down a step.
 */
using Client.Platform;
using Engine.Ui;

namespace Client.Tests.Ui;

public sealed class PanelManagerTests : PanelTest, IClassFixture<PanelPackage>
{
    public PanelManagerTests(PanelPackage package) : base(package.Files.Data) => Client.Serve(package.Files.Data);

    [Fact]
    public void Closing_renumbers_and_reports_the_panels_above_while_filter_panels_stand_apart()
    {
        // Wait gets order 0 and uses up no step, so Mail follows Bag directly with 20.
        Array.ForEach(["Bag", "Wait", "Mail", "Shop"], group => Open(group));
        Assert.Equal([10, 0, 20, 30], Panels.PanelDict.Keys.Select(OrderOf));

        Panels.ClosePanel("Wait");
        Client.Send("Panel", "ClosePanel", "Bag");
        Assert.Equal((10, 20), (OrderOf("MailPanel"), OrderOf("ShopPanel")));
        Panels.ClosePanel("ShopPanel");

        // Only closing Bag leads to reports: Mail goes from 20 to 10 and Shop from 30 to 20.
        // Closing Wait adds none, and neither does the last call, which has nothing above it.
        Assert.Equal([new("UpdateSortingOrder", "MailPanel", null), new("UpdateSortingOrder", "ShopPanel", null)], Client.ToLua);
        Assert.Equal(new(1920, 1080), Vector2.Round(Part<UiRect>("MailPanel").Rect.Size));
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void Request_close_request_gives_one_panel_and_one_callback_with_the_first_arguments()
    {
        // No frame passes between these requests, so the first load is still pending when the rest
        // arrive. The close drops its loading state, which lets "second" in; "third" then meets a
        // load in progress and causes the single fault.
        LuaManager.State!.DoString("""
            heard = ""
            local function request(word)
              local done = function(node, argument) heard = heard .. node.Name .. " " .. argument .. ";" end
              Util.SendNotification("Panel", { "Bag", "BagPanel", nil, done, word, false }, "CreatePanel")
            end
            request("first")
            Util.SendNotification("Panel", "Bag", "ClosePanel")
            request("second")
            request("third")
            """);
        Client.Host.Run(1);

        Assert.Equal("BagPanel first;", LuaManager.State.DoString("return heard"));
        Assert.Single(Root.GetComponentsInChildren<Canvas>(), canvas => canvas.Name == "BagPanel");
        Faults.AssertSingle("already loading now");
        Client.AssertLogged("loading state has been deleted. panelName:BagPanel");
    }

    [Fact]
    public void A_panel_that_failed_or_was_destroyed_from_outside_holds_no_place()
    {
        Panels.CreatePanel("Flat", "FlatPanel");
        Client.Host.Run(1);
        Open("Bag");
        Open("Mail");
        // Destroying the node directly goes round ClosePanel, so the manager has to find out by
        // itself. Mail then moves down to 10 and the new Bag goes on top with 20.
        Panels.PanelDict["BagPanel"].DestroyImmediate();
        Open("Bag");

        Assert.Equal((10, 20), (OrderOf("MailPanel"), OrderOf("BagPanel")));
        Assert.Null(Root.FindChild("FlatPanel"));
        Faults.AssertSingle("FlatPanel");
    }

    /// <summary>
    /// The limit lies between 1.77 (1770 by 1000, match 0) and about 1.778 (1920 by 1080, match 1).
    /// </summary>
    [Theory]
    [InlineData(2400, 1080, 1)]
    [InlineData(1920, 1080, 1)]
    [InlineData(1770, 1000, 0)]
    [InlineData(1280, 800, 0)]
    public void Only_screens_wider_than_the_limit_scale_by_height(int width, int height, float match)
    {
        Screen.WindowSize = (width, height);
        // 0.5 is neither of the expected results, so it shows if adding the manager leaves Match
        // untouched.
        Root.GetComponent<Scaler>()!.Match = 0.5f;
        new Node().AddComponent<PanelManager>();

        Assert.Equal(match, Root.GetComponent<Scaler>()!.Match);
    }

    [Fact]
    public void The_default_views_open_once_and_without_a_script()
    {
        for (int push = 0; push < 2; push++)
        {
            Client.Send("DefaultView", "PushDefaultViews");
            Client.Host.Run(1);
        }

        Assert.Equal([null, null, null], Panels.PanelDict.Values.Select(panel => panel.GetComponent<LuaBehaviour>()));
        Assert.Empty(Client.Host.Problems);
    }

    [Theory]
    [InlineData(false, 1920)]
    [InlineData(true, 1760)]
    public void A_notch_narrows_an_adapted_panel(bool notch, float width)
    {
        Client.With(typeof(ScreenAdaptationManager));
        if (notch)
        {
            // The width lost is twice the 80 given here: 1920 - 160 = 1760.
            ManagerUtil.ScreenAdaptationManager!.ScreenAdaptation("80");
        }

        Open("Notch");
        Client.Host.Step();
        Assert.Equal(width, Part<UiRect>("NotchPanel").Width, 0.01f);
    }
}
