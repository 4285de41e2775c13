/*
 * Turns table rows and server data into the three records that make up a monster: basic info,
 * attributes and skills. A monster from the server takes its position, level and owner from the
 * message, while one from a wave's point or the level test gets a locally generated id, with
 * numbers from the tables or from test constants. Placed fills what the message and the wave's
 * point have in common, and StrengthOf decides whether the combat numbers are fixed or follow the
 * player's level. Results go back to the caller and are not registered here.
 */
using message;

namespace Client.Monsters;

/// <summary>Builds the records of monsters from the server's message, from a wave's point, or for the level test.</summary>
public static class MonsterUtil
{
    private const int TestLevel = 40;
    private const float TestHP = 4_000_000;

    private static MetaDataManager Tables => MetaDataManager.Instance;

    /// <summary>The health is left to the caller, who has the attributes.</summary>
    public static MonsterBasicInfo? GetBasicInfo(int objID, XMonsterInfo? msgMonsterInfo)
    {
        if (!Require.That(msgMonsterInfo, "msgMonsterInfo is null."))
        {
            return null;
        }

        var position = new Vector3(msgMonsterInfo.posX, msgMonsterInfo.posY, msgMonsterInfo.posZ);
        var row = Tables.GetMonsterMetaData(msgMonsterInfo.monsterMetaId);
        // A missing row does not stop the record: Placed then leaves the type at 0 and the stored
        // name null, and the message still supplies level and owner.
        var info = Placed(objID, msgMonsterInfo.monsterMetaId, row, position, msgMonsterInfo.heading);
        info.Level = msgMonsterInfo.level;
        // An id beyond the range of long wraps to a negative number instead of throwing, so
        // comparisons with it need the same conversion on the other side.
        info.MasterGUID = unchecked((long)msgMonsterInfo.masterId);
        info.MasterName = msgMonsterInfo.masterName;
        return info;
    }

    /// <summary>Null when the monster grows with the player, and the numbers for that are missing.</summary>
    public static MonsterBasicInfo? GetBasicInfo(int monsterIndex, MonsterPoint monsterPoint)
    {
        var row = Tables.GetMonsterMetaData(monsterPoint.monsterDataId);
        var info = Placed(LocalID(monsterIndex), monsterPoint.monsterDataId, row, monsterPoint.position.ToVector3(), monsterPoint.heading);
        info.TriggerAreaID = monsterPoint.triggerAreaID;
        // A point without a table row still yields a record, with its trigger area but with
        // neither level nor health set. Null is kept for a row whose strength cannot be worked
        // out.
        if (row is null)
        {
            return info;
        }

        info.Level = row.level;
        if (StrengthOf(row) is not { } strength)
        {
            return null;
        }

        info.CurHP = strength.HP;
        return info;
    }

    /// <summary>
    /// MonsterBasicInfo.Name reads the table first, so the name passed in shows only when the table
    /// has none for this meta id.
    /// </summary>
    public static MonsterBasicInfo GetBasicInfoInGameTool(int monsterMetaID, int monsterIndex, string? name) =>
        new() { ObjID = LocalID(monsterIndex), MetaID = monsterMetaID, MasterName = "", Name = name, Level = TestLevel, CurHP = TestHP };

    /// <summary>
    /// Null when the row is missing or StrengthOf has no numbers. Speed, attack frequency and hit
    /// rate come from the monster's own row even when the other seven values are scaled to the
    /// player.
    /// </summary>
    public static EntityAttributeInfo? GetAttributeInfo(int monsterMetaID)
    {
        if (Tables.GetMonsterMetaData(monsterMetaID) is not { } row || StrengthOf(row) is not { } strength)
        {
            return null;
        }

        ReadOnlySpan<(AttributeType, float)> values =
        [
            (AttributeType.MAX_HP, strength.HP), (AttributeType.ATTACK, strength.Attack), (AttributeType.DEFENCE, strength.Defence),
            (AttributeType.CRIT, strength.Crit), (AttributeType.ACCURACY, strength.Accuracy), (AttributeType.TENACITY, strength.Tenacity),
            (AttributeType.EVADE, strength.Evade),
            (AttributeType.MOVE_SPEED, row.speed), (AttributeType.ATTACK_FREQ, row.pingLv), (AttributeType.HIT_RATE, row.base_hit_rate),
        ];
        var attributes = new EntityAttributeInfo(0);
        foreach (var (type, value) in values)
        {
            attributes.InitAttribute(type, value, 0, 0);
        }

        return attributes;
    }

