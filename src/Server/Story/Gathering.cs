/*
 * Plants gatherables when a room opens, and turns a request to collect into items after a delay.
 * OnCollect checks the request, notes the player's one attempt and sets a timer; Finish checks
 * again, then gives the rewards, counts the quest and lets the thing regrow. The attempt table
 * links the two: once an entry is replaced or removed, its timer does nothing.
 */
namespace Server;

/// <summary>Herbs, ore and the like: who stands still beside one for a moment takes it, and it grows again.</summary>
internal sealed class Gathering
{
    private const float Range = 6;
    private const float Seconds = 1.5f;
    private const float UsualRegrowth = 8;

    private readonly World _world;
    private readonly Dictionary<Player, Attempt> _attempts = [];

    public Gathering(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_CollectItem>(OnCollect);
        world.Events.Leaving += player => _attempts.Remove(player);
        world.Events.RoomOpened += Plant;
    }

    public event Action<Player, Gatherable>? Gathered;

    private static S2C_CollectItem Answer(int id, Gatherable? thing, bool start, ErrorId error) =>
        new() { error = error.ToRecord(thing?.TakenBy is { } other ? [other.Name] : []), monsterId = id, monsterMetaId = thing?.Row.ID ?? 0, start = start };

    /// <summary>
    /// TakenBy is tested first because a taken thing is also removed from its room: a slower rival
    /// then learns who took it, not just that it is gone.
    /// </summary>
    private static ErrorId Refusal(Player player, Gatherable? thing) =>
        thing?.TakenBy is not null ? ErrorId.TakenBySomebody
        : thing is not { IsPresent: true } ? ErrorId.Gone
        : !thing.IsThereFor(player) || player.IsDead ? ErrorId.NotNow
        : player.DistanceTo(thing) > Range ? ErrorId.TooFarAway
        : ErrorId.None;

    private void Plant(Room room)
    {
        foreach (var point in room.Wave.monsterPoints ?? [])
        {
            if (_world.Content.Row<MonsterMetaData>(point.monsterDataId) is var row && Gatherable.IsOfType(row))
            {
                room.Add(new Gatherable(row) { Pose = new(point.position.ToVector3(), point.heading) });
            }
        }
    }

    private void OnCollect(Player player, C2S_CollectItem request)
    {
        // Each new request drops the running attempt, even if it is then refused. With start false
        // that is all, and no answer is sent.
        _attempts.Remove(player);
        if (!request.start)
        {
            return;
        }

        var thing = player.Room.Find<Gatherable>(request.monsterId);
        var refusal = Refusal(player, thing);
        player.Send(Answer(request.monsterId, thing, start: refusal == ErrorId.None, refusal));
        if (refusal == ErrorId.None)
        {
            var attempt = _attempts[player] = new Attempt(thing!);
            player.Room.After(Seconds, () => Finish(player, attempt));
        }
    }

    private void Finish(Player player, Attempt attempt)
    {
        // Attempts are compared by reference. After starts at 0 s and 1 s, the timer at 1.5 s
        // finds the newer attempt and stops; the one at 2.5 s goes on.
        if (_attempts.GetValueOrDefault(player) != attempt)
        {
            return;
        }

        _attempts.Remove(player);
        var (thing, room) = (attempt.Thing, player.Room);
        var refusal = Refusal(player, thing);
        player.Send(Answer(thing.Id, thing, start: false, refusal));
        if (refusal != ErrorId.None)
        {
            return;
        }

        foreach (int itemId in thing.Row.reward ?? [])
        {
            _world.Inventory.Give(player, _world.Content.Row<ItemMetaData>(itemId), 1);
        }

        _world.Quests.Count(player, QuestGoal.Gather, thing.Row.ID);
        thing.TakenBy = player.Hero;
        room.Remove(thing);
        // A refreshTime of 0 or less means 8 seconds. TakenBy stays set on the old object, so
        // Refusal would turn that one down for good.
        room.After(thing.Row.refreshTime > 0 ? thing.Row.refreshTime : UsualRegrowth, () => room.Add(new Gatherable(thing.Row) { Pose = thing.Pose }));
        Gathered?.Invoke(player, thing);
    }

    private sealed class Attempt(Gatherable thing)
    {
        public Gatherable Thing => thing;
    }
}
