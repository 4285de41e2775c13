namespace Client.Ai;

/// <summary>Who drives a character: the brain's own table of behaviours, or its state machine.</summary>
public enum ManagerType
{
    AIBrain = 0,
    StateMachine = 1,
}

public enum ControlMoveMode
{
    RootMotion = 0,
    NavMeshAgent = 1,
}

public enum AIState
{
    NULL = 0,
    SPAWN = 1,
    IDLE = 2,
    GO_TO_TARGET = 3,
    ATTACK = 4,
    WAIT = 5,
    WANDER = 6,
    HIT_REACT = 7,
    HIT_LIFT = 8,
    STUN = 9,
    DEATH = 10,
    AIStateNum = 11,
}

/// <summary>What an action works on. Each action says which of these it knows, and what ATTACK_TARGET means to it.</summary>
public enum AITargetType
{
    MYSELF = 0,
    PLAYER = 1,
    Foe = 2,
    SPAWN_POSITION = 3,
    UserSpecify = 4,
    TouchPoint = 5,
    TracePoint = 6,
    WantedDestination = 7,
    WantedSpawnCenter = 8,
    OWNER = 9,
    TRACK_TARGET = 10,
    TRACK_POSTION = 11,
    ATTACK_TARGET = 12,
    GATHER_TARGET = 13,
}

public enum AIDistanceType
{
    ALERT_DIST = 0,
    CHASE_DIST = 1,
    ATTACK_DIST = 2,
    AttackDist2 = 3,
    AttackDist3 = 4,
    AttackDist4 = 5,
    AttackDist5 = 6,
    None = 7,
    USER_SPECIFY = 8,
}

/// <summary>The direction from which the angle of a random move is measured.</summary>
public enum MoveBaseDir
{
    MyselfFacing = 0,
    MyselfToTarget = 1,
    TargetToMyself = 2,
    Unit = 3,
}

public enum MoveFacingType
{
    FacingTarget = 0,
    FacingMoveDir = 1,
}

public enum ValueCompareType
{
    GreaterThan = 0,
    LessThan = 1,
    Egual = 2,
}

/// <summary>Whose object an action watches.</summary>
public enum StateMachineObjectType
{
    Myself = 0,
    Player = 1,
    Foe = 2,
    UserSpecify = 3,
    AtkTarget = 4,
    AnyAI = 5,
    SpecifyAI = 6,
}

/// <summary>The text of each member is the name of an animator parameter.</summary>
public enum AnimatorParameterEnum
{
    [StringValue("Null")] Null = 0,
    [StringValue("Idle")] Idle = 1,
    [StringValue("Move")] Move = 2,
    [StringValue("Attack")] Attack = 3,
    [StringValue("HitReact")] HitReact = 4,
    [StringValue("HitPartial")] HitPartial = 5,
    [StringValue("MirrorAnim")] MirrorAnim = 6,
    [StringValue("MirrorHitReact")] MirrorHitReact = 7,
    [StringValue("Death")] Death = 8,
}
