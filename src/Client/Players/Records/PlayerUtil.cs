/*
 * Turns server messages and table rows into the records that PlayerInfo bundles. Most readers
 * build a new record; the overload for the local player and the two Take methods write into one
 * that is handed to them. A missing list or table row gives an empty record or null, not an
 * exception, so callers must be ready for a null skill record.
 */
using message;

namespace Client.Players;

/// <summary>Builds a player's records from the server's messages and the tables.</summary>
public static partial class PlayerUtil
{
    /// <summary>
    /// CurHP is not set, because the message brings health among its attributes. Whoever builds the
    /// full record must fill it in afterwards, as PlayerProxy.Build does.
    /// </summary>
    public static PlayerBasicInfo GetBasicInfo(XPlayerVisibleInfo info, bool showPosError)
    {
        var basicInfo = new PlayerBasicInfo
        {
            ObjID = info.objectID,
            GUID = (long)info.characterGUID,
            Level = info.level,
            Job = info.characterType,
            Name = info.characterName,
            ServerId = info.serverId,
            RaceType = info.race,
            VipLevel = info.vipLevel,
            TitleID = info.curTitleId,
            CurHeading = info.heading,
            CurPosition = new Vector3(info.posX, info.posY, info.posZ),
            FactionGuid = (long)info.factionGuid,
            FactionName = info.factionName,
            FactionPermission = info.factionOfficer,
            PkValue = info.pkValue,
            PkState = info.pkState,
            SpouseGUID = (long)info.spouseGUID,
            SpouseName = info.spouseName,
            TeamGuid = info.teamGuid,
        };
        TakePkInfo(basicInfo, info.pkInfo);
        if (showPosError && basicInfo.CurPosition == Vector3.Zero)
        {
            LogManager.LogError($"The player's position is zero. objID:{info.objectID}; name:{info.characterName}.");
        }

        return basicInfo;
    }

    /// <summary>Fills the local player's record in place; what the message does not carry stays.</summary>
    public static PlayerBasicInfo GetBasicInfo(XPlayerBasicInfo info, ref PlayerBasicInfo basicInfo)
    {
        basicInfo.ObjID = info.objectID;
        basicInfo.GUID = (long)info.characterGUID;
        basicInfo.Level = info.level;
        basicInfo.Job = info.characterType;
        basicInfo.Name = info.characterName;
        basicInfo.CurHeading = info.heading;
        basicInfo.CurPosition = new Vector3(info.posX, info.posY, info.posZ);
        basicInfo.PkValue = info.resPkValue;
        basicInfo.PkState = info.pkState;
        basicInfo.TitleID = info.curTitleId;
        TakePkInfo(basicInfo, info.pkInfo);
        // This is the object that came in, so references to it held elsewhere stay good.
        return basicInfo;
    }

    public static EntityAttributeInfo GetAttributeInfo(int job, List<XAttributeInfo>? attributes)
    {
        var set = new EntityAttributeInfo(job);
        TakeAttributes(set, attributes, "PlayerProxy.GetAttributeInfo");
        return set;
    }

    /// <summary>What the role table gives a class at a level, without gear.</summary>
    public static EntityAttributeInfo GetAttributeInfo(int job, int level)
    {
        var set = new EntityAttributeInfo(job);
        if (MetaDataManager.Instance.GetRoleMetaData(job) is not { } role)
        {
            return set;
        }

        if (role.csAttribute is null)
        {
            LogManager.LogAlertDebug($"csAttribute is null. playerJob:{job}", "PlayerUtil.GetAttributeInfo");
            return set;
        }

        foreach (var (type, start) in role.csAttribute)
        {
            // Growth counts from level 2 on: start 100 and growth 20 give 100 at level 1 and 180
            // at level 5. A type without a growth entry keeps its start value at every level.
            set.InitAttribute((AttributeType)type, start + ((level - 1) * (role.czAttribute?.GetValueOrDefault(type) ?? 0)), 0, 0);
        }

        return set;
    }

