/*
 * Checks when another player counts as red to the hero, both through CheckPlayerRedNameState and
 * through the text of the plate over the stranger's head. Plates are compared as whole strings
 * before and after a message, so a test needs no knowledge of how red is written. Each test has
 * its own world and starts on map 3, where fights are allowed; the hero's mode, faction and team
 * are then set on the shared proxies.
 */
using SimpleNetwork;
using Client.Players;
using Client.Resources;
using message;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

public sealed class RedNameTests : IDisposable
{
    private const int Own = 7, Foe = 8, Mate = 21, Escorting = 0x10;

    private readonly Strangers _valley = new();

    public RedNameTests() => _valley.Game.Go(3);

    private static PlayerBasicInfo Master => ProxyUtil.MasterProxy!.BasicInfo!;

    public void Dispose() => _valley.Dispose();

    /// <summary>
    /// Single throws unless exactly one text contains the name, so names must be unique in the
    /// scene.
    /// </summary>
    private static string Plate(string name) => Scenes.FindAll<Engine.Ui.Text>().Single(text => text.Value.Contains(name)).Value;

    [Fact]
    public void The_heros_own_mode_decides_where_the_map_allows_fights()
    {
        _valley.Game.Receive(new S2C_NotifyJoinTeam { teamerInfo = new() { teamerId = Mate } });
        _valley.Game.Step();
        // The hero is in faction 7 with player 21 on the team. In the rows below, GOODEVIL looks
        // at the PK value alone, TEAM spares only the teammate, FACTION spares only the own
        // faction, even against a teammate, and ALL spares nobody. PEACE and CAMP stay calm even
        // at a PK value of 5.
        Master.FactionGuid = Own;
        (PKState Mode, int PkValue, long Guid, long Faction, bool IsRed)[] cases =
        [
            (PKState.PEACE, 5, 1, Foe, false),
            (PKState.GOODEVIL, 0, 1, Foe, false),
            (PKState.GOODEVIL, 1, Mate, Own, true),
            (PKState.TEAM, 0, Mate, Foe, false),
            (PKState.TEAM, 0, 1, Own, true),
            (PKState.FACTION, 0, 1, Own, false),
            (PKState.FACTION, 0, Mate, 0, true),
            (PKState.CAMP, 5, 1, Foe, false),
            (PKState.ALL, 0, Mate, Own, true),
        ];
        Assert.All(cases, row =>
        {
            Master.PkState = (int)row.Mode;
            Assert.Equal(row.IsRed, PlayerCommand.CheckPlayerRedNameState(row.PkValue, 0, row.Guid, row.Faction, playerCountryType: 2));
        });

        Master.PkState = (int)PKState.FACTION;
        _valley.Add(1);
        // Each message has to flip the plate, the first one too, so the stranger must start
        // outside the hero's faction.
        foreach (int faction in new[] { Own, Foe, Own })
        {
            string before = Plate("Guest 1");
            _valley.Game.Receive(new S2C_SyncVisibleFaction { objectId = Strangers.Id(1), factionGuid = (ulong)faction, factionName = "" });
            Assert.NotEqual(before, Plate("Guest 1"));
        }

        string asMates = Plate("Guest 1");
        // Nothing is sent about the stranger here: losing the hero's own faction must redraw the
        // plates of others.
        Notify("Master", "SyncMasterFactionClear");
        Assert.NotEqual(asMates, Plate("Guest 1"));

        // On map 1 even ALL with a PK value of 5 gives no red.
        _valley.Game.Go(1);
        Master.PkState = (int)PKState.ALL;
        Assert.False(PlayerCommand.CheckPlayerRedNameState(5, 0, 1, Foe, 0));
    }

    [Fact]
    public void A_war_and_an_enemys_escort_make_a_plate_red_for_just_as_long_as_they_last()
    {
        var (game, stranger) = (_valley.Game, _valley.Describe(1));
        (stranger.factionGuid, stranger.characterName, stranger.pkInfo) = (Foe, "<b>Gu|", new() { pkFlag = Escorting });
        _valley.Add(stranger);
        string calm = Plate("‹b›Gu¦");
        MetaDataManager.Instance.GetGlobalParamMetaData()!.xuanZhanTime = 60;

        var factions = ProxyUtil.FactionProxy!;
        // With a war time of 60 seconds, the war of 100 seconds ago is over and gets dropped,
        // while the one of 5 seconds ago has 55 left.
        var feuds = new XFactionEnemyInfo { wars = { Feud(9, secondsAgo: 100), Feud(Foe, secondsAgo: 5) } };
        factions.HandleMessage(Message.MessageCode.S2C_SyncFactionInfo, new S2C_SyncFactionInfo { factionInfo = new() { factionGuid = Own }, enemyInfo = feuds });
        Notify("Player", "UpdateAllPlayerRedName");
        Assert.Single(factions.FactionEnemyInfo!.wars);
        Assert.NotEqual(calm, Plate("‹b›Gu¦"));
        Assert.InRange(game.RunUntil(() => Plate("‹b›Gu¦") == calm, 70), 55, 58);

        // A war that is declared just before another's tick.
        Declare(9, secondsAgo: 30);
        game.Run(0.8f);
        // 60 - 55 leaves 5 seconds. The lower bound of 4.9 catches a war that is cut short by the
        // tick already running for faction 9.
        Declare(Foe, secondsAgo: 55);
        Assert.NotEqual(calm, Plate("‹b›Gu¦"));
        Assert.InRange(game.RunUntil(() => Plate("‹b›Gu¦") == calm, 10), 4.9f, 7);

        foreach (bool isEnemy in new[] { true, false })
        {
            // Without any war left, only the enemy entry can colour the plate.
            factions.FactionEnemyInfo.wars.Clear();
            factions.HandleMessage(Message.MessageCode.S2C_NotifyFactionEnemy, new S2C_NotifyFactionEnemy { enemyInfo = Feud(Foe, 0), add = isEnemy });
            Assert.Equal(isEnemy, Plate("‹b›Gu¦") != calm);
        }

        void Declare(ulong faction, int secondsAgo) =>
            factions.HandleMessage(Message.MessageCode.S2C_NotifyFactionEnemyWar, new S2C_NotifyFactionEnemyWar { enemyFaction = Feud(faction, secondsAgo) });

        // Start times are server milliseconds, so the seconds are multiplied by 1000 and taken off
        // the present time.
        static XEnemyFaction Feud(ulong faction, int secondsAgo) =>
            new() { factionInfo = new() { factionGuid = faction }, time = (ulong)(ServerDateTime.GetTimeMillis() - (secondsAgo * 1000)) };
    }
}
