namespace Server;

/// <summary>Where in a room an arriving player is put.</summary>
internal static class Landing
{
    // Far enough that the first step does not lead back.
    private const float Clearance = 2.5f;

    private const float ElbowRoom = 2;
    private const int Rings = 9;

    // In degrees from where the camera looks: side by side first, or one would hide the other.
    private static readonly float[] Bearings = [90, -90, 40, -40, 140, -140];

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

    /// <summary>Nobody arrives inside a teleport, a townsperson or another player, or beyond the wall of a foreign camp.</summary>
    public static Pose Clear(Player player, Room room, Pose pose)
    {
        pose = ClearOfTeleports(room, pose);
        return pose with { Position = Places(room, pose.Position).FirstOrDefault(IsFree, pose.Position) };

        bool IsFree(Vector3 place) => !Barriers.Enclose(player, room, place) && room.Players.TrueForAll(other => other == player || other.Position.DistanceTo(place) >= ElbowRoom * 0.9f)
            && !room.Objects.Any(thing => thing is Teleport teleport ? teleport.IsNear(place) : thing is Npc && thing.Position.DistanceTo(place) < ElbowRoom);
    }

    // Who would stand in a teleport is put a few steps out of it, on the way to the middle of the map.
    private static Pose ClearOfTeleports(Room room, Pose pose)
    {
        if (room.Objects.OfType<Teleport>().FirstOrDefault(teleport => teleport.IsNear(pose.Position)) is not { } teleport)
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
    }

    /// <summary>The point itself, and then rings round it.</summary>
    public static IEnumerable<Vector3> Places(Room room, Vector3 middle)
    {
        yield return middle;
        float camera = room.World.Content.Row<MapResMetaData>(room.Copy.ID).rotationAngle;
        for (int ring = 1; ring <= Rings; ring++)
        {
            foreach (float bearing in Bearings)
            {
                yield return room.Towards(middle, new Pose(default, camera + bearing).Forward * (ring * ElbowRoom));
            }
        }
    }
}
