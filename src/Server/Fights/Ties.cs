namespace Server;

/// <summary>What fights ask about the company that heroes keep.</summary>
internal static class Ties
{
    public static Player? LeaderOf(Player player) => player.World.Teams.Of(player)?.Leader;

    public static bool LeadsTeam(Player player) => LeaderOf(player) == player;

    public static bool AreTeammates(Player one, Player other) => LeaderOf(one) is { } leader && LeaderOf(other) == leader;

    public static bool ShareFaction(Player one, Player other) => FactionOf(one) is { } faction && FactionOf(other) == faction;

    public static bool AreAtWar(Player one, Player other) => one.World.Factions.Feuds.AreAtWar(FactionOf(one), FactionOf(other));

    /// <summary>The first one's faction has named the other's its enemy.</summary>
    public static bool CountsAsEnemy(Player one, Player other) => FactionOf(other) is { } theirs && FactionOf(one)?.Enemies.Contains(theirs) == true;

    private static Faction? FactionOf(Player player) => player.World.Factions.Of(player);
}
