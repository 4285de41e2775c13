using Client.Ai;
using Engine.Interaction;
using message;

namespace Play.Tests.Ai;

/// <summary>The modes of the open maps, each started as a player starts it.</summary>
public sealed class AutoPlayTests
{
    private static readonly Vector3 Frogs = new(-202, 0.5f, 222);

    [Fact]
    public void A_click_on_the_ground_walks_there_and_gives_the_hero_back()
    {
        using var game = new Game(new HeroSetup());
        game.Settle();
        var goal = game.Position + new Vector3(1, 0, -4);

        game.Tap(goal);
        game.Run(0.2f);
        Assert.Equal(MasterAIType.TRACK_TARGET, AutoPlay.Mode);

        game.RunUntil(() => AutoPlay.IsOff, 3);
        Assert.InRange(game.DistanceTo(goal), 0, 0.5f);
    }

    [Theory]
    [InlineData(2, MasterAIType.WILD)]
    [InlineData(4, MasterAIType.FACTION)]
    public void The_key_hunts_on_the_spot_until_a_step_takes_over(int copy, MasterAIType mode)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = copy, At = copy == 2 ? (Frogs.X, Frogs.Z + 8) : null });
        game.Settle();

        game.Press(Key.G);
        Assert.Equal(mode, AutoPlay.Mode);
        game.RunUntil(() => game.Kills >= 3, 60);

        game.Hold(Key.W, 1.5f);
        Assert.True(AutoPlay.IsOff);
        Assert.Equal(Vector3.Zero, ProxyUtil.AIProxy!.WildMonsterPointPosition);
    }

    [Fact]
    public void A_follower_keeps_up_with_the_leader_across_a_map_change()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        var leader = game.Join(new HeroSetup { Name = "Lan", Quest = 0 });
        game.Run(1);
        leader.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.RunUntil(() => AutoPlay.Mode == MasterAIType.TEAM, 3);

        leader.WalkTo(leader.Player.Position + new Vector3(0, 0, -14), game.Run);
        game.RunUntil(() => game.DistanceTo(leader.Player.Position) < 5, 5);

        game.Server.World.Travel.Gates.Go(leader.Player, 2);
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 2 && game.IsInPlay && AutoPlay.Mode == MasterAIType.TEAM);
        game.RunUntil(() => game.DistanceTo(leader.Player.Position) < 5, 10);
    }
}
