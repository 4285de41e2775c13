namespace Engine.Physics;

/// <summary>Moves its node in the fixed step, and hears the trigger events of the colliders below it.</summary>
public sealed class Body : Component
{
    private Vector3 _force;
    private Quaternion? _nextRotation;

    public float Mass { get; set => field = MathF.Max(value, 1e-6f); } = 1;

    public bool UseGravity { get; set; } = true;

    /// <summary>Moved by others only: forces, gravity and velocity do nothing.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>False takes its colliders out of all contacts.</summary>
    public bool DetectCollisions { get; set; } = true;

    /// <summary>Writing it leaves a pending force pending.</summary>
    [Transient]
    public Vector3 Velocity
    {
        get;
        set => (field, IsSleeping) = (value, false);
    }

    /// <summary>A sleeping body hangs still until it is woken, pushed or given a velocity.</summary>
    [Transient]
    public bool IsSleeping { get; set; }

    /// <summary>Acts for the next fixed step.</summary>
    public void AddForce(Vector3 force) => (_force, IsSleeping) = (_force + force, false);

    public void AddImpulse(Vector3 impulse) => Velocity += impulse / Mass;

    /// <summary>Straight away from the centre, fading to nothing at the radius; a radius of 0 means no fading.</summary>
    public void AddExplosionImpulse(float impulse, Vector3 center, float radius = 0)
    {
        var away = Transform.Position - center;
        AddImpulse(away.Normalized * impulse * (radius > 0 ? Maths.Clamp01(1 - away.Length() / radius) : 1));
    }

    /// <summary>The node takes this world rotation in the next fixed step.</summary>
    public void MoveRotation(Quaternion rotation) => _nextRotation = rotation;

    internal void Step(Vector3 gravity, float seconds)
    {
        if (_nextRotation is { } rotation)
        {
            Transform.Rotation = rotation;
        }

        if (!IsKinematic && !IsSleeping)
        {
            Velocity += (_force / Mass + (UseGravity ? gravity : Vector3.Zero)) * seconds;
            Transform.Position += Velocity * seconds;
        }

        (_force, _nextRotation) = (Vector3.Zero, null);
    }

    protected override void OnEnable() => Services.Get<Simulation>().Bodies.Add(this);

    // A pooled body must not fly on with the speed of its last use.
    protected override void OnDisable()
    {
        Services.Get<Simulation>().Bodies.Remove(this);
        (Velocity, _force, _nextRotation) = (Vector3.Zero, Vector3.Zero, null);
    }
}
