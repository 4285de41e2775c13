namespace Client.Combat;

public enum SkillType
{
    NONE,
    NORMAL_ATTACK,
    SKILL,
    MORPH,
    ITEM,
}

/// <summary>One request to cast. The slot is looked at first, then the id.</summary>
public sealed record SkillPreset(SkillType SkillType, int SlotIndex, int SkillID = 0, bool IgnoreCD = false);

/// <summary>A skill that is cooling down, with the seconds that are left.</summary>
public sealed class SkillCD(int skillID, float cd)
{
    public int SkillID { get; set; } = skillID;

    public float CD { get; set; } = cd;
}

/// <summary>A skill that is cast when health has fallen to a percentage.</summary>
public sealed record ConditionSkill(int HpPercent, int SkillID);

/// <summary>The hits of one skill on one victim since the first of them, in real seconds.</summary>
public sealed class SkillDamageTimes
{
    public float startTime;
    public float interval;
    public int maxTimes;
    public int curTimes;
}

/// <summary>One move of a combo: an animator state, and the skill that the server is told of.</summary>
public sealed class MovesSet
{
    public string name = "";
    public int skillId;
    public int animatorStateNameHash;
    public FanArea triggerArea = new();
}

/// <summary>A sector ahead of a character.</summary>
public sealed class FanArea
{
    public float distance = 10;

    /// <summary>Degrees to either side.</summary>
    public float angle = 60;
}