    /// <summary>
    /// The role row names one basic attack, whose sub-skills become the normal attacks in their
    /// listed order. The role's own skills become combat skills, with dashes passed over. The
    /// result is null when the role or attack row is missing, or when the role does not list
    /// exactly one attack.
    /// </summary>
    public static EntitySkillInfo? GetSkillInfo(int job)
    {
        if (MetaDataManager.Instance.GetRoleMetaData(job) is not { } role)
        {
            return null;
        }

        if (role.att is not [int attackID])
        {
            LogManager.LogError("roleAttributes.Count != 1. playerJob:" + job);
            return null;
        }

        if (MetaDataManager.Instance.GetSkillMetaData(attackID) is not { } attack)
        {
            return null;
        }

        var skills = new EntitySkillInfo();
        foreach (int move in attack.subskillIDS ?? [])
        {
            skills.AddNormalAttack(move);
        }

        foreach (int skill in (role.skill ?? []).Where(id => !SkillUtil.IsDash(id)))
        {
            skills.AddCombatSkill(skill);
        }

        return skills;
    }

    /// <summary>
    /// A null list is reported but still gives an empty record, so the result needs no null check.
    /// </summary>
    public static EntityEquipInfo GetEquipInfo(List<XItemInfo>? items)
    {
        var equipInfo = new EntityEquipInfo();
        if (items is null)
        {
            LogManager.LogError("msgEquipInfoList is null.");
        }
        else
        {
            equipInfo.InitEntityEquipInfo(items);
        }

        return equipInfo;
    }

    /// <summary>
    /// The message's equipType goes into equipState, where 0 means "not worn" to the code that
    /// compares weapons and garments. It does not tell the slot, which is looked up in the item
    /// table by itemMetaID.
    /// </summary>
    public static ItemInfo GetItemInfo(XItemInfo item) => new()
    {
        itemGUID = (int)item.itemGUID,
        itemCount = item.itemCount,
        itemMetaID = item.metaItemID,
        enhanceLevel = item.enhanceLevel,
        affinageLevel = item.affinageLevel,
        overdueTime = (long)item.overdueTime,
        lucky = item.lucky,
        curAppearance = item.curAppearance,
        allAppearances = item.allAppearences,
        activeState = item.activeState,
        equipState = item.equipType,
        show = item.show,
        exp = item.exp,
        washDrillAttribute = item.attachAttr,
    };

    /// <summary>An unknown name gives the last class.</summary>
    public static PlayerJob GetPlayerJobByJobName(string? jobName)
    {
        // The loop steps through the enum by increment, so the values from YU_LONG to XUAN_LING
        // must stay consecutive. XUAN_LING itself is not compared; the walk simply ends there.
        var job = PlayerJob.YU_LONG;
        while (job < PlayerJob.XUAN_LING && CommonFunc.GetStringValue(job) != jobName)
        {
            job++;
        }

        return job;
    }

    /// <summary>The word under which a class's bodies, clothes and weapons lie.</summary>
    internal static string JobName(int job) => CommonFunc.GetStringValue((PlayerJob)job) ?? "";

    /// <summary>
    /// Without pkInfo the four fields keep their values, which matters for a record that is filled
    /// in place.
    /// </summary>
    internal static void TakePkInfo(PlayerBasicInfo basicInfo, XPkInfo? pkInfo)
    {
        if (pkInfo is not null)
        {
            basicInfo.PkFlag = pkInfo.pkFlag;
            basicInfo.PkFactionFlag = pkInfo.factionFlag;
            basicInfo.PkFactionGuid = (long)pkInfo.factionGuid;
            basicInfo.PkFactionFlagTime = (long)pkInfo.factionFlagTime;
        }
    }

    /// <summary>
    /// Null entries and values that are not finite are skipped, so the set keeps what it had for
    /// those types. A null list makes the loop condition false at once, and nothing is written.
    /// </summary>
    internal static void TakeAttributes(EntityAttributeInfo set, List<XAttributeInfo>? attributes, string tag)
    {
        for (int i = 0; i < attributes?.Count; i++)
        {
            // A speed that is no number would make the character's position one too.
            if (attributes[i] is var attribute && Require.Hoped(attribute, $"'msgAttributeInfo' is null. i: {i}", tag) && float.IsFinite(attribute.attrValue))
            {
                set.InitAttribute((AttributeType)attribute.attrType, attribute.attrValue, 0, 0);
            }
        }
    }
}
