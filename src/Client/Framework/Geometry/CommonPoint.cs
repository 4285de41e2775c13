namespace Client.Framework;

/// <summary>A position as wave files and other JSON data write it.</summary>
public struct CommonPoint
{
    public float x;
    public float y;
    public float z;

    public readonly Vector3 ToVector3() => new(x, y, z);
}
