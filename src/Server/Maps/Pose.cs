namespace Server;

/// <summary>Metres, and degrees around the vertical.</summary>
public readonly record struct Pose(Vector3 Position, float Heading)
{
    private const float Farthest = 10_000;

    public Pose(float x, float y, float z, float heading) : this(new(x, y, z), heading)
    {
    }

    /// <summary>False for what no map holds, and for what is not a number.</summary>
    public bool IsPossible => Position.LengthSquared() <= Farthest * Farthest && float.IsFinite(Heading);

    public Vector3 Forward => Quaternion.Euler(0, Heading, 0) * Vector3.Forward;

    public static Pose Facing(Vector3 position, Vector3 direction) =>
        new(position, Maths.Repeat(MathF.Atan2(direction.X, direction.Z) * Maths.RadiansToDegrees, 360));

    public void Deconstruct(out float x, out float y, out float z, out float heading) => (x, y, z, heading) = (Position.X, Position.Y, Position.Z, Heading);
}

/// <summary>A pose on the map with that id in the table of copies. The zero pose stands for the map's born point.</summary>
public sealed record Location(int CopyId, Pose Pose = default);

public static class CopyIds
{
    public const int Town = 1;
    public const int Tutorial = 100;
}
