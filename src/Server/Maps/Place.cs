namespace Server;

/// <summary>A pose on the map with that id in the table of copies.</summary>
public sealed record Place(int CopyId, Pose Pose);

/// <summary>Metres, and degrees around the vertical.</summary>
public readonly record struct Pose(float X, float Y, float Z, float Heading)
{
    private const float Farthest = 10_000;

    /// <summary>False for what no map holds, and for what is not a number.</summary>
    internal bool IsPossible => Math.Abs(X) <= Farthest && Math.Abs(Y) <= Farthest && Math.Abs(Z) <= Farthest && float.IsFinite(Heading);
}
