namespace Play.Tests.Ai;

public sealed class GuardianTests
{
    // To the end of his hall and back, if the hero has risen before he could turn away.
    private const float LongestWalk = 24;

    [Fact]
    public void He_does_not_follow_a_risen_hero_out_of_his_hall()
    {
        using var game = StoryFight.Guardian.Enter(heroClass: 1);
        var guardian = ProxyUtil.MonsterProxy!.GetNearestMonster(game.Position, 210)!;
        Assert.False(StoryFight.Guardian.Play(game, Manner.Lazy).IsWon);

        game.WaitFor("FallenPanel");
        game.Click("Fallen", "Window/Away");
        game.RunUntil(() => !game.OnServer.IsDead);
        game.Run(LongestWalk);

        var home = ProxyUtil.MonsterProxy!.GetMonsterBasicInfo(guardian.ObjID, false)!.BirthPosition;
        Assert.InRange((guardian.Transform.Position - home).Flat.Length(), 0, 2);
    }
}
