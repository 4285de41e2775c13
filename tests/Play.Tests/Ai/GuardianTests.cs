using Engine.Graphs;
using Engine.Interaction;

namespace Play.Tests.Ai;

/// <summary>The cave's last fight by the keys, without potions or the transformation. He does not follow a risen hero out of his hall.</summary>
public sealed class GuardianTests
{
    private const float SecondsToReact = 0.3f;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hero_who_only_strikes_falls_and_one_who_dodges_and_casts_wins(bool dodges)
    {
        using var game = new Game(new HeroSetup { Quest = 10 });
        game.Go(1102);
        game.Settle();
        game.Press(Key.G);
        game.RunUntil(() => Node.Find("LanternCave")!.GetComponent<StateMachine>()?.StateName == "Fight", 120);
        game.Settle();
        game.Press(Key.G);
        var guardian = ProxyUtil.MonsterProxy!.GetNearestMonster(game.Position, 210)!;

        float warned = 0;
        for (int frame = 0; frame < 300 * game.FrameRate && !game.OnServer.IsDead && !guardian.EntityBasicInfo!.IsDead; frame++)
        {
            var state = guardian.Animator!.CurrentState();
            warned = state.Clip?.Name.StartsWith("Skill") == true && state.ClipSeconds <= state.Clip.Strikes[^1] + 0.2f ? warned + Time.Delta : 0;
            bool flees = dodges && warned > SecondsToReact;
            var away = flees ? (game.Position - guardian.Transform.Position).Flat.Normalized : Vector3.Zero;

            // The camera looks along -z.
            InputFeed.SetKey(Key.W, away.Z < -0.4f);
            InputFeed.SetKey(Key.S, away.Z > 0.4f);
            InputFeed.SetKey(Key.D, away.X < -0.4f);
            InputFeed.SetKey(Key.A, away.X > 0.4f);
            InputFeed.SetKey(Key.J, !flees);
            InputFeed.SetKey(Key.Space, flees && warned > 1 && frame % 4 == 0 && game.DistanceTo(guardian.Transform.Position) < 7);
            for (int slot = 0; slot < 4; slot++)
            {
                InputFeed.SetKey(Key.Digit1 + slot, dodges && !flees && frame % 8 == slot * 2);
            }

            game.Step();
        }

        Assert.Equal((dodges, !dodges), (guardian.EntityBasicInfo!.IsDead, game.OnServer.IsDead));
        if (game.OnServer.IsDead)
        {
            game.WaitFor("FallenPanel");
            game.Click("Fallen", "Window/Away");
            game.RunUntil(() => !game.OnServer.IsDead);
            game.Run(12);
            var home = ProxyUtil.MonsterProxy!.GetMonsterBasicInfo(guardian.ObjID, false)!.BirthPosition;
            Assert.InRange((guardian.Transform.Position - home).Flat.Length(), 0, 2);
        }
    }
}
