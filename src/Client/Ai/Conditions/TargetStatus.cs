/*
 * Resolves a target from TargetType and reports its condition in each frame. OnEnter finds the
 * node, whose setter fetches the entity along with it, and OnFrame turns the two into one of three
 * events. A target that has no living Entity component sends none of them.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Says every frame whether a target is there and lives.</summary>
public sealed class TargetStatus : AIAction
{
    private AIBrain? _brain;
    private Entity? _entity;

    /// <summary>Here ATTACK_TARGET means the brain's.</summary>
    public AITargetType TargetType { get; set; } = AITargetType.PLAYER;

    public Parameter<Node?> Target { get; set; } = new();

    public GraphEvent IsDyingEvent { get; set; }

    public GraphEvent IsAliveEvent { get; set; }

    public GraphEvent NotExistEvent { get; set; }

    [Transient]
    public Node? TargetGO
    {
        get;
        // The component is looked up only when the node changes, so assigning the same target in
        // every frame costs little.
        set
        {
            if (value != field)
            {
                (field, _entity) = (value, value.Alive()?.GetComponent<Entity>());
            }
        }
    }

    protected override void OnInitialize() => _brain = Owner.GetComponent<AIBrain>();

    protected override void OnEnter() => FindTarget();

    protected override void OnFrame()
    {
        // These two come from the brain, which may change them during the state; the other kinds
        // stay as they were found on entry.
        if (TargetType is AITargetType.TracePoint or AITargetType.ATTACK_TARGET)
        {
            FindTarget();
        }

        if (TargetGO.Alive() is not { ActiveInHierarchy: true })
        {
            Send(NotExistEvent);
        }
        else if (_entity.Alive() is { } entity)
        {
            // An entity without a basic record counts as alive.
            Send(entity.EntityBasicInfo is { IsDead: true } ? IsDyingEvent : IsAliveEvent);
        }
    }

    private void FindTarget() => TargetGO = TargetType switch
    {
        AITargetType.MYSELF => Owner,
        AITargetType.PLAYER => MasterGO,
        AITargetType.UserSpecify => Target.Value,
        AITargetType.TracePoint => _brain?.TracePoint,
        AITargetType.ATTACK_TARGET => _brain?.AtkTargetObj,
        AITargetType.GATHER_TARGET => Owner.GetComponent<Entity>()?.GatherTargetGO,
        _ => TargetGO,
    };
}
