/*
 * Puts together PlayerInfo, which holds the local player's record, attributes, skills and
 * equipment. OnCharacterBasicInfo checks the server's message and has BuildRecord merge it with
 * the caches, which hold what came too early. SetGuideMasterData later exchanges attributes and
 * equipment for the tutorial and back, through Become. It relies on BuildRecord having prepared
 * the tutorial's attributes. InitGameToolPlayerInfo builds everything from the role table, without
 * a message.
 */
using message;

namespace Client.Entities;

// Building the local player's record, from the server's message and from whatever arrived before it.
public sealed partial class MasterProxy
{
    /// <summary>
    /// BuildRecord takes ids above 0, so this value and a cached 0 both leave the record's wing
    /// alone.
    /// </summary>
    private const int NoWing = -1;

    // The attributes that came before the record; or, in the tutorial, the real ones.
    private EntityAttributeInfo? _cachedAttributes;
    /// <summary>
    /// Filled by BuildRecord for the player's class, and null before. In the tutorial this same
    /// object is the current AttributeInfo, which is how a second entry is recognized.
    /// </summary>
    private EntityAttributeInfo? _guideAttributes;
    private EntityEquipInfo? _cachedEquipment;
    private int _cachedWingID = NoWing;
    /// <summary>
    /// 0 means that no spouse is waiting.
    /// </summary>
    private long _cachedSpouseGUID;
    private string _cachedSpouseName = "";

    /// <summary>
    /// The slot comes from the item table, so an id missing there is ignored. A later item for the
    /// same slot takes the place of the earlier one.
    /// </summary>
    public void SetCacheEquipInfo(int itemMetaID)
    {
        if (MetaDataManager.Instance.GetItemMetaData(itemMetaID) is { } row)
        {
            (_cachedEquipment ??= new()).Wear(row.equipType, itemMetaID);
        }
    }

    /// <summary>
    /// BuildRecord reads the id without clearing it, so a record built again later gets the same
    /// wing.
    /// </summary>
    public void SetCacheWingID(int wingID) => _cachedWingID = wingID;

    public void SetCacheSpouseInfoD(long spouseGUID, string spouseName) => (_cachedSpouseGUID, _cachedSpouseName) = (spouseGUID, spouseName);

    /// <summary>
    /// The tutorial is played with a character from the role table. Afterwards the real attributes come back,
    /// but no equipment: the scripts send that again.
    /// </summary>
    public void SetGuideMasterData(bool isGuide)
    {
        if (PlayerInfo is not { BasicInfo: { } record, SkillInfo: { } skills })
        {
            LogManager.LogError(PlayerInfo is null ? "PlayerInfo is null." : BasicInfo is null ? "masterPasicInfo is null." : "masterSkillInfo is null.");
            return;
        }

        if (ProxyUtil.SkillProxy is not { } skillProxy)
        {
            return;
        }

        if (isGuide)
        {
            // All three must be there before anything is exchanged; otherwise the player's own
            // data stays in place.
            if (_guideAttributes is null || MetaDataManager.Instance.GetRoleMetaData(record.Job) is not { } role || GuideEquipment(role) is not { } equipment)
            {
                return;
            }

            // A second character in the tutorial must not put the tutorial's set aside as the real one.
            _cachedAttributes = AttributeInfo == _guideAttributes ? _cachedAttributes : AttributeInfo;
            ResetRage(skillProxy, _guideAttributes);
            // Record and skills stay the player's own; attributes and equipment are exchanged.
            Become(record, _guideAttributes, skills, equipment);
        }
        else if (_cachedAttributes is { } real)
        {
            // Emptying the cache marks the tutorial as over. With real set A and tutorial set G,
            // entering leaves A in the cache and G in use, entering again keeps A, and leaving
            // puts A back in use. The next ordinary map then just resets the rage.
            _cachedAttributes = null;
            ResetRage(skillProxy, real);
            Become(record, real, skills, new EntityEquipInfo());
        }
        else if (AttributeInfo is { } attributes)
        {
            ResetRage(skillProxy, attributes);
        }
    }

    /// <summary>A level test has no server to say who plays.</summary>
    public void InitGameToolPlayerInfo()
    {
        if (MetaDataManager.Instance.GetRoleMetaData(GameToolUtil.Job) is not { } role)
        {
            LogManager.LogError("roleMetaData is null. masterJob:" + GameToolUtil.Job);
        }
        else if (GuideEquipment(role) is { } equipment)
        {
            // Health is missing here on purpose: Become takes it from the attributes, and
            // GuideAttributes starts them at full health.
            var record = new PlayerBasicInfo { Job = GameToolUtil.Job, Level = GameToolUtil.Level, Name = GameToolUtil.Name };
            record.ObjID = EntityUtil.GenerateObjIDForLocal((int)EntityType.PLAYER, 1);
            Become(record, GuideAttributes(role), PlayerUtil.GetSkillInfo(record.Job)!, equipment);
        }
    }

