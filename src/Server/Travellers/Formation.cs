namespace Server;

/// <summary>
/// Where those who accompany a hero stand, so that the hero is always to be found: some steps beside it, apart from each other,
/// and never between it and the camera, which looks the same way all over a map.
/// </summary>
internal static class Formation
{
    private const float Distance = 3;
    private const float Slack = 0.5f;
    private const float ElbowRoom = 2;

    // Cosines of the angle from where the leader looks, and from the way to the camera.
    private const float InFront = 0.7f;
    private const float BeforeTheCamera = 0.8f;

    // In degrees from where the leader looks, or from the foe to the leader; the first that is free is taken.
    private static readonly float[] Bearings = [85, -85, 140, -140, 165, -165];

    public static bool IsKept(Player follower, Player leader) => MathF.Abs(follower.DistanceTo(leader) - Distance) <= Slack
        && Vector3.Dot((follower.Position - leader.Position).Flat.Normalized, leader.Pose.Forward) < InFront
        && !Hides(follower.Position, leader) && RoomAt(follower.Position, follower, leader) >= ElbowRoom;

    /// <summary>In a fight a foe's reach leaves less room, so only the leader is minded.</summary>
    public static bool Crowds(Player follower, Player leader) =>
        follower.DistanceTo(leader) < ElbowRoom || Hides(follower.Position, leader);

    public static Vector3 PlaceBeside(Player leader, Player follower) => Place(follower, leader, leader, leader.Pose.Heading, Distance);

    /// <summary>Round the foe from where the leader fights it.</summary>
    public static Vector3 PlaceAt(Creature foe, Player leader, Player follower, float reach) =>
        Place(follower, leader, foe, Pose.Facing(foe.Position, leader.Position - foe.Position).Heading, MathF.Min(reach, Distance));

    private static bool Hides(Vector3 place, Player leader)
    {
        var way = (place - leader.Position).Flat;
        var toCamera = new Pose(default, leader.World.Content.Row<MapResMetaData>(leader.Room.Copy.ID).rotationAngle).Forward;
        return way.Length() < 2 * Distance && Vector3.Dot(way.Normalized, toCamera) > BeforeTheCamera;
    }

    private static Vector3 Place(Player follower, Player leader, Creature middle, float heading, float metres) => Bearings
        .Select(bearing => middle.Room.Towards(middle.Position, new Pose(default, heading + bearing).Forward * metres))
        .MaxBy(place => Hides(place, leader) ? 0 : MathF.Min(RoomAt(place, follower, leader), ElbowRoom));

    // One makes way only for those who joined earlier, or two would make way for each other for ever.
    private static float RoomAt(Vector3 place, Player follower, Player leader) =>
        (follower.World.Teams.Of(follower)?.Members ?? []).TakeWhile(member => member != follower).Append(leader)
            .Where(member => member.Room == leader.Room).Min(member => member.Position.DistanceTo(place));
}
