namespace Server;

/// <summary>What fights ask about the company that heroes keep.</summary>
internal static class Ties
{
    public static Player? LeaderOf(Player player) => null;

    public static bool LeadsTeam(Player player) => LeaderOf(player) == player;

    public static bool AreTeammates(Player one, Player other) => LeaderOf(one) is { } leader && LeaderOf(other) == leader;

    public static bool ShareFaction(Player one, Player other) => false;

    public static bool AreAtWar(Player one, Player other) => false;

    /// <summary>The first one's faction has named the other's its enemy.</summary>
    public static bool CountsAsEnemy(Player one, Player other) => false;
}
