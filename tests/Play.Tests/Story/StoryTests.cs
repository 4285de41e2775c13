using Client.Ai;
using Engine.Interaction;
using message;

namespace Play.Tests;

public sealed class StoryTests
{
    private const int TheEnd = 0;

    [Fact]
    public void A_new_hero_leaves_the_tutorial_and_plays_the_whole_story_by_the_tracker_alone()
    {
        using var game = new Game(new HeroSetup { Quest = 1 });
        var player = new Newcomer(game);

        while (player.Quest != TheEnd)
        {
            player.Finish(player.Quest, atMostSeconds: 400);
        }

        Assert.Equal(Enumerable.Range(1, 11), game.Heard.OfType<S2C_CompleteQuest>().Select(done => (int)done.questID));
        Assert.InRange(player.Hero.Level, 9, 11);
        Assert.All([1102, 2102, 3002, 4002, 5001, 5101], id => Assert.True(player.Hero.FindItem(id)?.IsWorn, $"{id} is not worn."));

        game.RunUntil(() => ProxyUtil.CutsceneProxy!.Cutscene?.Name.StartsWith("LampsComeHome") == true, 3);
        game.RunUntil(() => ProxyUtil.CutsceneProxy!.Cutscene is null);
        game.WaitToRead("tracker.over.name");
        Assert.True(ManagerUtil.CameraManager!.MainCamera!.Enabled);
    }

    [Fact]
    public void The_story_goes_on_after_a_mishap_in_a_talk_at_a_herb_at_the_pond_and_beside_the_cart()
    {
        using var game = new Game(new HeroSetup { Quest = 3, At = (-190, 214) });
        var player = new Newcomer(game);
        void Interrupt(Func<bool> moment, Mishap mishap)
        {
            int quest = player.Quest;
            player.PlayUntil(() => game.IsInPlay && moment());
            player.Suffer(mishap);
            Assert.Equal(quest, player.Quest);
        }

        Interrupt(() => Game.Shows("TalkPanel"), Mishap.LostLink);
        game.RunUntil(() => !Game.Shows("TalkPanel"));
        Assert.True(ManagerUtil.CameraManager!.MainCamera!.Enabled);
        Interrupt(() => Game.Shows("TalkPanel"), Mishap.Death);
        player.Finish(3);
        player.Finish(4);
        Interrupt(() => Game.Reads(Game.Sentence("gather.busy")), Mishap.LostLink);
        player.Finish(5);
        Interrupt(() => Game.Reads(Game.Sentence("gather.lamp")), Mishap.LogOut);
        player.Finish(6);
        Interrupt(() => ProxyUtil.MonsterProxy!.GetEscortTarget() is not null, Mishap.ServerRestart);
        Interrupt(() => game.OnServer.Room.Copy.ID == 2 && ProxyUtil.MonsterProxy!.GetEscortTarget() is not null, Mishap.Death);
        player.Finish(7);

        Assert.All([1101, 4001, 2102], id => Assert.Equal(1, player.Hero.FindItem(id)?.Count));
        Assert.Null(player.Hero.FindItem(7002));
    }

    [Fact]
    public void Walking_away_ends_the_gathering_and_the_herb_can_be_taken_afterwards()
    {
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-207, 229) });
        game.WaitToRead("hud.gather");
        game.Run(1);

        game.Press(Key.F);
        game.WaitToRead("gather.busy");
        game.Hold(Key.A, 0.15f);
        game.Run(2);
        Assert.False(Game.Reads(Game.Sentence("gather.busy")));
        Assert.Equal(0, game.OnServer.Hero.Quest.Progress);

        game.Press(Key.F);
        game.RunUntil(() => Game.Reads("1 / 3"), 4);
        Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
    }
}
