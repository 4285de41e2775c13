namespace Engine.Physics;

/// <summary>A shape that rays hit and triggers notice. It follows its node, be that an animated bone; nothing bounces off it.</summary>
public abstract class Collider : Component
{
    /// <summary>Reports what it overlaps, as far as <see cref="PhysicsWorld.Meet"/> lets the two layers meet.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The body on its node or the nearest one above.</summary>
    public Body? Body => Node.GetComponentInParent<Body>();

    /// <summary>In world space.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Its place in the physics world while it is enabled; every enabling gets a new one.</summary>
    internal ColliderProxy? Proxy { get; private set; }

    /// <summary>Where the ray enters this collider. A ray that starts inside a solid does not hit it.</summary>
    public RayHit? Raycast(Ray ray, float length = float.MaxValue) =>
        IsActiveAndEnabled && DistanceAlong(ray, length) is < float.PositiveInfinity and var distance && distance <= length
            ? new RayHit(this, ray.PointAt(distance), distance)
            : null;

    /// <summary>Infinity for a miss.</summary>
    private protected abstract float DistanceAlong(Ray ray, float length);

    protected override void OnEnable() => Proxy = Services.Get<Simulation>().Add(this);

    protected override void OnDisable() => Proxy = null;
}

public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance)
{
    public Node Node => Collider.Node;
}
