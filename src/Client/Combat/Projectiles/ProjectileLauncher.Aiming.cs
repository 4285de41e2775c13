/*
 * Works out where a missile starts and which way it flies. For each shot DoFire gets a transform
 * from GetProjectileDummy, turns it into a position with UpdateFirePos, and passes that to
 * UpdateFireToDirection, since the direction to a target depends on the scattered start. The
 * points in _dummies are looked up when the owner is set.
 */
using Engine.Animation;
using Engine.Navigation;

namespace Client.Combat;

public enum SpawnProjectileFromType
{
    ROOT,
    OWNER_DUMMY,
    WEAPON_DUMMY,
    TARGET,
}

public enum FireToDirType
{
    /// <summary>Straight up.</summary>
    NONE,
    ROOT_FORWARD,
    TARGET,
    TARGET_HEAD,
    DUMMY_FORWARD,
}

public sealed partial class ProjectileLauncher
{
    private const string DummyTag = "ProjectileLauncher:InitFireDummyTransforms";
    private const float GroundSearchRadius = 1000;

    private readonly List<Transform> _dummies = [];
    private Vector3 _aimCentre;

    public static Vector2 RandomVectorByRadius(float r) => Rng.InUnitDisc * r;

    private void FindDummies()
    {
        var root = spawnFromType switch
        {
            SpawnProjectileFromType.WEAPON_DUMMY => Node,
            SpawnProjectileFromType.OWNER_DUMMY => OwnerGO,
            _ => null,
        };
        if (OwnerGO is null || root is null)
        {
            LogManager.LogAlertDebug(OwnerGO is null ? "You should set the 'OwnerObj first.'" : "'searchRoot' is null.", DummyTag);
            return;
        }

        foreach (string name in fireDummyNames)
        {
            Transform? dummy = null;
            Util.FindChildByName(name, root.Transform, ref dummy);
            // Names that aren't found are skipped, so the shots take turns among the rest.
            if (dummy is not null)
            {
                _dummies.Add(dummy);
            }
        }
    }

    /// <summary>
    /// Three points and five shots give 0, 1, 2, 0, 1. With TARGET and no target the result is
    /// null, and DoFire lets that shot go by.
    /// </summary>
    private Transform? GetProjectileDummy(SpawnProjectileFromType kind, int index) => kind switch
    {
        SpawnProjectileFromType.OWNER_DUMMY when _dummies.Count > 0 => _dummies[index % _dummies.Count],
        SpawnProjectileFromType.WEAPON_DUMMY => projectilePerFire > 1 && _dummies.Count > 0 ? _dummies[index % _dummies.Count] : fireDummy,
        SpawnProjectileFromType.TARGET => CurrentTarget?.Transform,
        _ => OwnerGO?.Transform,
    };

    private Vector3 UpdateFirePos(Transform dummy)
    {
        // A fixed centre is taken at the first shot and holds for the volley, even if the target
        // walks on. The scatter isn't stored in it, and so doesn't add up.
        if (!fixAimCenter || _shots == 0)
        {
            _aimCentre = dummy.Position + Lead();
        }

        var position = _aimCentre;
        // The first missile goes to the centre itself, unless a ring keeps the centre free.
        if (randomSpawnRadius > 0 && (_shots > 0 || notSpawnRadius > 0))
        {
            var scatter = Scatter();
            position += new Vector3(scatter.X, 0, scatter.Y);
        }

        if (spawnOnNavMesh && Navigator.Nearest(position, GroundSearchRadius) is { } ground)
        {
            // The ground gives X and Z; the height stays.
            position = ground with { Y = position.Y };
        }

        return position + spawnPosOffset;
    }

    /// <summary>A hundredth of the way that the target's root motion goes in <see cref="predictTime"/>.</summary>
    private Vector3 Lead() =>
        predictSpawnOffset && spawnFromType == SpawnProjectileFromType.TARGET && Time.Delta > 0 && CurrentTarget?.GetComponent<Animator>() is { } target
            ? target.DeltaPosition / (Time.Delta * 100) * predictTime
            : Vector3.Zero;

    // Drawn from the ring directly: drawing from the disc until a point fits would never end for a ring without width.
    private Vector2 Scatter()
    {
        if (notSpawnRadius <= 0 || notSpawnRadius > randomSpawnRadius)
        {
            return RandomVectorByRadius(randomSpawnRadius);
        }

        var (sin, cos) = MathF.SinCos(Rng.Range(0, MathF.Tau));
        // Drawing the square of the radius spreads the points evenly over the area: between 1 and
        // 3 the middle draw is 5, a radius of about 2.24, with half of the ring's area inside it.
        return new Vector2(cos, sin) * MathF.Sqrt(Rng.Range(notSpawnRadius * notSpawnRadius, randomSpawnRadius * randomSpawnRadius));
    }

    /// <summary>
    /// Shots at the head keep their slope whatever clearFireDirVerticalOffset says. The length is
    /// left as it comes, since DoFire normalises it.
    /// </summary>
    private Vector3 UpdateFireToDirection(Node owner, Transform dummy, Vector3 from)
    {
        return fireDirType switch
        {
            FireToDirType.NONE => Vector3.Up,
            FireToDirType.ROOT_FORWARD => Levelled(owner.Transform.Forward),
            FireToDirType.TARGET => Levelled(CurrentAimPoint - from),
            FireToDirType.TARGET_HEAD => CurrentAimPoint + Vector3.Up * (CurrentTarget?.GetComponent<WalkAgent>()?.Height ?? 0) - from,
            FireToDirType.DUMMY_FORWARD => Levelled(dummy.Forward),
            _ => CurrentAimPoint - from,
        };

        Vector3 Levelled(Vector3 direction) => clearFireDirVerticalOffset ? direction.Flat : direction;
    }
}
