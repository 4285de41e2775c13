namespace Server;

/// <summary>
/// What a traveller does when nothing calls for it: stroll, ride, change clothes, hunt, and wander between the maps.
/// Each is a coroutine that yields the seconds to wait.
/// </summary>
/// <param name="haunt">From 0 to 7: the first five keep mostly to the town, the others to the wilds.</param>
internal sealed class Pastimes(Traveller traveller, int haunt)
{
    private const int TownsFolk = 5;
    private const float RidingDistance = 25;
    private const float BossesGround = 28;
    private const float ElbowRoom = 3;

    // Monsters near a person are that person's.
    private const float CourtesyRange = 12;

    private IEnumerator<float>? _present;
    private bool _hasSetOut;

    private Player Player => traveller.Player;

    private Room Room => Player.Room;

    private Random Chance => Room.Chance;

    /// <summary>Returns the seconds until the next step.</summary>
    public float Step()
    {
        while (_present?.MoveNext() != true)
        {
            _present = Choose().Append(Chance.Between(2, 7)).GetEnumerator();
        }

        return _present.Current;
    }

    public void Interrupt() => _present = null;

    private IEnumerable<float> Choose()
    {
        bool isInTown = Room.Copy.MapKind == MapType.MAIN_CITY;
        bool isAway = isInTown != haunt < TownsFolk;

        // One who leads a team gives its followers somewhere to go.
        float restlessness = isAway && !_hasSetOut ? 1 : isAway || Ties.LeadsTeam(Player) ? 0.3f : 0.04f;
        _hasSetOut = true;
        return Room.Copy.MapKind is MapType.COPY or MapType.FACTION ? Leave()
            : Chance.Happens(restlessness) || (!isInTown && Player.Hero.PkValue > 0 && Room.Copy.PkModel is not [_, ..] && Chance.Happens(0.5f)) ? Wander()
            : !isInTown && Chance.Happens(0.6f) ? Hunt()
            : isInTown && Chance.Happens(0.2f) ? ChangeClothes()
            : Stroll();
    }

    // A leader in a team's copy clears it first.
    private IEnumerable<float> Leave()
    {
        if (Room.Players.Exists(player => !player.IsServersOwn))
        {
            return Room.Objects.OfType<Monster>().Where(monster => !monster.IsDead).MinBy(Player.DistanceTo) is { } next ? Fall(next) : [];
        }

        Player.World.Travel.SendHome(Player);
        return [];
    }

    private IEnumerable<float> Stroll()
    {
        var wave = Room.Wave;
        Vector3[] sights =
        [
            .. (wave.npcPoints ?? []).Select(point => point.position).Concat((wave.bornpoints ?? []).Select(point => point.position))
                .Concat((wave.monsterPoints ?? []).Select(point => point.position)).Select(point => point.ToVector3()).Where(IsPeaceful),
        ];

        // So few would be lost in a town, unless they were drawn to where the people are.
        var person = Room.Copy.MapKind == MapType.MAIN_CITY && Chance.Happens(0.5f)
            && Room.Players.FindAll(other => !other.IsServersOwn) is [_, ..] people ? Chance.OneOf(people) : null;
        var middle = person?.Position ?? (sights.Length > 0 ? Chance.OneOf(sights) : Player.Position);

        // Short of the point, which may be where a wall is in the way.
        var goal = Vector3.Lerp(middle, Room.Around(middle, person is null ? 9 : 18), 0.7f);

        // It must not stand where a click is meant for somebody else.
        return Room.Objects.Any(thing => thing is Npc or Teleport or Server.Player && thing.Position.DistanceTo(goal) < ElbowRoom) ? [] : GoTo(goal);
    }

    private bool IsPeaceful(Vector3 place) => !Array.Exists(Room.Wave.monsterPoints ?? [], point =>
        Player.World.Content.Row<MonsterMetaData>(point.monsterDataId).Type is 2 or 3 && point.position.ToVector3().DistanceTo(place) < BossesGround);

    private IEnumerable<float> GoTo(Vector3 goal, float near = 0)
    {
        bool rides = Player.Position.DistanceTo(goal) > RidingDistance && Chance.Happens(0.5f);
        traveller.Ride(rides);
        yield return 0.3f;
        while (traveller.Walk(goal, near))
        {
            yield return 0;
        }

        yield return 0.6f;
        traveller.Ride(rides && Chance.Happens(0.4f));
    }

    private IEnumerable<float> ChangeClothes()
    {
        if (Outfits.Change(Player.Hero, Chance) is { } request)
        {
            traveller.Ask(request);
        }

        yield break;
    }

    private IEnumerable<float> Hunt()
    {
        Monster[] game = [.. Room.Objects.OfType<Monster>().Where(IsFree).OrderBy(Player.DistanceTo).Take(6)];
        return game.Length > 0 ? Fall(Chance.OneOf(game)) : Stroll();
    }

    private bool IsFree(Monster monster) => monster is { IsDead: false, Row.Type: 1, Foes.Count: 0 } && monster.Row.level <= Player.Hero.Level
        && IsPeaceful(monster.Home.Position)
        && !Room.Players.Exists(other => !other.IsServersOwn && !Ties.AreTeammates(Player, other) && other.DistanceTo(monster) < CourtesyRange);

    private IEnumerable<float> Fall(Monster monster)
    {
        foreach (float seconds in GoTo(monster.Position, near: 8))
        {
            yield return seconds;
        }

        if (IsFree(monster) || Room.Copy.MapKind is MapType.COPY or MapType.FACTION)
        {
            traveller.Attack(monster);
            yield return 0;
        }
    }

    private IEnumerable<float> Wander()
    {
        Teleport[] ways =
        [
            .. Room.Objects.OfType<Teleport>().Where(teleport => IsPeaceful(teleport.Position)
                && Player.World.Content.Row<CopyMetaData>(teleport.Target) is { MapKind: MapType.MAIN_CITY or MapType.WILD } copy
                && copy.minLevel <= Player.Hero.Level),
        ];

        // The townsfolk take the way home, and the one with the red name the way to where heroes may fight.
        var way = Array.Find(ways, teleport => haunt < TownsFolk ? teleport.Target == CopyIds.Town
            : Player.Hero.PkValue > 0 && Player.World.Content.Row<CopyMetaData>(teleport.Target).PkModel is [_, ..]);
        way ??= ways.Length > 0 ? Chance.OneOf(ways) : null;
        if (way is null)
        {
            yield break;
        }

        foreach (float seconds in GoTo(way.Position))
        {
            yield return seconds;
        }

        traveller.Ask(new C2S_TeleportTrigger { teleportId = way.Id });
    }
}
