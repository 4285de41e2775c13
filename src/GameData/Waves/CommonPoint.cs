namespace GameData;

/// <summary>A point of a wave file, in world coordinates.</summary>
public struct CommonPoint(float x, float y, float z)
{
    public float x = x;
    public float y = y;
    public float z = z;

    public readonly Vector3 ToVector3() => new(x, y, z);

    public readonly bool IsEqualZero() => x == 0 && y == 0 && z == 0;
}
