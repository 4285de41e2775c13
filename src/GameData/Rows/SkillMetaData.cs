namespace StaticData;

/// <summary>A skill of a player or a monster, by <see cref="skillID"/>.</summary>
public sealed class SkillMetaData
{
    public int skillID;
    public List<int>? subskillIDS;
    public string? skillName;
    public string? skillIcon;
    public string? skillDescription;
    public string? skillValueDescription;

    /// <summary>Animation states: the first and the last are the skill's first and last.</summary>
    public List<string>? firstAct;
    public int isMove;
    public float exitTime;
    public float moveScale;
    public int skillType;
    public int unlockLv;
    public int unlockJieWei;
    public List<float>? needRes;
    public float upDamagePercent;
    public int upDamageFixed;
    public int upFighting;
    public int addHitRate;
    public int addCritRate;
    public int expendTiNeng;
    public int expendPower;
    public int addPower;
    public int selectObject;
    public int attackDis;
    public int rangeType;
    public List<int>? rangeValue;

    /// <summary>The cooldown in milliseconds.</summary>
    public int CD;
    public int skillCondition;
    public int skillRate;
    public int buffID;
    public int buffRate;
    public int CallID;
    public int isDisplay;
    public float damageInterval;
    public int damageTimes;
}
