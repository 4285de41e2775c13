/*
 * Floods the client of a running game with server messages that make no sense and checks that it
 * survives them. One test takes the message types from the client's own proxies and has Babble
 * send a record of each, in play, during a change of map and at last with those that replace the
 * hero, after which the player must still be able to log out and come back. The other queues far
 * more hits than one frame may handle and measures how the queue drains.
 */
using Client.Combat;
using Client.Net;
using message;

namespace Play.Tests.Wire;

/// <summary>A server that talks nonsense may make the client complain, but never throw or hang.</summary>
public sealed class AbsurdMessageTests
{
    // These replace the hero or its map, so that the server's own words no longer fit afterwards.
    private static readonly Type[] Upheavals =
    [
        typeof(S2C_CharacterBasicInfo), typeof(S2C_CharacterInfoEnd), typeof(S2C_TransferMap), typeof(S2C_NextWave),
        typeof(S2C_CopyEndTime), typeof(S2C_ReconnectOver), typeof(S2C_SyncTime),
    ];

    [Theory]
    [InlineData(1, 2, 1101)]
    [InlineData(2, 1101, 2)]
    public void Every_message_that_a_model_handles_with_absurd_values_in_play_and_while_loading(int seed, int copy, int nextCopy)
    {
        Faults.Expect("[Error] ");
        using var game = new Game(new HeroSetup { Quest = 0, Copy = copy, At = copy == 2 ? (-202, 230) : null });
        var friend = game.Join(new() { Name = "Bo", Quest = 0, Copy = 2, At = (-200, 232) });
        game.Run(3);
        var (room, content) = (game.OnServer.Room, game.Server.World.Content);
        // The list is weighted: hero, friend and map stand in it eight times each, 24 entries,
        // beside up to eight near objects, one number 999 for each kind of entity, up to four
        // buffs and nine fixed ids.
        int[] ids =
        [
            .. Enumerable.Repeat<int[]>([game.OnServer.Id, friend.Id, room.MapId], 8).SelectMany(id => id),
            .. room.Objects.OrderBy(game.OnServer.DistanceTo).Take(8).Select(thing => thing.Id),
            .. Enum.GetValues<EntityType>().Where(kind => kind is > 0 and <= EntityType.TELEPORTATION).Select(kind => ObjectIds.Of(kind, 999)),
            .. content.Rows<BuffMetaData>().Take(4).Select(buff => buff.ID), 101, 301, 401, 1001, 1101, 3001, 4001, 5001, 5101,
        ];
        var absurd = new AbsurdRecords(seed, ids, [game.OnServer.Hero.Guid, friend.Hero.Guid, 0]);
        Type[] all = [.. HandledTypes()];

        Babble(game, absurd, all.Except(Upheavals), rounds: 12);
        // Nobody waits for the arrival here, so the next twelve rounds meet a client that is still
        // changing maps.
        game.Server.World.Travel.Gates.Go(game.OnServer, nextCopy);
        Babble(game, absurd, all.Except(Upheavals), rounds: 12);
        game.AwaitPlay();

        Babble(game, absurd, all, rounds: 6);
        game.Run(5);
        LuaManager.State!.DoString("require('Logic/FrontEnd').AskToLogOut()");
        game.WaitToRead("roster.log_out.question");
        game.Press(Engine.Interaction.Key.Enter);
        game.WaitFor("AccountPanel");
        game.Enter("Mei");
    }

    [Fact]
    public void A_flood_of_blows_is_worked_off_over_several_frames_and_not_all_their_numbers_float()
    {
        using var game = new Game(new HeroSetup());
        for (int blow = 0; blow < 15_000; blow++)
        {
            game.OnServer.Send(new S2C_RoleHPChange { objectId = game.OnServer.Id, targetId = game.OnServer.Id, blood = -5, curHp = 1000 });
        }

        // One frame must take at least 5,000 of the 15,000 messages and still leave at least one.
        game.Step();
        Assert.InRange(NetMessageQueue.Instance.Count, 1, 10_000);
        Assert.InRange(Scenes.FindAll<DamageWaveWord>().Count, 1, 200);

        game.Run(0.1f);
        Assert.Equal(0, NetMessageQueue.Instance.Count);
    }

    /// <summary>
    /// A property that holds null is dropped by OfType, and a type that two proxies register counts
    /// once.
    /// </summary>
    private static IEnumerable<Type> HandledTypes() => typeof(ProxyUtil).GetProperties()
        .Select(property => property.GetValue(null)).OfType<BaseProxy>().SelectMany(proxy => proxy.MsgCodeToProtoDict.Values).Distinct();

    private static void Babble(Game game, AbsurdRecords absurd, IEnumerable<Type> types, int rounds)
    {
        for (int round = 0; round < rounds; round++)
        {
            foreach (var type in types)
            {
                game.OnServer.Send(absurd.Of(type));
            }

            game.Run(0.2f);
        }
    }
}
