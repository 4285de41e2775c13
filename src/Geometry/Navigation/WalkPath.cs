using System.Runtime.InteropServices;

namespace Geometry;

public enum PathStatus
{
    None,

    /// <summary>It ends as near to the target as one can get.</summary>
    Partial,
    Complete,
}

/// <summary>A way over the mesh. Keep one and fill it again: that allocates nothing.</summary>
public sealed class WalkPath
{
    /// <summary>Nearer corners are left out: one stands on them already.</summary>
    private const float ShortestLeg = 0.005f;

    private readonly List<Vector3> _corners = new(32);

    /// <summary>The first is the start itself. Fewer than two mean "there already, or nowhere to go".</summary>
    public ReadOnlySpan<Vector3> Corners => CollectionsMarshal.AsSpan(_corners);

    public PathStatus Status { get; private set; }

    public float Length
    {
        get
        {
            float length = 0;
            for (int i = 1; i < _corners.Count; i++)
            {
                length += Vector3.Distance(_corners[i - 1], _corners[i]);
            }

            return length;
        }
    }

    public void Clear()
    {
        _corners.Clear();
        Status = PathStatus.None;
    }

    internal void Begin(Vector3 start, PathStatus status)
    {
        _corners.Add(start);
        Status = status;
    }

    /// <summary>Becomes the other way, from another start.</summary>
    internal void Take(Vector3 start, WalkPath other)
    {
        Clear();
        Begin(start, other.Status);
        foreach (var corner in other.Corners[1..])
        {
            Add(corner);
        }
    }

    /// <summary>Leaves out the first after the start.</summary>
    internal void SkipCorner() => _corners.RemoveAt(1);

    internal void Add(Vector3 corner)
    {
        if ((corner - _corners[^1]).Flat.LengthSquared() > ShortestLeg * ShortestLeg)
        {
            _corners.Add(corner);
        }
    }
}