    /// <summary>
    /// Makes a new object at each call, so the result can be changed without touching another set.
    /// </summary>
    private static EntityAttributeInfo GuideAttributes(RoleMetaData role)
    {
        var attributes = new EntityAttributeInfo(role.ID);
        foreach (var (type, value) in role.ydAttribute ?? [])
        {
            attributes.InitAttribute((AttributeType)type, value);
        }

        // Has to follow the loop, which brings MAX_HP from the table: a role with 500 there starts
        // with 500.
        attributes.InitAttribute(AttributeType.CUR_HP, attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP));
        return attributes;
    }

    private static EntityEquipInfo? GuideEquipment(RoleMetaData role)
    {
        // The first entry is the companion. A missing or empty list gives null, and the callers
        // then build no character data.
        if (role.ydTreasure is not [var companion, ..])
        {
            LogManager.LogError("wuHunMetaIDs.Count == 0. masterJob:" + role.ID);
            return null;
        }

        var equipment = new EntityEquipInfo();
        equipment.Wear((int)EquipType.WU_HUN, companion);
        return equipment;
    }

    /// <summary>
    /// Expects attributes that are already merged, since they fill in when the record has no health
    /// of its own.
    /// </summary>
    private static void BringToLife(PlayerBasicInfo record, EntityAttributeInfo attributes)
    {
        foreach (var source in (ReadOnlySpan<AttributeType>)[AttributeType.CUR_HP, AttributeType.MAX_HP])
        {
            // The first value above 0 wins, in the order record, CUR_HP, MAX_HP. A record with 120
            // keeps 120; with 0 in the record, 0 in CUR_HP and 800 in MAX_HP it becomes 800.
            record.CurHP = record.CurHP > 0 ? record.CurHP : attributes.GetAttributeFinalValueByType(source);
        }

        if (record.CurHP > 0)
        {
            record.IsDead = false;
        }
        else
        {
            LogManager.LogError("'BasicInfo.CurrHP' is 0.");
        }
    }

    private void Become(PlayerBasicInfo record, EntityAttributeInfo attributes, EntitySkillInfo skills, EntityEquipInfo equipment)
    {
        // The record's health belongs to the set used before, so it is taken from the new one.
        record.CurHP = attributes.GetAttributeFinalValueByType(AttributeType.CUR_HP);
        PlayerInfo = new PlayerInfo(record, attributes, skills, equipment);
        Facade.SendNotificationToLua(NotiConst.MASTER, attributes.ToString(), "InitMasterAttribute");
    }

    private static void ResetRage(SkillProxy skillProxy, EntityAttributeInfo attributes)
    {
        // Rage is kept as a share of its maximum: 30 of 120 gives 0.25. With a maximum of 0 the
        // old value stays, and there is no division.
        float most = attributes.GetAttributeFinalValueByType(AttributeType.ANGRY_MAX);
        if (most > 0)
        {
            skillProxy.AngryValue = attributes.GetAttributeFinalValueByType(AttributeType.ANGRY) / most;
        }
        else
        {
            LogManager.LogError("ANGRY_MAX is 0.");
        }
    }

    private void OnCharacterBasicInfo(S2C_CharacterBasicInfo message)
    {
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_CharacterBasicInfo</color>.", "OnCharacterBasicInfo");

        // The scene changer would wait for ever for a body of a class that does not exist.
        if (message.basicInfo is not { } basicInfo || MetaDataManager.Instance.GetRoleMetaData(basicInfo.characterType) is null)
        {
            LogManager.LogError("OnCharacterBasicInfo failed. The record is missing, or its class is unknown.");
            return;
        }

        // The record must stand before the map id is passed on, so that whatever the map sets
        // going finds it.
        BuildRecord(basicInfo);
        ProxyUtil.MapProxy?.InitMapID(basicInfo.mapID);
    }

    private void BuildRecord(XPlayerBasicInfo basicInfo)
    {
        // A record that exists is filled again instead of being replaced by an empty one, so
        // fields the message does not bring can live on.
        var record = BasicInfo ?? new PlayerBasicInfo();
        PlayerUtil.GetBasicInfo(basicInfo, ref record);
        // With early attributes waiting, a set from the level table is the base and the cached
        // values go on top. Otherwise the current set stays in use. An empty set for the job is
        // the last resort, so attributes are not null below.
        var attributes = (_cachedAttributes is null ? AttributeInfo : null) ?? PlayerUtil.GetAttributeInfo(record.Job, record.Level) ?? new(record.Job);
        if (_cachedAttributes is not null)
        {
            attributes.InitFrom(_cachedAttributes);
            _cachedAttributes = null;
        }

        BringToLife(record, attributes);
        var equipment = _cachedEquipment ?? EquipInfo ?? new EntityEquipInfo();
        // Covers a companion the other proxy heard of before the equipment existed; null and 0
        // both mean there is none.
        if (ProxyUtil.WuHunProxy?.MasterWuHunMetaID is int companion and not 0)
        {
            equipment.Wear((int)EquipType.WU_HUN, companion);
        }

        PlayerInfo = new PlayerInfo(record, attributes, PlayerUtil.GetSkillInfo(record.Job)!, equipment);
        Player?.ForgetRecords();
        if (MetaDataManager.Instance.GetRoleMetaData(record.Job) is not { } role)
        {
            return;
        }

        // Made again with each record, since the class may differ, and at full health.
        // SetGuideMasterData cannot start the tutorial without it.
        _guideAttributes = GuideAttributes(role);
        if (_cachedWingID > 0)
        {
            record.WingMetaID = _cachedWingID;
        }

        if (_cachedSpouseGUID != 0)
        {
            (record.SpouseGUID, record.SpouseName) = (_cachedSpouseGUID, _cachedSpouseName);
        }
    }
}
