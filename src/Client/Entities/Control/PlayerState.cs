namespace Client.Entities;

public enum PlayerState
{
    /// <summary>Before the first frame.</summary>
    NULL,
    SPAWN,
    IDLE,

    /// <summary>Walking to a point.</summary>
    MOVE,
    MOVE_BY_JOYPAD,

    /// <summary>Running until the target is within a skill's reach.</summary>
    MOVE_TO_ATTACK,
    COMBAT_SKILL,
    MORPH_SKILL,
    HIT_REACT,
    HIT_LIFT,
}
