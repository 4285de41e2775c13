using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Watches a state of somebody's animator, and keeps looking for that somebody until it is there.</summary>
public abstract class AnimationWatch : AIAction
{
    private Animator? _animator;
    private int _state;
    private bool _seen;

    public StateMachineObjectType ChechObjectType { get; set; }

    public Parameter<string> AnimState { get; set; } = "";

    /// <summary>Whether the one to watch is there, with an animator.</summary>
    public bool SetCheckObject() => (_animator = FindWatched()?.GetComponent<Animator>()) is not null;

    protected override void OnEnter()
    {
        (_state, _seen) = (NameHash.Of(AnimState.Value), false);
        SetCheckObject();
    }

    protected override void OnFrame()
    {
        if (!_animator.IsAlive())
        {
            SetCheckObject();
        }

        var current = _animator.Alive()?.CurrentState();
        bool plays = current?.NameHash == _state;
        _seen |= plays;
        if (_seen)
        {
            Watch(plays ? current : null);
        }
    }

    private protected abstract Node? FindWatched();

    /// <summary>Every frame once the state has been seen; null while another one plays.</summary>
    private protected abstract void Watch(StateInfo? state);
}

/// <summary>Tells in every frame in which a state is past a point of its pass.</summary>
public sealed class CheckAnimationTime : AnimationWatch
{
    private readonly List<Node> _monsters = [];

    public Parameter<string> UserSpecifyObjectName { get; set; } = "";

    /// <summary>For SpecifyAI: a part of the monster's node's name.</summary>
    public Parameter<string> CheckObjectFilter { get; set; } = "";

    /// <summary>A fraction of the pass.</summary>
    public Parameter<float> Time { get; set; } = 0;

    public GraphEvent TimeUpEvent { get; set; }

    private protected override Node? FindWatched() => ChechObjectType switch
    {
        StateMachineObjectType.Myself => Owner,
        StateMachineObjectType.Player => MasterGO,
        StateMachineObjectType.UserSpecify => Node.Find(UserSpecifyObjectName.Value),
        StateMachineObjectType.SpecifyAI => FirstMonsterNamed(CheckObjectFilter.Value),
        StateMachineObjectType.AnyAI => FirstMonsterNamed(""),
        _ => null,
    };

    private protected override void Watch(StateInfo? state)
    {
        if (state?.NormalizedTime % 1 >= Time.Value)
        {
            Send(TimeUpEvent);
        }
    }

    private Node? FirstMonsterNamed(string part)
    {
        foreach (var monster in Scenes.FindByTag(Tags.MONSTER, _monsters))
        {
            if (monster.Name.Contains(part, StringComparison.Ordinal))
            {
                return monster;
            }
        }

        return null;
    }
}

/// <summary>Tells when a state has begun and ended. Here AnyAI is the monster nearest to the local player.</summary>
public sealed class AnimationFinish : AnimationWatch
{
    public GraphEvent AnimFinish { get; set; }

    private protected override Node? FindWatched() => ChechObjectType switch
    {
        StateMachineObjectType.Myself => Owner,
        StateMachineObjectType.Player => MasterGO,
        StateMachineObjectType.AnyAI when MasterGO is { } master => ProxyUtil.MonsterProxy?.GetNearestMonsterGO(master.Transform.Position, 0),
        _ => null,
    };

    private protected override void Watch(StateInfo? state)
    {
        if (state is null)
        {
            Send(AnimFinish);
        }
    }
}
