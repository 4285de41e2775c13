namespace Client.Framework;

/// <summary>A point of the ground plane: the x and z of a position.</summary>
public readonly record struct Point(float X, float Y)
{
    public static Point Zero => default;

    public static Point One => new(1, 1);

    public static Point Under(Vector3 position) => new(position.X, position.Z);
}
