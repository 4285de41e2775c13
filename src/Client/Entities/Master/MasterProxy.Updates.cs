/*
 * Applies changes of health, attributes, level and player-killing state to the record during play,
 * then tells scripts and views. Health is held twice, in the record's CurHP and in the CUR_HP
 * attribute: ChangeHP and OnAttributeChanged write both, HandleAttributeChange just the attribute,
 * Revive just the record. Attributes that come before the record go to the cache, which
 * BuildRecord empties. A new move speed is also passed on to the character, if there is one.
 */
using message;

namespace Client.Entities;

// What the server changes in the local player's record during play.
public sealed partial class MasterProxy
{
    public void ChangeHP(float curHP, float damage, bool isMiss, bool isCrit)
    {
        if (BasicInfo is not { } record)
        {
            LogManager.LogDebug("BasicInfo is null.", "MasterProxy.ChangeHP");
            return;
        }

        // The record is written before the attributes are looked for, so it has the new health
        // even if the method ends below.
        record.CurHP = curHP;
        if (AttributeInfo is not { } attributes)
        {
            LogManager.LogError("AttributeInfo is null.");
            return;
        }

        attributes.InitAttribute(AttributeType.CUR_HP, curHP);
        // The floating number needs a place to appear; without a body it is left out, while the
        // scripts still get the new health.
        if (MasterTF is { } master)
        {
            FloatingNumbers.Show(onMaster: true, damage, isMiss, isCrit, master.Position);
        }

        Facade.SendNotificationToLua("UpdateMasterHP", curHP);
    }

    /// <summary>The attributes that others see too. Nobody is told, and the record's health stays.</summary>
    public void HandleAttributeChange(int objID, List<XAttributeInfo>? msgAttributeList)
    {
        if (msgAttributeList is null || AttributeInfo is not { } attributes)
        {
            LogManager.LogError(msgAttributeList is null ? "msgAttributeList is null." : "AttributeInfo is null.");
            return;
        }

        // The index serves the log line for an empty entry, which is skipped so that the rest of
        // the list still counts.
        foreach (var (i, pair) in msgAttributeList.Index())
        {
            if (pair is null)
            {
                LogManager.LogAlertDebug($"'msgAttributeInfo' is null. i: {i}");
                continue;
            }

            attributes.InitAttribute((AttributeType)pair.attrType, pair.attrValue);
            // The attribute is stored first, so the character's speed is worked out after the
            // change. UpdateSpeed is not called for other types.
            if ((AttributeType)pair.attrType == AttributeType.MOVE_SPEED && !UpdateSpeed())
            {
                LogManager.LogAlertDebug("Character is null.");
            }
        }
    }

