using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Waits until a character exists, and then says so in every frame.</summary>
public sealed class PlayerInitFinish : AIAction
{
    private readonly List<Node> _monsters = [];
    private bool _found;

    public StateMachineObjectType ChechObjectType { get; set; }

    /// <summary>The graph sets it for the kinds that are not looked up.</summary>
    public Node? ChechObject { get; set; }

    public GraphEvent playerInitFinish { get; set; }

    protected override void OnEnter() => _found = LookUp();

    protected override void OnFrame()
    {
        if (_found = _found || LookUp())
        {
            Send(playerInitFinish);
        }
    }

    private bool LookUp()
    {
        ChechObject = ChechObjectType switch
        {
            StateMachineObjectType.AnyAI when Scenes.FindByTag(Tags.MONSTER, _monsters) is [var first, ..] => first,
            StateMachineObjectType.Player => MasterGO,
            StateMachineObjectType.Myself => Owner,
            _ => ChechObject,
        };
        return ChechObject.IsAlive();
    }
}

/// <summary>Waits until the owner's entrance has played, and then says in every frame whether it is a player or a monster.</summary>
public sealed class CheckCharacterType : AIAction
{
    private Entity? _entity;
    private Animator? _animator;
    private bool _hasEntered;

    public GraphEvent IsPlayer { get; set; }

    /// <summary>Never sent.</summary>
    public GraphEvent IsRival { get; set; }

    /// <summary>Never sent.</summary>
    public GraphEvent IsPvePlayer { get; set; }

    public GraphEvent IsAI { get; set; }

    protected override void OnFrame()
    {
        _entity ??= Owner.GetComponent<Entity>();
        _animator ??= Owner.GetComponent<Animator>();
        int? state = _animator?.CurrentState().NameHash;
        _hasEntered |= state == MyAnimatorState.IDLE.Hash || state == MyAnimatorState.MOVE.Hash || state == MyAnimatorState.WALK.Hash;
        if (_hasEntered && _entity is not null)
        {
            Send(EntityUtil.IsPlayer(_entity.ObjID) ? IsPlayer : EntityUtil.IsMonster(_entity.ObjID) ? IsAI : default);
        }
    }
}
