namespace GameData;

/// <summary>A four-cornered piece of a map. Position, rotation and scale are only how it was laid out.</summary>
public abstract class WaveArea
{
    public int index;
    public CommonPoint position;
    public CommonPoint rotation;
    public CommonPoint scale;
    public CommonPoint point0;
    public CommonPoint point1;
    public CommonPoint point2;
    public CommonPoint point3;

    protected Vector3[] Corners() => [point0.ToVector3(), point1.ToVector3(), point2.ToVector3(), point3.ToVector3()];
}

/// <summary>Releases its monsters when the player reaches it. The areas are passed in the order of their index, from 1.</summary>
public sealed class TriggerArea : WaveArea
{
    public int[]? itemIds;
    public MonsterPoint[]? monsterPoints;

    /// <summary>Where the file has it, it counts instead of the four corners.</summary>
    public Vector3[]? borderPoints;

    public Vector3[] GetBorderPoints() => borderPoints ??= Corners();

    public bool Contains(Vector3 point) => Polygon.Contains(GetBorderPoints(), point);
}

/// <summary>Where players do not fight each other.</summary>
public sealed class SafeArea : WaveArea
{
    /// <summary>The only country that may enter; 0 for all.</summary>
    public int camp;

    private Vector3[]? _border;

    public Vector3[] GetBorderPoints() => _border ??= Corners();

    public bool Contains(Vector3 point) => Polygon.Contains(GetBorderPoints(), point);
}
