namespace Server;

/// <summary>
/// A safe area of a foreign camp is a wall, which no mesh knows. A client tests only where a step ends, and a
/// transformation not even that, so the whole way is tested here.
/// </summary>
internal static class Barriers
{
    private const float SampleDistance = 0.5f;

    public static bool Admit(Player player, Vector3 goal)
    {
        foreach (var area in player.Room.Wave.safeAreas ?? [])
        {
            if (area.camp != 0 && area.camp != player.Camp && !area.Contains(player.Position) && IsOnWay(area, player, goal))
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>Whether a player who is put there could not take a step. One without a camp yet is on the way to their own.</summary>
    public static bool Enclose(Player player, Room room, Vector3 place) =>
        player.Camp != 0 && room.Wave.safeAreas?.Any(area => area.camp != 0 && area.camp != player.Camp && area.Contains(place)) == true;

    public static bool Crosses(Vector3 from, Vector3 to, Func<Vector3, bool> contains)
    {
        for (var at = from; !contains(at); at = at.MovedTowards(to, SampleDistance))
        {
            if (at == to)
            {
                return false;
            }
        }

        return true;
    }

    private static bool IsOnWay(SafeArea area, Player player, Vector3 goal)
    {
        var path = new WalkPath();
        player.Room.Ground.FindPath(player.Position, goal, path);
        for (int i = 1; i < path.Corners.Length; i++)
        {
            if (Crosses(path.Corners[i - 1], path.Corners[i], area.Contains))
            {
                return true;
            }
        }

        return area.Contains(goal);
    }
}
