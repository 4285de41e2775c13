namespace Client.Combat;

/// <summary>Something that a player can cast. The <see cref="SkillInfo"/> beside it adds it, and counts its cooldown.</summary>
public abstract class Skill : Component
{
    [Transient]
    public SkillType SkillType { get; set; }

    [Transient]
    public int SkillID { get; set; }

    /// <summary>Seconds of cooldown.</summary>
    [Transient]
    public float LeftTime { get; set; }

    public abstract void DoSkill(SkillPreset? skillPreset);

    public abstract void SetSkillInfo(int skillID);

    public bool InCDTime() => LeftTime > 0;

    /// <summary>By the local player's level, whoever owns the skill.</summary>
    public bool IsOpen()
    {
        if (MetaDataManager.Instance.GetSkillMetaData(SkillID) is not { } row || ProxyUtil.MasterProxy is not { } master)
        {
            return false;
        }

        if (master.BasicInfo is null)
        {
            LogManager.LogError("masterBasicInfo is null.");
        }

        return master.BasicInfo?.Level >= row.unlockLv;
    }
}
