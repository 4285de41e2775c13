namespace Server;

/// <summary>Two to four players who travel together. It is not stored: who leaves the game leaves it.</summary>
internal sealed class Team(ulong id, Player leader)
{
    public const int Capacity = 4;

    public ulong Id => id;

    public Player Leader { get; set; } = leader;

    public List<Player> Members { get; } = [leader];

    /// <summary>What the members were last told of each one's health.</summary>
    public Dictionary<Player, (float Health, float Most)> ToldHealth { get; } = [];

    public static XTeamerInfo Describe(Player member, bool isLeader) => new()
    {
        teamerId = member.Hero.Guid,
        teamerName = member.Hero.Name,
        characterType = member.Hero.Class,
        teamerLevel = member.Hero.Level,
        teamerMapId = member.Room.MapId,
        teamerCurHp = member.Health,
        teamerMaxHp = member.MaxHealth,
        isLeader = isLeader,
    };

    public XTeamerInfo Describe(Player member) => Describe(member, isLeader: member == Leader);

    public S2C_SyncTeam Roll() => new() { teamInfo = new XTeamInfo { teamId = id }.With(info => info.teamers, Members.Select(Describe)) };

    public void Tell(object record) => Members.ForEach(member => member.Send(record));
}
