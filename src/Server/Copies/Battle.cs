namespace Server;

/// <summary>
/// A short battle between players, in two camps or each for themselves. Travellers fill the sides. It goes to the side
/// that is first to reach the goal, or leads when the time is up: in kills, and in the garden in herbs.
/// </summary>
internal sealed class Battle(Room room) : CopyRun(room)
{
    private const int Goal = 10;
    private const int PlayersInACamp = 3;
    private const int PlayersWithoutCamps = 4;
    private const float SecondsToJoin = 30;
    private const float SecondsBetweenRecruitsHerbs = 9;

    // The travellers' faction exists for this battle only; no stored one has this GUID.
    private const ulong RivalFaction = ulong.MaxValue;

    private readonly Dictionary<int, int> _scores = [];
    private double _nextHerbAt;

    private CopyType Kind => Room.Copy.CopyKind;

    private bool HasCamps => Kind is CopyType.COUNTRY_WAR or CopyType.ICE_FIRE_WAR or CopyType.FACTION_BATTLE;

    /// <summary>As the wave's safe areas name them, if they do.</summary>
    private int[] Camps => field ??= Room.Wave.safeAreas is [{ camp: not 0 } west, { camp: not 0 } east, ..] ? [west.camp, east.camp] : [1, 2];

    public override bool Welcomes(Player player) => !IsDecided && Age < SecondsToJoin && Persons.Count() < PlayersWithoutCamps && HasCampFor(player);

    public override Pose Entrance(Player player)
    {
        player.Camp = HasCamps ? CampFor(player) : 0;
        SendCamp(player);
        return StartOf(player.Camp);
    }

    public override void OnLeaving(Player player)
    {
        base.OnLeaving(player);
        player.Camp = 0;
    }

    public void OnGathered(Player player) => Score(player);

    /// <summary>Clients tell friend from foe by faction here, so each recruit wears that of its camp.</summary>
    public void Describe(Player player, XPlayerVisibleInfo info)
    {
        if (Kind == CopyType.FACTION_BATTLE && player.IsServersOwn && info.factionGuid == 0)
        {
            (info.factionGuid, info.factionName) = Persons.FirstOrDefault(other => other.Camp == player.Camp) is { } person && World.Factions.Of(person) is { } faction
                ? (faction.Id, faction.Name)
                : (RivalFaction, World.Options.TravellerNames.Rivals);
        }
    }

    /// <summary>Ahead of the scene, since the badge over the hero's head is chosen when the body is built.</summary>
    public void SendCamp(Player player)
    {
        if (Kind == CopyType.COUNTRY_WAR)
        {
            player.Send(new S2C_CountryWarInfo { countryType = player.Camp });
        }
        else if (Kind == CopyType.ICE_FIRE_WAR)
        {
            player.Send(new S2C_IcefireWarInfo { raceType = player.Camp });
        }
    }

    protected override void OnKilled(Creature victim, Creature? killer)
    {
        if (Kind != CopyType.COLLECTION_GARDEN && victim is Player && killer is Player scorer && killer != victim)
        {
            Score(scorer);
        }
    }

    protected override void Begin(Player first)
    {
        int[] camps = HasCamps ? Camps : [0];
        foreach (int camp in camps)
        {
            for (int count = Room.Players.Count(player => player.Camp == camp); count < (HasCamps ? PlayersInACamp : PlayersWithoutCamps); count++)
            {
                World.Travellers.Recruit(Room, StartOf(camp), first.Hero.Level - 3, camp);
            }
        }
    }

    protected override void Brief(Player player)
    {
        base.Brief(player);
        SendCamp(player);
        SendScore(player);
    }

    // Recruits only know how to fight, so in the garden one of them is told now and then to take the herb that it stands by.
    protected override void Advance()
    {
        if (Kind != CopyType.COLLECTION_GARDEN || World.Now < _nextHerbAt)
        {
            return;
        }

        _nextHerbAt = World.Now + SecondsBetweenRecruitsHerbs;
        foreach (var recruit in Room.Players.Where(player => player.IsServersOwn))
        {
            if (Room.Objects.OfType<Gatherable>().MinBy(recruit.DistanceTo) is { } herb)
            {
                World.Requests.Handle(recruit, new C2S_CollectItem { monsterId = herb.Id, start = true });
            }
        }
    }

    protected override void OnTimeUp() => Decide(IsLeading);

    protected override void Finish() => Array.ForEach([.. Room.Players.Where(player => player.IsServersOwn)], World.Travellers.Dismiss);

    private static int SideOf(Player player) => player.Camp != 0 ? player.Camp : player.Id;

    // Between factions each camp belongs to one.
    private bool HasCampFor(Player player) => Kind != CopyType.FACTION_BATTLE
        || Persons.Any(other => Ties.ShareFaction(player, other)) || Persons.DistinctBy(other => other.Camp).Count() < Camps.Length;

    // Friends stay together; else the camp with fewer persons.
    private int CampFor(Player player) =>
        Persons.FirstOrDefault(other => other != player && other.Camp != 0
            && (Kind == CopyType.FACTION_BATTLE ? Ties.ShareFaction(player, other) : Ties.AreTeammates(player, other)))?.Camp
        ?? Camps.MinBy(camp => Persons.Count(other => other.Camp == camp));

    private Pose StartOf(int camp)
    {
        var point = Room.Wave.GetBornPoint(camp == 0 ? Room.Players.Count % 2 : Array.IndexOf(Camps, camp));
        return new(Room.Around(point.position.ToVector3(), 2), point.heading);
    }

    private int ScoreOf(Player player) => _scores.GetValueOrDefault(SideOf(player));

    private int BestRivalOf(Player player) => _scores.Where(side => side.Key != SideOf(player)).Select(side => side.Value).DefaultIfEmpty().Max();

    private bool IsLeading(Player player) => ScoreOf(player) > BestRivalOf(player);

    private void SendScore(Player player) => player.Send(new S2C_CountryWarUpdate { killTotalCount = ScoreOf(player), score = BestRivalOf(player) });

    private void Score(Player scorer)
    {
        if (IsDecided)
        {
            return;
        }

        _scores[SideOf(scorer)] = ScoreOf(scorer) + 1;
        foreach (var person in Persons)
        {
            SendScore(person);
        }

        if (ScoreOf(scorer) >= Goal)
        {
            Decide(IsLeading);
        }
    }
}