    /// <summary>
    /// Takes the server's numbers without consulting the table. A null list gives null, an empty
    /// list gives a set in which nothing was initialised, and a null entry is reported and skipped
    /// while the others still go in.
    /// </summary>
    public static EntityAttributeInfo? GetAttributeInfo(IReadOnlyList<XAttributeInfo?>? msgAttributeInfoList)
    {
        if (!Require.That(msgAttributeInfoList, "msgAttributeInfoList is null."))
        {
            return null;
        }

        var attributes = new EntityAttributeInfo(0);
        foreach (var (i, entry) in msgAttributeInfoList.Index())
        {
            if (Require.That(entry, $"msgAttributeInfo is null. i:{i}"))
            {
                attributes.InitAttribute((AttributeType)entry.attrType, entry.attrValue, 0, 0);
            }
        }

        return attributes;
    }

    /// <summary>Its skills start cooling down, so that no monster opens a fight with its worst.</summary>
    public static EntitySkillInfo? GetSkillInfo(int monsterMetaID)
    {
        if (Tables.GetMonsterMetaData(monsterMetaID) is not { } row)
        {
            return null;
        }

        var skills = new EntitySkillInfo();
        // An attackID of 0 means that there is no normal attack. The normal attack gets no
        // starting cooldown here, unlike the combat skills below.
        if (row.attackID != 0)
        {
            skills.AddNormalAttack(row.attackID);
        }

        // A null list is reported but does not end the method: the loop falls back to an empty
        // list, and the condition and after skills are still added.
        Require.Hoped(row.Skill, $"''monsterData.Skill ' is null.' monsterKindID: {monsterMetaID}", "MonsterUtil.GetSkillInfo ");
        foreach (int skillID in row.Skill ?? [])
        {
            skills.AddCombatSkill(skillID);
            skills.AddSkillCD(skillID);
        }

        // The pattern fails on null as well as on an empty list, so InitConditionSkills gets at
        // least one entry.
        if (row.conditionSkill is { Count: > 0 })
        {
            skills.InitConditionSkills(row.conditionSkill, monsterMetaID);
        }

        if (row.afterSkill is { Count: > 0 })
        {
            skills.InitAfterSkills(row.afterSkill, monsterMetaID);
        }

        return skills;
    }

    public static MonsterBasicInfo? GetMonsterBasicInfo(int objID) => ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(objID, false);

    /// <summary>What the scene object of a monster or gatherable is called.</summary>
    internal static string NodeName(MonsterBasicInfo info, MonsterMetaData? row, string templateName) =>
        $"{info.MetaID}_{row?.name}_{info.ObjID}_{templateName}";

    /// <summary>
    /// The index is the one input that varies, so two local monsters need different indexes to get
    /// different ids.
    /// </summary>
    private static int LocalID(int index) => EntityUtil.GenerateObjIDForLocal((int)EntityType.MONSTER, index);

    /// <summary>
    /// Birth and current position start out equal. Level, health, owner and trigger area are left
    /// for the caller to set.
    /// </summary>
    private static MonsterBasicInfo Placed(int objID, int metaID, MonsterMetaData? row, Vector3 position, float heading) => new()
    {
        ObjID = objID,
        MetaID = metaID,
        CurHeading = heading,
        CurPosition = position,
        BirthPosition = position,
        MonsterType = row?.Type ?? 0,
        Name = row?.name,
    };

    /// <summary>
    /// A DongTai of 0 means that the row's own numbers hold. Otherwise it is looked up together
    /// with the player's level: DongTai 3 at level 25 reads the entry for (3, 25). Null when the
    /// player's info or that entry is missing. The level is read at each call, so health and
    /// attributes built at different levels can differ.
    /// </summary>
    private static Strength? StrengthOf(MonsterMetaData row) =>
        row.DongTai == 0 ? new(row.cs_hp, row.cs_att, row.cs_def, row.cs_crit, row.cs_hit, row.cs_tenacity, row.cs_dodge)
        : ProxyUtil.MasterProxy?.BasicInfo is { } master && Tables.GetMonsterDongTaiData(row.DongTai, master.Level) is { } scaled
            ? new(scaled.cs_hp, scaled.cs_att, scaled.cs_def, scaled.cs_crit, scaled.cs_hit, scaled.cs_tenacity, scaled.cs_dodge)
        : null;

    /// <summary>
    /// All seven are floats filled by position, so two swapped arguments in StrengthOf would still
    /// compile and quietly mix up the numbers.
    /// </summary>
    private readonly record struct Strength(float HP, float Attack, float Defence, float Crit, float Accuracy, float Tenacity, float Evade);
}
