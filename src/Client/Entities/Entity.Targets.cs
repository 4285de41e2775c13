namespace Client.Entities;

// What the character attacks, follows and gathers.
public partial class Entity
{
    private readonly List<ProjectileLauncher> _projectileLaunchers = [];
    private Node? _trackTarget;
    private Vector3 _trackPosition;

    /// <summary>A new target also turns the ranged weapons on it; none leaves them their last.</summary>
    [Transient]
    public Entity? AttackTargetEntity
    {
        get => field.Alive();
        set
        {
            field = value;
            if (value.IsAlive())
            {
                foreach (var launcher in _projectileLaunchers)
                {
                    launcher.SetTarget(value.Node);
                }
            }
        }
    }

    public Node? AttackTargetGO => AttackTargetEntity?.Node;

    public Transform? AttackTargetTF => AttackTargetEntity?.Transform;

    /// <summary>Where another player's skill jump ends; zero is none.</summary>
    [Transient]
    public Vector3 AttackTargetPos { get; set; }

    /// <summary>What the behaviour graph follows, in place of a point.</summary>
    [Transient]
    public Node? TrackTargetGO
    {
        get => _trackTarget.Alive();
        set
        {
            _trackTarget = value;
            TrackTargetTF = value.Alive()?.Transform;
            if (value.IsAlive())
            {
                _trackPosition = Vector3.Zero;
            }
        }
    }

    /// <summary>It stays when a point takes the node's place.</summary>
    public Transform? TrackTargetTF { get => field.Alive(); private set; }

    /// <summary>Where the behaviour graph walks to, in place of a node. Zero and (1, 1, 1) are none.</summary>
    [Transient]
    public Vector3 TrackPosition
    {
        get => _trackPosition;
        set => (_trackPosition, _trackTarget) = (value, null);
    }

    [Transient]
    public Node? GatherTargetGO { get => field.Alive(); set; }

    public Transform? GatherTargetTF => GatherTargetGO?.Transform;

    public void ClearAITarget() => (TrackPosition, TrackTargetGO, GatherTargetGO) = (Vector3.One, null, null);

    private void CollectLaunchers()
    {
        foreach (var (i, weapon) in (GetComponent<EquipmentManager>()?.GetEquipments(EquipmentType.RANGE_WEAPON) ?? []).Index())
        {
            if (weapon?.EquipmentGO.Alive() is not { } node)
            {
                LogManager.LogError((weapon is null ? "rangeWeapon is null. i:" : "equipmentGO is null. i:") + i);
            }
            else if (node.GetComponent<ProjectileLauncher>() is { } launcher)
            {
                _projectileLaunchers.Add(launcher);
            }
        }
    }
}