    /// <summary>
    /// Gives back full health, the final value of MAX_HP, and ends death in one step. Without
    /// record or attributes nothing happens, and no notification goes out.
    /// </summary>
    public void Revive()
    {
        if (BasicInfo is { } record && AttributeInfo is { } attributes)
        {
            (record.CurHP, record.IsDead) = (attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP), false);
        }
    }

    /// <summary>
    /// Buffs and the attributes they may have changed are reset together, whichever of the two
    /// objects exists.
    /// </summary>
    public void ResetBuffInfo()
    {
        AttributeInfo?.ResetAllAttribute();
        BasicInfo?.ClearAllBuff();
    }

    /// <summary>The cart of a player whose escort was robbed is named as a wreck.</summary>
    internal static void RenameRobbedCart(PlayerBasicInfo record)
    {
        // Tests a single bit, so other flags may be set beside it. The cart's id must be neither
        // null nor 0. Callers have to store the new PkFlag first, as it is read from the record.
        if ((record.PkFlag & (int)PKFlag.ESCORT_PROTECT) != 0 && ProxyUtil.EscortProxy?.EscortObjID is int cart and not 0)
        {
            string name = string.Format(MetaDataManager.Instance.LanguageFormat("破旧的{0}的镖车"), record.Name);
            Facade.SendNotification("UpdateEscortName", new object[] { cart, name });
        }
    }

    /// <summary>
    /// False means there is no character yet. Nothing is lost by that, since CreateMasterInstance
    /// calls the player's UpdateSpeed itself.
    /// </summary>
    private bool UpdateSpeed()
    {
        Player?.UpdateSpeed();
        return Player is not null;
    }

    private void OnAttributeChanged(S2C_AttributeChanged? message)
    {
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AttributeChanged</color>.", "OnAttributeChanged");
        // In the tutorial AttributeInfo is the role table's set, which the server's values must
        // not overwrite.
        if (MapUtil.IsGuideCopy())
        {
            LogManager.LogDebug("MapUtil.IsGuideCopy() is true.");
        }
        else if (message?.attrInfo is not { } pairs)
        {
            LogManager.LogError("msgAttributeInfoList is null.");
        }
        else if (BasicInfo is not { } record || AttributeInfo is not { } attributes)
        {
            // A new object for each early message: a second one replaces the first instead of
            // adding to it. BuildRecord lays these values over the table's set.
            _cachedAttributes = new EntityAttributeInfo(0);
            pairs.ForEach(pair => _cachedAttributes.InitAttribute((AttributeType)pair.attrType, pair.attrValue));
        }
        else if (ProxyUtil.MapProxy is { } map)
        {
            foreach (var pair in pairs)
            {
                var type = (AttributeType)pair.attrType;
                attributes.InitAttribute(type, pair.attrValue);
                if (type == AttributeType.CUR_HP && map.CopyKind != CopyType.BATTLE_GUIDE)
                {
                    // The record's health does not go below 0: a final value of -20 is stored as
                    // 0.
                    record.CurHP = MathF.Max(attributes.GetAttributeFinalValueByType(type), 0);
                    // Can end death but not bring it about. A dead player with 50 health is alive
                    // again, a dead one with 0 stays dead, and a living one with 0 stays living
                    // until MasterDeath sets the flag.
                    record.IsDead &= record.CurHP == 0;
                }
                else if (type == AttributeType.MOVE_SPEED)
                {
                    UpdateSpeed();
                }
            }

            // Made after the loop, so the scripts get one text with the whole set, however many
            // attributes the message changed.
            string text = attributes.ToString();
            Trace("Master attribute change:" + text, "MasterProxy.OnAttributeChanged");
            Facade.SendNotificationToLua(NotiConst.MASTER, text, "UpdateMasterAttribute");
        }
    }

    private void OnCharacterLevelChanged(S2C_LevelChanged? message)
    {
        if (message is null || BasicInfo is not { } record)
        {
            LogManager.LogError(message is null ? "msg is null." : "BasicInfo is null.");
            return;
        }

        // Just the number is taken over; attributes are not worked out again from the level here.
        record.Level = message.level;
    }

    private void UpdateMasterPkInfo(S2C_PkStateUpdate message)
    {
        if (BasicInfo is not { } record)
        {
            LogManager.LogError("UpdateMasterPkInfo failed. BasicInfo is null.");
            return;
        }

        // Compared first, so that an unchanged value sends no notification.
        if (message.pkValue != record.PkValue)
        {
            record.PkValue = message.pkValue;
            Facade.SendNotification(NotiConst.PLAYER, new object[] { record.ObjID, message.pkValue }, "player_update_pkValue");
        }

        record.PkState = message.pkState;
        if (message.pkInfo is { } pkInfo)
        {
            record.PkFlag = pkInfo.pkFlag;
            // The comparison needs the old flag, so it has to stand before the assignment below,
            // which overwrites it.
            if (pkInfo.factionFlag != record.PkFactionFlag)
            {
                Facade.SendNotification(NotiConst.PLAYER, new object?[] { record.ObjID, pkInfo.factionFlag }, "player_update_factionFlag");
            }

            (record.PkFactionFlag, record.PkFactionGuid, record.PkFactionFlagTime) = (pkInfo.factionFlag, (long)pkInfo.factionGuid, (long)pkInfo.factionFlagTime);
            // Comes after PkFlag is stored, because the bit is read from the record.
            RenameRobbedCart(record);
        }

        // Goes out for each message, even one without pkInfo, since the state alone may have
        // changed.
        Facade.SendNotification(NotiConst.PLAYER, null, "UpdateAllPlayerRedName");
    }
}
