using Client.Platform.Practice;
using ContentBuilder;
using Engine.Audio;
using Engine.Content;
using Engine.Effects;
using Engine.Interaction;
using Engine.Pooling;
using Engine.Rendering;

namespace Client.Tests.Platform;

/// <summary>Plays the real scene with the mouse, without a window.</summary>
public sealed class PracticeYardTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly PracticeYard _yard;

    public PracticeYardTests()
    {
        Scenes.Offer("Practice", new ContentFolder(Repository.Content).Load<SceneAsset>("bundles/Map/Practice/Practice.scene").Build);
        Scenes.Load("Practice");
        _yard = Scenes.FindAll<PracticeYard>().Single();
        _host.Run(7);
    }

    private Sparrer Hero => _yard.Hero;

    public void Dispose()
    {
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

        Assert.True(_host.RunUntil(() => Mixer.FindGroup("Step")!.IsPlaying, 1));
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
        var looks = partner.Node.GetComponentInChildren<SkinnedRenderer>()!.SharedMaterials;
        Click(partner.Transform.Position + Vector3.Up);

        Assert.True(_host.RunUntil(() => Hero.Mind.StateName == "Thrust", 4, frame));
        Assert.True(_host.RunUntil(() => partner.BlowsTaken == 1, 0.6f, frame));
        Assert.Equal(("Flinch", 0), (partner.Mind.StateName, Hero.BlowsTaken));
        Assert.True(Node.Find("FX_HitSpark")!.GetComponent<EffectPack>()!.IsPlaying);
        Assert.True(Hero.Node.GetComponentInChildren<WeaponTrail>()!.RungCount > 1);
        Assert.True(Mixer.FindGroup($"{name}_Hurt")!.IsPlaying);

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
        Assert.Equal(partner.Endurance, swings);

        Assert.True(_host.RunUntil(() => !partner.Node.ActiveSelf, 4, frame));
        Assert.True(_host.RunUntil(() => partner.Node.ActiveSelf, 3, frame));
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
        Hero.Transform.Position = post + partner.Transform.Forward * 4;

        Assert.True(_host.RunUntil(() => partner.Mind.StateName == "Strike", 3, frame));
        Assert.True(_host.RunUntil(() => partner.Mind.StateName == "Breathe", 2, frame));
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
            partner.TakeBlow(Hero);
        }

        Assert.True(_host.RunUntil(() => Hero.BlowsTaken >= 3 && partners.TrueForAll(partner => partner.GapTo(Hero) < 1.5f), 8));
        InputFeed.Strike(Key.Space);
        _host.Run(1.1f);

        Assert.All(partners, partner => Assert.InRange(partner.BlowsTaken, 2, 3));
    }

    private static Sparrer Partner(string name) => Sparrer.All.Single(sparrer => sparrer.Name == name);

    private void Click(Vector3 point)
    {
        InputFeed.Click(_yard.Camera.WorldToScreen(point).AsVector2());
        _host.Step();
    }
}
