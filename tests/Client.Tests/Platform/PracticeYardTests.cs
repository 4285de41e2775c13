/*
 * Loads the Practice scene from the repository's content and plays it with fed mouse and key input
 * on simulated frames. The constructor offers the scene, loads it and runs seven seconds, so the
 * partners already stand in "Watch" when a test begins. Tests then act through Click or set
 * positions and goals directly, and wait with RunUntil, whose time limit turns a stuck figure into
 * a failure. They judge by state names, blow counts and distances.
 */
using Client.Platform.Practice;
using Client.Presentation;
using ContentBuilder;
using Engine.Audio;
using Engine.Content;
using Engine.Effects;
using Engine.Interaction;
using Engine.Pooling;
using Engine.Rendering;
using Engine.Ui;

namespace Client.Tests.Platform;

/// <summary>Plays the real scene with the mouse, without a window.</summary>
public sealed class PracticeYardTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly PracticeYard _yard;

    public PracticeYardTests()
    {
        var content = new ContentFolder(Repository.Content);
        // Supplied before the scene is built, so the material can be found by name once the hero
        // leaves ghosts.
        BuiltIn.Supply("Materials/MotionGhost", content.Load<Material>("builtin/Materials/MotionGhost.material"));
        Launch.StartBare();
        Scenes.Offer("Practice", content.Load<SceneAsset>("bundles/Map/Practice/Practice.scene").Build);
        Scenes.Load("Practice");
        _yard = Scenes.FindAll<PracticeYard>().Single();
        _host.Run(7);
    }

    private Sparrer Hero => _yard.Hero;

    public void Dispose()
    {
        // Copied before the host goes and checked after it, so a test with problems still releases
        // the host.
        string[] problems = [.. _host.Problems];
        _host.Dispose();
        Assert.Empty(problems);
    }

    [Fact]
    public void The_hero_walks_round_a_lantern_to_where_one_clicks_and_his_shadow_goes_with_him()
    {
        var (lantern, goal) = (new Vector3(4.9f, 0, 4.9f), new Vector3(6.2f, 0, 5.8f));
        float nearest = float.MaxValue;
        Click(goal);

        // Hearing steps first also proves that he has set off; otherwise the wait for "Stand"
        // below could end before he moves.
        Assert.True(_host.RunUntil(() => Mixer.FindGroup("Step")!.IsPlaying, 1));
        // The condition doubles as a probe: it records the smallest distance to the lantern while
        // he walks. At least 0.65 means he went round it, at most 1.2 that he did pass it.
        Assert.True(_host.RunUntil(
            () =>
            {
                nearest = MathF.Min(nearest, (Hero.Transform.Position - lantern).Flat.Length());
                return Hero.Mind.StateName == "Stand";
            },
            4));

        Assert.InRange(nearest, 0.65f, 1.2f);
        Assert.InRange((Hero.Transform.Position - goal).Flat.Length(), 0, 0.2f);
        Assert.True(Scenes.FindAll<Projector>().Single().Transform.Position.Flat.IsNear(Hero.Transform.Position.Flat));
    }

    [Theory]
    [InlineData("Golem", 15)]
    [InlineData("Golem", 60)]
    [InlineData("Boar", 15)]
    [InlineData("Boar", 30)]
    [InlineData("Fox", 15)]
    [InlineData("Fox", 60)]
    public void Every_swing_lands_once_and_the_partner_flinches_falls_and_comes_back_whole(string name, int framesPerSecond)
    {
        float frame = 1f / framesPerSecond;
        var partner = Partner(name);
        // Taken before the first blow, to compare with the looks after the return.
        var looks = partner.Node.GetComponentInChildren<SkinnedRenderer>()!.SharedMaterials;
        // One unit above the feet, so that the click meets the body and not the ground.
        Click(partner.Transform.Position + Vector3.Up);

        Assert.True(_host.RunUntil(() => Hero.Mind.StateName == "Thrust", 4, frame));
        Assert.True(_host.RunUntil(() => partner.BlowsTaken == 1, 0.6f, frame));
        Assert.Equal(("Flinch", 0), (partner.Mind.StateName, Hero.BlowsTaken));
        Assert.True(Node.Find("FX_HitSpark")!.GetComponent<EffectPack>()!.IsPlaying);
        Assert.True(Hero.Node.GetComponentInChildren<WeaponTrail>()!.RungCount > 1);
        Assert.True(Mixer.FindGroup($"{name}_Hurt")!.IsPlaying);

        // Starts at 1 because the first Thrust is already under way. A swing counts when its state
        // is entered, so Thrust, Thrust, Sweep over three frames adds one. The pattern takes in
        // all three names before && applies.
        var (swings, state) = (1, Hero.Mind.StateName);
        Assert.True(_host.RunUntil(
            () =>
            {
                swings += Hero.Mind.StateName != state && Hero.Mind.StateName is "Thrust" or "Sweep" or "Smash" ? 1 : 0;
                state = Hero.Mind.StateName;
                return partner.Animator.CurrentState().Is("Death");
            },
            10,
            frame));
        // Equality rules out both a swing that missed and one that counted twice, at long frames
        // as well as short ones.
        Assert.Equal(partner.Endurance, swings);

        Assert.True(_host.RunUntil(() => !partner.Node.ActiveSelf, 4, frame));
        Assert.True(_host.RunUntil(() => partner.Node.ActiveSelf, 3, frame));
        // Serial 2 shows that the same pooled node was spawned a second time, not replaced by a
        // new one.
        Assert.Equal((true, "Arrive", 2), (partner.IsStanding, partner.Mind.StateName, Pools.SpawnSerial(partner.Node)));
        Assert.Equal(looks, partner.Node.GetComponentInChildren<SkinnedRenderer>()!.SharedMaterials);
    }

    [Theory]
    [InlineData("Golem", 15)]
    [InlineData("Boar", 15)]
    [InlineData("Fox", 15)]
    [InlineData("Golem", 60)]
    [InlineData("Boar", 60)]
    [InlineData("Fox", 60)]
    public void A_partner_finds_the_hero_walks_up_and_strikes_him_and_goes_home_when_he_has_fled(string name, int framesPerSecond)
    {
        float frame = 1f / framesPerSecond;
        var partner = Partner(name);
        var post = partner.Transform.Position;
        Assert.Equal("Watch", partner.Mind.StateName);
        // Four units in front of the partner, within its view; the move to z = 11 further down
        // takes him out of reach again.
        Hero.Transform.Position = post + partner.Transform.Forward * 4;

        Assert.True(_host.RunUntil(() => partner.Mind.StateName == "Strike", 3, frame));
        Assert.True(_host.RunUntil(() => partner.Mind.StateName == "Breathe", 2, frame));
        // Checked in "Breathe", when the strike is over, so a blow that landed twice would show.
        Assert.Equal(1, Hero.BlowsTaken);
        Assert.True(Vector3.Distance(post, partner.Transform.Position) > 2);

        Hero.Transform.Position = new Vector3(0, 0, 11);
        Assert.True(_host.RunUntil(() => partner.Mind.StateName == "Watch", 5, frame));
        Assert.InRange(Vector3.Distance(post, partner.Transform.Position), 0, 0.2f);
    }

    [Fact]
    public void Sent_to_where_a_partner_stands_the_hero_stops_at_it()
    {
        var golem = Partner("Golem");
        // Without its mind the golem neither walks nor strikes, so the gap at the end is the
        // hero's doing.
        golem.Mind.Enabled = false;
        Hero.Goal = golem.Transform.Position;
        Hero.Mind.Send("Go");

        Assert.True(_host.RunUntil(() => Hero.Mind.StateName == "Stand", 3));
        Assert.InRange(Hero.GapTo(golem), 0.1f, 0.5f);
    }

    [Fact]
    public void All_three_close_in_at_once_and_the_whirl_strikes_them_all()
    {
        var partners = Sparrer.All.Where(other => other != Hero).ToList();
        foreach (var partner in partners)
        {
            // Provokes the partner and already counts as one blow. The final range of 2 to 3
            // therefore means that the whirl added one or two.
            partner.TakeBlow(Hero);
        }

        // Waits until the three stand within 1.5 units, so that the whirl can reach them together.
        Assert.True(_host.RunUntil(() => Hero.BlowsTaken >= 3 && partners.TrueForAll(partner => partner.GapTo(Hero) < 1.5f), 8));
        InputFeed.Strike(Key.Space);
        _host.Run(1.1f);

        Assert.All(partners, partner => Assert.InRange(partner.BlowsTaken, 2, 3));
    }

    [Fact]
    public void Charging_the_hero_leaves_his_earlier_poses_behind_and_nothing_of_them_stays()
    {
        Click(Partner("Boar").Transform.Position + Vector3.Up);
        Assert.True(_host.RunUntil(() => Ghosts().Count == 2, 1));
        var (body, pose) = (Ghosts()[0], new Mesh());
        var skin = Hero.Node.GetComponentInChildren<SkinnedRenderer>()!;
        // A copy, because comparing the mesh with itself would not reveal a later change to its
        // positions.
        Vector3[] then = [.. body.Mesh!.Positions];
        var (place, color) = (body.Transform.Position, body.Material.GetColor("_RimColor"));

        _host.Run(0.3f);
        skin.Bake(pose);
        Assert.Equal(then, body.Mesh.Positions);
        Assert.Equal(place, body.Transform.Position);
        Assert.InRange(Vector3.Distance(place, skin.Transform.Position), 1.5f, 3);
        // Some point of the body has moved more than 0.4 since, so the ghost holds an old pose and
        // not the present one.
        Assert.True(then.Zip(pose.Positions, Vector3.Distance).Max() > 0.4f);
        // After 0.3 seconds the rim has faded in part: dimmer than at first but not yet gone.
        Assert.InRange(body.Material.GetColor("_RimColor").G / color.G, 0.01f, 0.9f);

        var (first, all) = (PartsOf(body), Ghosts().SelectMany(PartsOf).ToList());
        _host.Run(0.55f);
        Assert.All(first, part => Assert.True(part.IsDestroyed));
        all.AddRange(Ghosts().SelectMany(PartsOf));
        // Makes sure that a ghost is still alive, or the check after switching the hero off would
        // prove nothing.
        Assert.Contains(all, part => !part.IsDestroyed);
        Hero.Node.SetActive(false);
        _host.Step();
        Assert.All(all, part => Assert.True(part.IsDestroyed));
        // The cleanup must spare the hero's own mesh. His node is off by now, so the search has to
        // include inactive ones.
        Assert.True(Hero.Node.GetComponentInChildren<MeshRenderer>(includeInactive: true)!.Mesh.IsAlive());

        static List<MeshRenderer> Ghosts() => [.. Scenes.FindAll<MeshRenderer>().Where(renderer => renderer.Name == "ghostGo")];
        // Node, mesh and material are separate engine objects, so each has to be seen destroyed
        // for itself.
        static EngineObject[] PartsOf(MeshRenderer ghost) => [ghost.Node, ghost.Mesh!, ghost.Material];
    }

    [Theory]
    [InlineData(20)]
    [InlineData(-20)]
    public void The_wheel_brings_the_following_camera_nearer_or_farther_up_to_a_limit(int notches)
    {
        var camera = _yard.Camera.GetComponent<YardCamera>()!;
        InputFeed.TurnWheel(new Vector2(0, notches));
        _host.Run(2);

        // Twenty notches go past the limit either way, so the camera must settle exactly at the
        // Nearest or Farthest offset from the hero.
        Assert.InRange(Vector3.Distance(Hero.Transform.Position + (notches > 0 ? camera.Nearest : camera.Farthest), camera.Transform.Position), 0, 0.02f);
    }

    [Fact]
    public void With_a_smaller_render_size_a_mark_over_a_head_stays_on_it_and_a_click_still_finds_its_figure()
    {
        _ = new Node("Render Camera", new Node("CutsceneCamera")).AddComponent<Camera>();
        AppFacade.Instance.AddManager<CameraManager>(ManagerName.CAMERA).AddCamera(CameraConst.HUB_CAMERA, _yard.Camera);
        var fox = Partner("Fox");
        var head = fox.Transform.Position + Vector3.Up * 1.5f;
        var mark = new Node("Mark", Node.Find("Interface")!).AddComponent<UiRect>();
        // Measured at 1280 by 720, before the render size shrinks, as the reference for the mark
        // and the click.
        var inWindow = _yard.Camera.WorldToScreen(head).AsVector2();
        Assert.Equal(new Vector2(1280, 720), Screen.Size);
        // The result is dropped; what counts is that the call runs at the old size, before
        // RefreshMainHeigthScale.
        CameraUtil.GetPositionInMainCamera(head);

        Screen.SetResolution(960, 540);
        CameraUtil.RefreshMainHeigthScale();
        _host.Run(0.2f);
        mark.Transform.LocalPosition = CameraUtil.GetPositionInMainCamera(head);

        Assert.Equal((new Vector2(960, 540), (1280, 720)), (Screen.Size, Screen.WindowSize));
        // Both axes are divided by the width, which works because the two sizes share one shape:
        // 360 / 1280 equals 270 / 960.
        Assert.InRange(Vector2.Distance(inWindow / 1280, mark.LocalToScreen(Vector2.Zero) / 960), 0, 0.001f);
        // The click is given in window pixels with y counted from the other edge, so 500 becomes
        // 220, and Letterbox maps it to the smaller render size.
        InputFeed.Click(Letterbox.ToScreen(inWindow with { Y = 720 - inWindow.Y }, new Vector2(1280, 720)));
        _host.Step();
        Assert.Same(fox, Hero.Opponent);
    }

    private static Sparrer Partner(string name) => Sparrer.All.Single(sparrer => sparrer.Name == name);

    private void Click(Vector3 point)
    {
        // Projects the point with the camera as it stands now; the step lets the scene handle the
        // click before the test goes on.
        InputFeed.Click(_yard.Camera.WorldToScreen(point).AsVector2());
        _host.Step();
    }
}
