namespace Client.Combat;

public enum ProjectileDestroyType
{
    HitOrLifeTimeUp,
    LifeTimeUp,

    /// <summary>It passes through all but its owner's target.</summary>
    HitTargetOrLifeTimeUp,
}

public enum TriggerExplosionType
{
    OnDestroy,
    OnHitTarget,
}

public enum RotateAxis
{
    SelfUp,
    SelfForward,
    SelfRight,
}

public sealed class ProjectileRotateSetting
{
    public bool enableRotate;
    public RotateAxis rotateAxis = RotateAxis.SelfRight;

    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 100;

    public Vector3 GetRotateAxis(Transform? transform) => transform is null ? Vector3.Up : rotateAxis switch
    {
        RotateAxis.SelfUp => transform.Up,
        RotateAxis.SelfForward => transform.Forward,
        _ => transform.Right,
    };
}

/// <summary>Effects that a missile leaves on its way, each at its own second.</summary>
public sealed class ProjectileFXSetting
{
    public bool enable;
    public List<FXSetting> fxSetting = [];
}

/// <summary>Why a missile ends.</summary>
public sealed class DestroyProjectileParameter
{
    public TriggerExplosionType curDestroyType;
}
