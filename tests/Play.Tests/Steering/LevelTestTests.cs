/*
 * Starts a level test without a server and checks that its two monsters wound the hero down to one
 * point of health but no further.
 */
using Client.Monsters;
using Client.Platform;
using ContentBuilder;
using Engine.Platform;

namespace Play.Tests.Steering;

public sealed class LevelTestTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("lantern-river-");
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        // The host goes first, so that it no longer uses the folder when that is deleted.
        _host.Dispose();
        _home.Delete(recursive: true);
    }

    [Fact]
    public void A_level_test_needs_no_server_and_its_monsters_fight_a_hero_who_cannot_fall()
    {
        Assert.True(Launch.StartLevelTest(Repository.Package, _home.FullName, new GameTool { monsterMetaIDs = [202, 207] }));
        Preferences.SetInt(SettingConst.GAME_QUALITY, 2);
        Assert.True(_host.RunUntil(() => Scenes.FindAll<Monster>().Count() == 2 && Node.Find("LoadingPanel") is null), string.Join('\n', _host.Problems));

        var hero = ProxyUtil.MasterProxy!.BasicInfo!;
        Assert.Equal((1101, 40), (ProxyUtil.MapProxy!.CopyMetaID, hero.Level));
        Assert.True(Game.Reads("GameTool"), Game.Screen());
        // With 2 points left, the first blow must still count. The ten seconds after it show that
        // further blows stop at 1.
        hero.CurHP = 2;
        Assert.True(_host.RunUntil(() => hero.CurHP == 1));
        _host.Run(10);
        Assert.Equal((1, false), (hero.CurHP, hero.IsDead));
        // Without a server there must be no notice about a lost connection either.
        Assert.False(Game.Reads(Game.Sentence("wait.reconnect")));
    }
}
