/*
 * Plays cutscenes in a running game and checks who draws, who is told of the end, and what is
 * restored. A cutscene is asked for by a "Cutscene" notification whose body is a name or an array
 * with a callback. With a bare name the end shows up as a Lua line in the Wiretap; with an array
 * the callback is run. The camera triple in Drawing is compared before and after, since the map
 * and interface cameras have to come back.
 */
using Client.World;
using Engine.Effects;
using Engine.Interaction;
using Engine.Rendering;

namespace Play.Tests;

public sealed class CutsceneTests : IDisposable
{
    /// <summary>
    /// xUnit builds the class anew for each test, so no test sees a cutscene or a time scale left
    /// by another; Dispose ends the game afterwards.
    /// </summary>
    private readonly Game _game = new(new HeroSetup { Level = 6 });

    private static CutsceneProxy Cutscenes => ProxyUtil.CutsceneProxy!;

    /// <summary>The cameras of the map, the interface and the cutscene.</summary>
    private static (bool, bool, bool) Drawing =>
        (ManagerUtil.CameraManager!.MainCamera!.Enabled, ManagerUtil.PanelManager!.GuiCamera!.Enabled, ManagerUtil.CameraManager.CutsceneCamera!.Enabled);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_of_the_storys_cutscenes_plays_to_its_end_and_tells_the_scripts()
    {
        var tap = new Wiretap();
        foreach (string name in new[] { "Opening1", "GuardianWakes2", "LampsComeHome3", "FoxReads4", "HillGlows1", "DeerWatches2" })
        {
            Start(name);
            Assert.Equal((false, false, true), Drawing);
            // RunUntil returns how long the game ran, so the range also catches a cutscene that is
            // cut short or overruns.
            Assert.InRange(_game.RunUntil(() => Cutscenes.CutsceneState == CutsceneState.NONE), 8.9f, 28.7f);
            Assert.Equal((true, true, false), Drawing);
        }

        Assert.Equal(6, tap.Lines.Count(line => line == "Lua Story/CutscenePlayFinish"));
    }

    [Fact]
    public void A_click_that_is_not_left_over_from_before_skips_to_the_level_script_and_thaws_time()
    {
        var tap = new Wiretap();
        int ends = 0;
        Start(new object[] { CutsceneConst.CUTSCENE_PIAN_ZHANG, "Opening4", true, new Action(() => ends++) });
        // Time is stopped by hand, so that the 1 read after the skip shows that ending the
        // cutscene sets it going again.
        Time.Scale = 0;

        Click();
        _game.Run(2);
        // The first click must not end the cutscene, not even two seconds later; the second one
        // does, and raises the count to 1.
        Assert.Equal(0, ends);
        Click();

        Assert.Equal((1, 1f, (true, true, false)), (ends, Time.Scale, Drawing));
        Assert.DoesNotContain("Lua Story/CutscenePlayFinish", tap.Lines);

        Start("Opening4");
        _game.Press(Key.Escape);
        Assert.Equal((true, true, false), Drawing);

        void Click()
        {
            // A click takes effect only as frames run, hence the 0.2 seconds after it.
            InputFeed.Click(new(640, 360));
            _game.Run(0.2f);
        }
    }

    [Fact]
    public void A_storys_cutscene_ends_a_transformations_first_and_one_that_is_missing_counts_as_played()
    {
        Util.SendNotification("Cutscene", null, "PlayMorphCutscene");
        // A transformation's cutscene leaves the interface camera on and moves the HUD to another
        // layer instead, so both are checked here and again once the story's cutscene takes over.
        Assert.Equal(((false, true, true), Layers.OUT_SCENES), (Drawing, Node.Find("HudPanel")!.Layer));

        var tap = new Wiretap();
        Util.SendNotification("Cutscene", "Missing", "StartCutscene");
        // No frame has run since the request: the view is already restored, but the state is still
        // NORMAL and turns to NONE within the next second.
        Assert.Equal(((true, true, false), Layers.UI, CutsceneState.NORMAL), (Drawing, Node.Find("HudPanel")!.Layer, Cutscenes.CutsceneState));
        _game.RunUntil(() => Cutscenes.CutsceneState == CutsceneState.NONE, 1);
        Faults.AssertSingle("Missing");
        Assert.Contains("Lua Story/CutscenePlayFinish", tap.Lines);

        int ends = 0;
        Util.SendNotification("Cutscene", new object[] { CutsceneConst.CUTSCENE_PIAN_ZHANG, "Missing", true, new Action(() => ends++) }, "StartCutscene");
        _game.RunUntil(() => ends == 1, 1);
        Faults.AssertSingle("Missing");
    }

    [Fact]
    public void Leaving_the_map_in_a_cutscene_keeps_the_loading_screen_and_calls_no_level_script()
    {
        int ends = 0;
        Start(new object[] { CutsceneConst.CUTSCENE_PIAN_ZHANG, "Opening1", true, new Action(() => ends++) });
        Time.Scale = 0;

        _game.Server.World.Travel.Gates.Go(_game.OnServer, 2);
        // Stopping as soon as the change of scene begins lets the loading screen be looked at
        // before play resumes.
        _game.RunUntil(() => ManagerUtil.MySceneManager!.IsChangingState);
        _game.Run(0.3f);
        Assert.NotNull(Node.Find("LoadingPanel"));
        _game.AwaitPlay();

        Assert.Equal((0, 1f, (true, true, false)), (ends, Time.Scale, Drawing));
    }

    [Fact]
    public void The_marks_under_the_hero_and_a_target_stay_out_of_the_picture_with_them()
    {
        // Locking has to come before the cutscene, as it brings up the mark under the target that
        // is looked for next.
        _game.Body.Locked(true);
        var underTarget = Assert.Single(Scenes.FindAll<EffectPack>(), effect => effect.Name.StartsWith("FX_IFFSignal"));
        var underHero = _game.Body.Node.GetComponentInChildren<Client.Players.FightRing>()!;
        Start("GuardianWakes2");

        Assert.All(
            new[] { underTarget.Node, underHero.Node }.Select(mark => mark.FindChild("Ring")!.Layer),
            layer => Assert.Equal((true, false), (ManagerUtil.CameraManager!.MainCamera!.Draws(layer), ManagerUtil.CameraManager.CutsceneCamera!.Draws(layer))));
    }

    private void Start(object body)
    {
        // Waiting for IsListen means that callers press keys or click only once the cutscene is
        // taking input.
        Util.SendNotification("Cutscene", body, "StartCutscene");
        _game.RunUntil(() => Cutscenes.IsListen);
    }
}
