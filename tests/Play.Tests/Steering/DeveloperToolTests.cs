/*
 * Checks that the console and the debug drawings are missing from an ordinary run, work in a
 * development run, and are gone again when their keys are pressed a second time.
 */
using Client.Platform;
using Engine.Interaction;
using Engine.Rendering;

namespace Play.Tests.Steering;

public sealed class DeveloperToolTests
{
    [Fact]
    public void Only_a_development_run_has_the_console_and_the_drawings_and_both_leave_nothing_behind()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 3 }, server: options => options with { GameMasters = ["Mei"] });
        Assert.Empty(Scenes.FindAll<GmCommandManager>());
        Application.IsDevelopment = true;
        // Offer comes after the switch to development, and the console is there only from then on.
        DeveloperTools.Offer();
        game.Settle();

        var console = Scenes.FindAll<GmCommandManager>().Single();
        game.Press(Key.F9);
        game.Step();
        // The open console covers the middle of the screen; after the second F9 the same spot must
        // hit nothing.
        Assert.StartsWith("ClickBlocker", Surface.Hit(Screen.Size / 2)?.Name);
        console.searchItem(GmCommandManager.ItemSearchState.META_ID, "600");
        Assert.Equal([6001, 6002], console.searchItemList.Select(row => row.ID));
        console.sendGmChat("level 7");
        game.Press(Key.F9);
        game.Settle();
        Assert.Equal((7, null), (ProxyUtil.MasterProxy!.BasicInfo!.Level, Surface.Hit(Screen.Size / 2)));

        var drawings = ManagerUtil.DebugDrawManager!;
        game.Press(Key.F10);
        drawings.DrawMonsterPos(Vector3.One);
        drawings.ToggleGrid();
        Assert.Equal(1250, Node.Find("DebugDrawGO")!.Transform.ChildCount);
        // Takes the largest value on each axis over all the lines' points, which gives the far
        // corner of the grid.
        Assert.Equal(new Vector3(500, 0, 500), Scenes.FindAll<LineRenderer>().SelectMany(line => line.Points).Aggregate(Vector3.Max));
        game.Press(Key.F10);
        Assert.Null(Node.Find("DebugDrawGO"));
    }
}
