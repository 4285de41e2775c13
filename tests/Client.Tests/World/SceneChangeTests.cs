/*
 * Follows a scene change from the request to the finished scene. ChangeScene starts it, RunChange
 * lets it run to its end, and Enter is used where a test just needs to be in a scene. Hub writes
 * down the calls it receives and Failing throws from its own, so the tests can check order, timing
 * and what happens on errors. The old scene is disposed first; the new one is then loaded, given
 * its preloads one at a time, and finished.
 */
using Client.Resources;
using Client.World;
using Engine.Content;

namespace Client.Tests.World;

public sealed class SceneChangeTests(ScenePackage package) : SceneTest(package)
{
    private static readonly SceneData Town = new(7, "Town");

    [Fact]
    public void A_change_to_a_map_takes_a_tick_for_each_step_even_when_the_game_is_frozen()
    {
        // With time frozen, any step that waited on scaled time would never end.
        Time.Scale = 0;
        Changer.ChangeScene<Hub>(true, Town, true);
        Assert.Null(Changer.CurScene);
        Assert.Equal(LoadPriority.High, Loading.Priority);
        RunChange();

        var hub = Assert.IsType<Hub>(Changer.CurScene);
        Assert.Equal(["loaded Gate", "YuLongDemo", "HuShaDemo", "finished"], hub.Calls);
        // Distinct frame numbers mean that no two preloads were handed over in the same frame.
        Assert.Distinct(hub.Frames);
        Assert.Equal((7, LoadPriority.Normal), (Changer.CurCopyMetaID, Loading.Priority));
        Assert.Equal(
            ["Memory ClearMemory ", "Resource UnloadAssetBundle Town.upk", "Master CreateMasterInstance "],
            Client.Notifications.Where(sent => sent.Type is not null).Select(sent => $"{sent.Name} {sent.Type} {sent.Body}"));

        float[] progress = [.. Client.Notifications.Where(sent => sent.Name == "UpdateLoadingProgress").Select(sent => (float)sent.Body!)];
        // The count may vary a little with the number of frames, but the values must never go down
        // and must run from 0 to 1.
        Assert.InRange(progress.Length, 17, 25);
        Assert.Equal(progress.Order(), progress);
        Assert.Equal((0, 1), (progress[0], progress[^1]));
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void A_second_change_is_refused_and_the_old_scene_is_disposed_before_anything_is_unloaded()
    {
        Enter<Hub>();
        var old = (Hub)Changer.CurScene!;

        Changer.ChangeScene<Hub>(false, Town, false);
        // The old scene still finds its Gate while it is being disposed, which shows that its map
        // has not been unloaded yet.
        Assert.Equal("disposed Gate", old.Calls[^1]);
        Changer.ChangeScene<LoginScene>(false, null, false);
        RunChange();
        Faults.AssertSingle("changeStage Error : Changing Stage Now.");
        Assert.Same(old, Changer.PreScene);
        // The refused request leaves the first one intact, so a Hub arrives and not the login. It
        // has no preloads because the first argument of its ChangeScene was false.
        Assert.Equal(["loaded Gate", "finished"], Assert.IsType<Hub>(Changer.CurScene).Calls);
    }

    [Fact]
    public void Preloads_that_never_answer_or_cannot_be_asked_for_arrive_empty_even_when_the_game_is_frozen()
    {
        Faults.Expect("cannot start a routine", "invalid res pattern", "has not arrived within 30 s");
        Time.Scale = 0;
        Changer.ChangeScene<Hub>(true, new SceneData(Hub.WithOddPreloads, "Town"), false);
        var hub = (Hub)Changer.NextScene!;
        Client.Host.RunUntil(() => hub.Calls.Count > 0);
        // Loading the map needs this node, so it is switched off only once the scene has made its
        // first call. From then on no preload can start a routine.
        Resources.Node.SetActive(false);

        RunChange();
        Assert.Equal(["loaded Gate", "no Tune", "no Odd", "no YuLongDemo", "no HuShaDemo", "finished"], hub.Calls);
        Client.AssertLogged("invalid res pattern: *.mp3");
        Client.AssertLogged("has not arrived within 30 s");
    }

    [Fact]
    public void A_scene_kind_that_fails_does_not_hold_the_change_up()
    {
        Faults.Expect("cannot finish", "cannot leave", "cannot load");
        Enter<Failing>();
        Enter<Hub>();

        Assert.IsType<Hub>(Changer.CurScene);
        // The order shows that loading and finishing fail on the way in, and leaving fails during
        // the following change to Hub.
        Assert.Collection(
            Client.Host.Problems,
            problem => Assert.Contains("cannot load", problem),
            problem => Assert.Contains("cannot finish", problem),
            problem => Assert.Contains("cannot leave", problem));
    }

    /// <summary>
    /// Each method throws its own text, so a test can tell from the host's problems which one
    /// failed.
    /// </summary>
    private sealed class Failing : BasicScene
    {
        public override SceneType SceneType => SceneType.BATTLE;

        public override void SceneLoaded() => throw new InvalidOperationException("cannot load");

        public override void FinishToChangeScene() => throw new InvalidOperationException("cannot finish");

        public override void Dispose() => throw new InvalidOperationException("cannot leave");
    }
}

/// <summary>
/// Records the calls a change makes, in order, and offers a fixed set of preloads. Tests of other
/// scenes use it as the map they come from.
/// </summary>
internal sealed class Hub : BasicScene
{
    /// <summary>
    /// A CopyMetaID that makes GetPreloadRes add two more resources; other values, or no scene
    /// data, leave just the two models.
    /// </summary>
    public const int WithOddPreloads = 13;

    public override SceneType SceneType => SceneType.HUB;

    public List<string> Calls { get; } = [];

    public List<int> Frames { get; } = [];

    public override void GetPreloadRes(List<ResID> resIDList, SceneData? sceneData)
    {
        resIDList.AddRange(new("Character", "YuLong", "YuLongDemo", "*.prefab"), new("Character", "HuSha", "HuShaDemo", "*.prefab"));
        if (sceneData?.CopyMetaID == WithOddPreloads)
        {
            resIDList.AddRange(new("BGM", "Town", "Tune", "*.mp3"), new("Other", "Town", "Odd", "*.asset"));
        }
    }

    /// <summary>
    /// The name of the Gate found at this moment shows whether the map's nodes exist; without one
    /// the entry ends after "loaded ".
    /// </summary>
    public override void SceneLoaded() => Calls.Add("loaded " + Node.Find("Gate")?.Name);

    public override void InstantiateRes(Res res)
    {
        // A preload that brought no Template is recorded as "no" and its name, so empty arrivals
        // stay visible in the sequence.
        Calls.Add((res.Obj as Template)?.Name ?? "no " + res.ResID.Name);
        Frames.Add(Time.FrameCount);
    }

    public override void FinishToChangeScene() => Calls.Add("finished");

    public override void Dispose() => Calls.Add("disposed " + Node.Find("Gate")?.Name);
}
