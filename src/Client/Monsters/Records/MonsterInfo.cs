namespace Client.Monsters;

/// <summary>Who a monster, cart or gatherable is, and where.</summary>
public sealed class MonsterBasicInfo : EntityBasicInfo
{
    public int MetaID { get; set; }

    /// <summary>The table's, which follows the language.</summary>
    public override string? Name { get => MetaDataManager.Instance.GetMonsterMetaData(MetaID)?.name ?? base.Name; set => base.Name = value; }

    public int Team { get; set; }

    /// <summary>The table's number for a <see cref="GameData.MonsterType"/>.</summary>
    public int MonsterType { get; set; }

    public Vector3 BirthPosition { get; set; }

    /// <summary>The wave's trigger area that hears of its death; 0 for none.</summary>
    public int TriggerAreaID { get; set; }

    /// <summary>The owner of an escort cart; 0 for everything else.</summary>
    public long MasterGUID { get; set; }

    public string? MasterName { get; set; }
}

/// <summary>All that is known of one monster.</summary>
public sealed class MonsterInfo(MonsterBasicInfo? basicInfo, EntityAttributeInfo? attributeInfo, EntitySkillInfo? skillInfo)
{
    public MonsterBasicInfo? BasicInfo => Expected(basicInfo, "'_basicInfo' is null.", "MonsterInfor.BasicInfo");

    public EntityAttributeInfo? AttributeInfo => Expected(attributeInfo, "'_attributeInfo' is null.", "MonsterInfor.AttributeInfo");

    public EntitySkillInfo? SkillInfo => Expected(skillInfo, "'_skillInfo' is null.", "MonsterInfor.SkillInfo");

    public MonsterAttackPosInfo? AttackPosition { get; set; }

    /// <summary>Releases the parts in their order, up to the first that is missing.</summary>
    public void Dtor()
    {
        if (Require.That(basicInfo, "_basicInfo is null."))
        {
            basicInfo.Dtor();
            if (Require.That(attributeInfo, "_attributeInfo is null."))
            {
                attributeInfo.Dtor();
                if (Require.That(skillInfo, "_skillInfo is null."))
                {
                    skillInfo.Dtor();
                }
            }
        }
    }

    private static T? Expected<T>(T? part, string alert, string tag) where T : class
    {
        if (part is null)
        {
            LogManager.LogAlertDebug(alert, tag);
        }

        return part;
    }
}

/// <summary>The place from which a monster uses a skill, good for as long as its target stands still.</summary>
public readonly record struct MonsterAttackPosInfo(Vector3 TargetPos, Vector3 MonsterPos, int SkillID);
