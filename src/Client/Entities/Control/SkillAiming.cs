namespace Client.Entities;

/// <summary>Whom a skill is cast at: the column "selectObject" of the skill table.</summary>
public enum SkillTargetType
{
    NONE,
    SELF,
    ENEMY,
    TEAMMATE,
    FRIEND,
    OWNER,
}

/// <summary>The ground that a skill covers: the column "rangeType".</summary>
public enum SkillRangeType
{
    NONE,
    USER_CENTER,
    TARGET_CENTER,
    USER_FAN_SHAPE,
    USER_RECTANGLE,
}
