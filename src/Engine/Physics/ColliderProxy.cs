namespace Engine.Physics;

/// <summary>The broad phase's proxy of a collider, from one enabling to the next disabling, with the way that it has come since the last fixed step.</summary>
internal sealed class ColliderProxy(Collider collider, long serial)
{
    /// <summary>A longer move between two steps is a leap from one place to another, and touches nothing on the way.</summary>
    private const float LongestSweep = 4;
    private const int MostSamples = 16;

    private (Vector3 Position, Quaternion Rotation) _before;
    private (Vector3 Position, Quaternion Rotation)? _now;
    private Solid _solid;
    private int _samples;

    public Collider Collider => collider;

    public long Serial => serial;

    public bool IsCurrent => collider.Proxy == this && !collider.IsDoomed;

    /// <summary>Round all of its way.</summary>
    public Bounds Reach { get; private set; }

    public void Forget() => _now = null;

    /// <summary>
    /// Bones move once a frame, so at a low frame rate a blade can be before its target in one step and behind it in the next.
    /// A trigger is therefore also tried in poses between the two, about its own thickness apart.
    /// </summary>
    public void Measure()
    {
        if (collider is not SolidCollider shape)
        {
            Reach = collider.Bounds;
            return;
        }

        var now = (collider.Transform.Position, collider.Transform.Rotation);
        (_before, _now) = (_now ?? now, now);
        _solid = shape.SolidAt(now.Position, now.Rotation);
        Reach = _solid.Bounds;
        _samples = collider.IsTrigger && _before != now ? SamplesFor(now.Position, now.Rotation) : 1;
        for (int sample = 1; sample < _samples; sample++)
        {
            Reach = Reach.Including(SolidAt(sample).Bounds);
        }
    }

    public bool Overlaps(ColliderProxy other) => collider is SolidCollider ? other.Overlaps(_solid) : other.Collider is SolidCollider && Overlaps(other._solid);

    public bool HasPassedThrough(ColliderProxy other)
    {
        for (int sample = 1; sample < _samples; sample++)
        {
            if (other.Overlaps(SolidAt(sample)))
            {
                return true;
            }
        }

        return false;
    }

    private bool Overlaps(in Solid solid) => collider is MeshCollider mesh ? mesh.Overlaps(solid) : _solid.Overlaps(solid);

    private int SamplesFor(Vector3 position, Quaternion rotation)
    {
        float moved = Vector3.Distance(_before.Position, position);
        float arm = Vector3.Distance(_solid.Center, position) + _solid.HalfSize.Length();
        float swung = _before.Rotation.AngleTo(rotation) * Maths.DegreesToRadians * arm;
        float thickness = 2 * (_solid.Radius + MathF.Min(_solid.HalfSize.X, MathF.Min(_solid.HalfSize.Y, _solid.HalfSize.Z)));
        return moved > LongestSweep ? 1 : (int)MathF.Min(MathF.Ceiling((moved + swung) / MathF.Max(thickness, 0.25f)), MostSamples);
    }

    private Solid SolidAt(int sample)
    {
        float share = (float)sample / _samples;
        var (position, rotation) = _now!.Value;
        return ((SolidCollider)collider).SolidAt(Vector3.Lerp(_before.Position, position, share), Quaternion.Slerp(_before.Rotation, rotation, share));
    }
}
