namespace Server;

/// <summary>Where in a room an arriving player is put.</summary>
internal static class Landing
{
    // Far enough that the first step does not lead back.
    private const float Clearance = 2.5f;

    public static Pose AtEntrance(Player player, Room room) => room.Run?.Entrance(player) ?? AtBornPoint(room);

    public static Pose AtBornPoint(Room room)
    {
        int count = room.Copy.IsSingleCopy ? 1 : room.Wave.GetBornPointNum();
        var point = room.Wave.GetBornPoint(room.Chance.Next(count));
        return new(point.position.ToVector3(), point.heading);
    }

    /// <summary>At the teleport that leads back, if there is one. A copy is always begun at its start.</summary>
    public static Pose? Coming(Room room, int fromCopyId) => room.Copy.MapKind == MapType.COPY
        ? null
        : room.Objects.OfType<Teleport>().FirstOrDefault(teleport => teleport.Target == fromCopyId)?.Pose;

    /// <summary>Who would stand in a teleport is put a few steps out of it, on the way to the middle of the map.</summary>
    public static Pose ClearOfTeleports(Room room, Pose pose)
    {
        if (room.Objects.OfType<Teleport>().FirstOrDefault(IsTooNear) is not { } teleport)
        {
            return pose;
        }

        var (path, at) = (new WalkPath(), teleport.Position);
        var start = room.Wave.GetBornPoint(0);
        room.Ground.FindPath(at, start.position.ToVector3(), path);
        foreach (var corner in path.Corners)
        {
            while (at != corner)
            {
                at = at.MovedTowards(corner, 0.5f);
                if (at.DistanceTo(teleport.Position) > teleport.Radius + Clearance)
                {
                    return Pose.Facing(room.OnGround(at) ?? at, at - teleport.Position);
                }
            }
        }

        return new(start.position.ToVector3(), start.heading);

        bool IsTooNear(Teleport teleport) => teleport.Position.DistanceTo(pose.Position) <= teleport.Radius + 1;
    }
}
