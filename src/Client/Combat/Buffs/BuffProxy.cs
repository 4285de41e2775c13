/*
 * HandleMessage routes each server message to a handler, which turns it into BUFF notifications of
 * the types that BuffCommand handles, and for buffs that alter a skill into SKILL notifications
 * too. The blood pool's buff takes a path of its own: in changes that replace nothing and in whole
 * lists it goes to SyncBloodPool, which updates BloodPoolValue instead of a buff record. A whole
 * list replaces what the character had, so its steps have a fixed order. Icons are looked up in an
 * atlas and cached by name.
 */
using Engine.Content;
using Engine.Rendering;
using message;
using Message;

namespace LuaLayer.Buff;

/// <summary>Turns the server's buff messages into notifications, and keeps the blood pool: a store of health that heals its carrier.</summary>
public sealed class BuffProxy() : BaseProxy(NAME)
{
    public new const string NAME = "BuffProxy";

    private const string IconAtlas = "BuffAndSkillIconAtlas";

    /// <summary>
    /// Filled on demand by GetBuffIconSprite. A sprite that is no longer alive counts as missing
    /// and is looked up again.
    /// </summary>
    private readonly Dictionary<string, Sprite> _icons = [];

    /// <summary>The icon that overhead bars copy.</summary>
    public Template? BuffIconTemplate { get => field.Alive(); set; }

    /// <summary>One value, whichever character a message names.</summary>
    public float BloodPoolValue { get; set; }

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>
    /// Null as long as the global parameters have no row. No buff can then be told from the pool,
    /// so BuffChanged forwards no plain change and SyncBuffInfo leaves the character as it was.
    /// </summary>
    private static int? BloodPoolBuffID => MetaDataManager.Instance.GetGlobalParamMetaData()?.xueChiBuffId;

    /// <summary>
    /// The carrier's ID is not read from the buff's own data, so the caller has to pass it;
    /// otherwise it stays 0. A null message is logged and gives null.
    /// </summary>
    public static BuffInfo? GetBuffInfo(XBuffInfo? msgBuffInfo, int targetObjID = 0)
    {
        if (msgBuffInfo is null)
        {
            LogManager.LogError("msgBuffInfo is null.");
            return null;
        }

        return new BuffInfo
        {
            BuffID = msgBuffInfo.buffId,
            EndTime = (long)msgBuffInfo.endTime,
            TargetObjID = targetObjID,
            Attributes = msgBuffInfo.currAttributes.ConvertAll(pair => new Attribute.Attribute { AttributeType = (int)pair.attrType, AttributeValue = pair.attrValue }),
        };
    }

    /// <summary>
    /// Empties the record in whichever proxy keeps the character. Other kinds are passed over
    /// silently.
    /// </summary>
    public static void ResetBuffInfo(int targetObjID)
    {
        switch (EntityUtil.KeptAs(targetObjID))
        {
            case EntityType.MASTER:
                ProxyUtil.MasterProxy?.ResetBuffInfo();
                break;
            case EntityType.MONSTER:
                ProxyUtil.MonsterProxy?.ResetBuffInfo(targetObjID);
                break;
            case EntityType.PLAYER:
                ProxyUtil.PlayerProxy?.ResetBuffInfo(targetObjID);
                break;
        }
    }

    public override void HandleMessage(int msgCode, object? msgData)
    {
        // A code handled here also needs its type registered in InitMsgCodeToProtoMap.
        switch (msgCode)
        {
            case MessageCode.S2C_AddBuff:
                Handle<S2C_AddBuff>(msgData, AddBuff);
                break;
            case MessageCode.S2C_BuffChanged:
                Handle<S2C_BuffChanged>(msgData, BuffChanged);
                break;
            case MessageCode.S2C_DeleteBuff:
                Handle<S2C_DeleteBuff>(msgData, DeleteBuff);
                break;
            case MessageCode.S2C_SyncBuffInfo:
                Handle<S2C_SyncBuffInfo>(msgData, SyncBuffInfo);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid msgCode: {msgCode}", "BuffProxy.HandleMessage");
                break;
        }
    }

