namespace Engine.Physics;

/// <summary>A convex collider, sized in its node's space.</summary>
public abstract class SolidCollider : Collider
{
    public Vector3 Center { get; set; }

    public sealed override Bounds Bounds => Solid.Bounds;

    public Solid Solid => SolidAt(Transform.Position, Transform.Rotation);

    /// <summary>The shape as it would be if the node had this pose.</summary>
    internal Solid SolidAt(Vector3 position, Quaternion rotation)
    {
        var scale = Transform.WorldScale;
        var (halfSize, radius) = Measure(Vector3.Abs(scale));
        return new Solid(position + rotation * (Center * scale), rotation, halfSize, radius);
    }

    private protected abstract (Vector3 HalfSize, float Radius) Measure(Vector3 scale);

    private protected sealed override float DistanceAlong(Ray ray, float length) => Solid.DistanceAlong(ray);
}

public sealed class BoxCollider : SolidCollider
{
    public Vector3 Size { get; set; } = Vector3.One;

    private protected override (Vector3, float) Measure(Vector3 scale) => (Vector3.Abs(Size) * scale / 2, 0);
}

public sealed class SphereCollider : SolidCollider
{
    public float Radius { get; set; } = 0.5f;

    private protected override (Vector3, float) Measure(Vector3 scale) => (Vector3.Zero, Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
}

/// <summary>Upright in its node's space.</summary>
public class CapsuleCollider : SolidCollider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>From tip to tip.</summary>
    public float Height { get; set; } = 2;

    private protected sealed override (Vector3, float) Measure(Vector3 scale)
    {
        float radius = Radius * MathF.Max(scale.X, scale.Z);
        return (Vector3.Up * MathF.Max(0, Height * scale.Y / 2 - radius), radius);
    }
}

/// <summary>The capsule that stands for a whole character, with its foot on the node. The navigation agent does the moving.</summary>
public sealed class CharacterCollider : CapsuleCollider
{
    public CharacterCollider() => Center = Vector3.Up;
}
