namespace Client.Ai;

/// <summary>Whether a character that keeps being hit strikes back, and after how many seconds.</summary>
public sealed class ForceAttackFromHitReact
{
    public bool AttackWhenTimeOut { get; set; }

    public float MinTimeInHitReact { get; set; } = 1;

    public float MaxTimeInHitReact { get; set; } = 2;
}

/// <summary>The behaviours of a brain that drives its character without a graph.</summary>
public sealed class StateMachineSetting
{
    public float MinWaitTime { get; set; } = 0.5f;

    public float MaxWaitTime { get; set; } = 1;

    public BrainBehaviorInfo Idle { get; set; } = new();

    public BrainBehaviorInfo GoToTarget { get; set; } = new();

    public BrainBehaviorInfo Attack { get; set; } = new();

    public BrainBehaviorInfo Wait { get; set; } = new();

    public BrainBehaviorInfo Wander { get; set; } = new();

    public CustomMoveInfo WanderSetting { get; set; } = new();

    /// <summary>By <see cref="AIState"/>.</summary>
    [Transient]
    public BrainBehavior[] Behaviours { get; set; } = [];
}

public sealed class BrainBehaviorInfo
{
    public AnimatorParameterEnum AnimatorParameter { get; set; }

    public float RotateSpeed { get; set; }
}

/// <summary>A random side move: its ranges (degrees, metres, seconds), and the move that is under way.</summary>
public sealed class CustomMoveInfo
{
    public bool Enable { get; set; }

    public AITargetType TargetType { get; set; } = AITargetType.PLAYER;

    public AITargetType MoveBasePosType { get; set; }

    public MoveBaseDir MoveBaseDirType { get; set; }

    public float MoveAngleMin { get; set; }

    public float MoveAngleMax { get; set; }

    public float MoveDistMin { get; set; }

    public float MoveDistMax { get; set; }

    public float MoveTimeMin { get; set; }

    public float MoveTimeMax { get; set; }

    public float MinDistToDest { get; set; }

    public bool FaceMoveDir { get; set; }

    [Transient]
    public Entity? Entity { get; set; }

    [Transient]
    public Node? TargetObj { get; set; }

    [Transient]
    public Vector3 Destination { get; set; }

    [Transient]
    public float MoveTimer { get; set; }

    [Transient]
    public Vector3 FaceDir { get; set; }

    [Transient]
    public bool IsFinished { get; set; }
}