    /// <summary>A pool that has sunk has healed, which shows as the buff's effect.</summary>
    public void SyncBloodPool(int targetObjID, int buffID, List<XAttributeInfo>? msgAttributes)
    {
        if (msgAttributes is null)
        {
            LogManager.LogError("msgAttributes is null.");
            return;
        }

        // Without the local player's record even the stored value stays as it is, whomever the
        // message names.
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master)
        {
            LogManager.LogAlertDebug("masterBasicInfo is null.");
            return;
        }

        float before = BloodPoolValue;
        // A message without the pool's attribute keeps the old value, so the comparison below
        // finds no drop and no effect is shown.
        BloodPoolValue = PoolValueIn(msgAttributes) ?? before;
        // The scripts hear only of the local player's pool.
        if (targetObjID == master.ObjID)
        {
            Facade.SendNotificationToLua("BloodPool", BloodPoolValue, "SyncBloodPool");
        }

        // From 500 to 420 the effect shows; from 420 to 600, or with no change, it does not.
        if (BloodPoolValue < before)
        {
            // Buff first, then target, and exactly two numbers: BuffCommand rejects any other
            // length for this type.
            Facade.SendNotification(NotiConst.BUFF, new[] { buffID, targetObjID }, "SpawnBuffEffect");
        }
    }

    public Sprite? GetBuffIconSprite(string spriteName)
    {
        if (_icons.GetValueOrDefault(spriteName).Alive() is { } cached)
        {
            return cached;
        }

        // Without the atlas proxy the loop is empty and the lookup ends in the error below. A miss
        // is not cached, so each call for an unknown name searches and logs again.
        foreach (var (i, sprite) in (ProxyUtil.AtlasProxy?.GetSprites(IconAtlas) ?? []).Index())
        {
            if (!sprite.IsAlive())
            {
                LogManager.LogAlertDebug($"sprite is null. i:{i}");
            }
            else if (sprite.Name == spriteName)
            {
                return _icons[spriteName] = sprite;
            }
        }

        LogManager.LogError("buffSprite is null. spriteName:" + spriteName);
        return null;
    }

    /// <summary>
    /// The cached icons and the template are kept.
    /// </summary>
    public override void OnClear() => BloodPoolValue = 0;

    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_AddBuff, typeof(S2C_AddBuff));
        RegisterProto(MessageCode.S2C_BuffChanged, typeof(S2C_BuffChanged));
        RegisterProto(MessageCode.S2C_DeleteBuff, typeof(S2C_DeleteBuff));
        RegisterProto(MessageCode.S2C_SyncBuffInfo, typeof(S2C_SyncBuffInfo));
    }

    private static BuffMetaData? RowOf(int buffID) => MetaDataManager.Instance.GetBuffMetaData(buffID);

    /// <summary>
    /// The first matching attribute decides and later ones are not read. Null means that none
    /// matched, which is different from a pool of 0.
    /// </summary>
    private static float? PoolValueIn(List<XAttributeInfo> msgAttributes)
    {
        foreach (var (i, pair) in msgAttributes.Index())
        {
            if (pair is null)
            {
                LogManager.LogAlertDebug($"'msgAttribute' is null. i: {i}", "BuffProxy.SyncBloodPool");
            }
            else if (pair.attrType == BuffConst.CURRENT_BLOOD_POOL_INDEX)
            {
                return pair.attrValue;
            }
        }

        return null;
    }

    private static void TellSkills(BuffMetaData? row, string type)
    {
        // The three kinds run from 51 to 53. A missing row makes the comparison false, so row is
        // not null inside.
        if ((BuffEffectType?)row?.buffEffectType is >= BuffEffectType.SKILL_DAMAGE and <= BuffEffectType.SKILL_BUFF_TIME)
        {
            Facade.SendNotification(NotiConst.SKILL, row!.ID, type);
        }
    }

    private static void AddBuff(S2C_AddBuff message)
    {
        // A buff without a row in the table is dropped here: it is neither recorded nor shown, and
        // no skill is told.
        if (GetBuffInfo(message.buffInfo, message.objectID) is { } buff && RowOf(buff.BuffID) is { } row)
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: S2C_AddBuff. <color=#7FFF00>AddBuff</color>. targetObjID:{message.objectID}; buffID:{row.ID}; buffDescription:{row.buffDescription}; Time:{Time.Clock.GetLocalNow()}. ");
            Facade.SendNotification(NotiConst.BUFF, buff, "AddBuff");
            TellSkills(row, "AddSkillEffectBuff");
        }
    }

    private static void DeleteBuff(S2C_DeleteBuff message)
    {
        // The row is needed for the skills and the log, so a deletion of a buff without one is not
        // passed on.
        if (RowOf(message.buffID) is { } row)
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: S2C_DeleteBuff. <color=#7FFF00>DeleteBuff</color>. targetObjID:{message.objectID}; buffID:{row.ID}; buffDescription:{row.buffDescription}; Time:{Time.Clock.GetLocalNow()}. ");
            Facade.SendNotification(NotiConst.BUFF, new[] { message.buffID, message.objectID }, "DeleteBuff");
            TellSkills(row, "RemoveSkillEffectBuff");
        }
    }

    private void BuffChanged(S2C_BuffChanged message)
    {
        if (GetBuffInfo(message.buffInfo, message.objectID) is not { } buff)
        {
            return;
        }

        // The row serves only the log here, so a missing one does not stop the change.
        if (AppConst.DEBUG_MODE && RowOf(buff.BuffID) is { } row)
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: S2C_BuffChanged. <color=green>BuffChanged</color>. targetObjID:{message.objectID}; oldBuffID:{message.oldBuffId}; buffID:{row.ID}; buffDescription:{row.buffDescription}; Time:{Time.Clock.GetLocalNow()}. ");
        }

        // An old ID other than 0 means a replacement. The deletion must go first, because
        // BuffCommand refuses a buff that is still held: going from 7 to 7 with a new end time
        // would otherwise keep the old one.
        if (message.oldBuffId != 0)
        {
            Facade.SendNotification(NotiConst.BUFF, new[] { message.oldBuffId, message.objectID }, "DeleteBuff");
            Facade.SendNotification(NotiConst.BUFF, buff, "AddBuff");
        }
        else if (BloodPoolBuffID == buff.BuffID)
        {
            // GetBuffInfo has returned a buff above, so the message's buffInfo cannot be null
            // here.
            SyncBloodPool(message.objectID, buff.BuffID, message.buffInfo!.currAttributes);
        }
        else if (BloodPoolBuffID is not null)
        {
            Facade.SendNotification(NotiConst.BUFF, buff, "BuffChanged");
        }
    }

    private void SyncBuffInfo(S2C_SyncBuffInfo message)
    {
        if (message.buffs is null)
        {
            LogManager.LogError("msgBuffInfoList is null.");
            return;
        }

        Trace($"<color=#99FFFF>Receive a msg</color>:  < color =#7FFF00>S2C_SyncBuffInfo</color>. targetObjID:{message.targetId}");
        if (BloodPoolBuffID is not { } bloodPool)
        {
            return;
        }

        List<BuffInfo> buffs = [];
        foreach (var (i, entry) in message.buffs.Index())
        {
            if (entry is null)
            {
                LogManager.LogError("msgBuffInfo is null. i:" + i);
                continue;
            }

            // The pool is handled at once and left out of the list, so it does not enter the
            // character's record by this path.
            if (entry.buffId == bloodPool)
            {
                SyncBloodPool(message.targetId, entry.buffId, entry.currAttributes);
            }
            else
            {
                // The entry was checked for null above, so GetBuffInfo returns a buff.
                buffs.Add(GetBuffInfo(entry, message.targetId)!);
            }

            TellSkills(RowOf(entry.buffId), "AddSkillEffectBuff");
        }

        // The old buffs must go before the new list is sent, as BuffCommand would refuse those
        // still held and keep their old end times. An empty list also gets this far, and so clears
        // the character's buffs.
        ResetBuffInfo(message.targetId);
        if (buffs.Count > 0)
        {
            Facade.SendNotification(NotiConst.BUFF, buffs, "SyncBuff");
        }

        // Has to come last: it ends each shown effect whose buff is not in the record, and between
        // the reset and the refill that would be all of them.
        BuffEffects.DropEnded(message.targetId);
    }
}
