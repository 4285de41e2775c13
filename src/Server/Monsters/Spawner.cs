/*
 * Fills rooms with monsters and handles what follows a death, driven entirely by the handlers that
 * the constructor registers. A monster made from a point keeps that point, and through it a death
 * can schedule a successor. One spawned without a point, as in an ambush, still pays experience
 * and is cleared away, but does not return. Delayed steps go through the room's own timer.
 */
namespace Server;

/// <summary>Brings monsters into rooms, rewards their deaths and clears their bodies away. Outside copies they come back.</summary>
internal sealed class Spawner
{
    private const float SecondsOfCorpse = 3;
    private const float UsualSecondsToReturn = 12;

    private readonly World _world;

    public Spawner(World world)
    {
        _world = world;
        world.Events.RoomOpened += Populate;
        world.Events.Killed += (victim, _) => OnKilled(victim as Monster);
        world.Events.Arriving += RenumberAfterReconnect;
        world.Requests.WhenPresent<C2S_MonsterDie>(OnBrokenByGraph);
    }

    public static Monster Spawn(Room room, MonsterMetaData row, Pose pose, MonsterPoint? point = null) =>
        room.Add(new Monster(row, pose, room) { Point = point });

    /// <summary>One monster of the point, somewhere within its radius.</summary>
    public static Monster Spawn(Room room, MonsterPoint point)
    {
        var middle = room.OnGround(point.position.ToVector3()) ?? point.position.ToVector3();
        // A radius of 0 puts the monster exactly on the middle, which is the raw point where no
        // ground is found.
        var pose = point.radius > 0 ? new Pose(room.Around(middle, point.radius), point.heading) : new(middle, point.heading);
        return Spawn(room, room.World.Content.Row<MonsterMetaData>(point.monsterDataId), pose, point);
    }

    // A client keeps lists of the ids that it has been told, also when it clears the monsters.
    private static void RenumberAfterReconnect(Player player)
    {
        foreach (var monster in player.Room.Copy.IsSingleCopy ? player.Room.Objects.OfType<Monster>().ToArray() : [])
        {
            if (!monster.IsDead && !player.InSight.Contains(monster))
            {
                player.Room.Renumber(monster);
            }
        }
    }

    private void Populate(Room room)
    {
        foreach (var point in room.Copy.MapKind == MapType.COPY ? [] : room.Wave.monsterPoints ?? [])
        {
            // A monsterNum of 0 still gives one monster, and 3 gives three. A row that fails
            // IsOfType gives none, as the condition is tested before the first pass.
            for (int i = 0; i < Math.Max(1, point.monsterNum) && Monster.IsOfType(_world.Content.Row<MonsterMetaData>(point.monsterDataId)); i++)
            {
                Spawn(room, point);
            }
        }
    }

    private void OnKilled(Monster? monster)
    {
        // Victims that are not monsters arrive here as null and end at this check.
        if (monster is not { Room: var room, Row: var row })
        {
            return;
        }

        foreach (var hunter in monster.Hunters.Where(hunter => !hunter.IsServersOwn).ToArray())
        {
            float bonus = hunter.Combat.Buffs.Sum(buff => buff.Effect == BuffEffect.Experience ? buff.Row.buffEffectParam1 : 0);
            // Bonuses add up before they multiply: power 10 with buffs of 0.2 and 0.3 gives 10 *
            // 1.5 = 15. Each hunter gets the full amount, not a share.
            _world.Levels.Give(hunter, Maths.RoundToInt(row.power * (1 + bonus)));
        }

        room.After(SecondsOfCorpse, () => room.Remove(monster));
        if (room.Copy.MapKind != MapType.COPY && monster.Point is { } point)
        {
            // Counted from the death, not from the removal of the body: a refreshTime of 2 brings
            // the successor before the corpse goes at 3. One death brings one monster, whatever
            // the point's monsterNum.
            room.After(row.refreshTime > 0 ? row.refreshTime : UsualSecondsToReturn, () => Spawn(room, point));
        }
    }

    // Only props, and only where the client runs the graphs.
    private void OnBrokenByGraph(Player player, C2S_MonsterDie request)
    {
        if (player.Room.Copy.IsSingleCopy && player.Room.Find<Monster>(request.monsterId) is { Row.Type: 8 or 9 } prop)
        {
            _world.Fights.Wounds.Kill(prop, player);
        }
    }
}
