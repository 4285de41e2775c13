/*
 * Carries out notifications that concern characters in general: the type picks the action and the
 * body holds its argument. Revival has two halves: "MasterRevive" sends the local player's request
 * to the server, and "PlayerReviveSuccess" raises the character and its record. Clearing does no
 * work of its own but sends one notification for each row of Clearings, in order. A body of the
 * wrong shape is logged and dropped.
 */
using System.Globalization;

namespace Client.Entities;

/// <summary>What concerns characters of every kind: revival, the hit flash, a tap, and the end of them all.</summary>
public sealed class EntityCommand : SimpleCommand
{
    // In the order of their clearing. The local player's things outlast a reconnect.
    private static readonly (string Name, string Type, bool OutlastsReconnect)[] Clearings =
    [
        (NotiConst.NPC, "ClearNPC", false),
        (NotiConst.MONSTER, "ClearMonster", false),
        (NotiConst.GATHER, "ClearGather", false),
        (NotiConst.PLAYER, "ClearPlayer", false),
        (NotiConst.WU_HUN, "ClearWuHun", true),
        (NotiConst.AVATAR, "ClearAvatar", true),
        (NotiConst.MASTER, "DespawnMaster", true),
        (NotiConst.MOUNT, "ClearMount", false),
    ];

    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "MasterRevive":
                MasterRevive(notification.Body as string);
                break;
            // The guarded case must stand before the plain one of the same name, which catches the
            // bodies that do not fit. An array must hold exactly two numbers; one with three is
            // also logged as wrong.
            case "PlayerReviveSuccess" when notification.Body is long[] and [var guid, var reviveType]:
                PlayerReviveSuccess(guid, (int)reviveType);
                break;
            case "PlayerReviveSuccess":
                LogManager.LogError("param is not long[].");
                break;
            case "EntityDamaged" when notification.Body is int objID:
                EntityDamaged(objID);
                break;
            case "EntityDamaged":
                LogManager.LogError("'param' is not 'int'.");
                break;
            case "ClearEntity":
                Clear(exceptMaster: false);
                break;
            case "ClearEntityExceptMaster":
                Clear(exceptMaster: true);
                break;
            case "TapEntity":
                TapEntity(notification.Body as Entity);
                break;
            default:
                LogManager.LogAlertDebug("Invalid commandType: " + notification.Type, "EntityCommand.Execute");
                break;
        }
    }

    /// <summary>
    /// The body is "reviveType" or "reviveType|consumeType". "1|2" gives 1 and 2, and "1" gives 1
    /// and 0. "1|2|3" also gives 1 and 0, because the pattern takes the second field from exactly
    /// two. A null body becomes one empty field, which fails to parse and is logged.
    /// </summary>
    private static void MasterRevive(string? text)
    {
        string[] parts = text?.Split('|') ?? [""];
        if (int.TryParse(parts[0], CultureInfo.InvariantCulture, out int reviveType)
            && int.TryParse(parts is [_, var second] ? second : "0", CultureInfo.InvariantCulture, out int consumeType))
        {
            ProxyUtil.MasterProxy?.SendReviveMsg(reviveType, consumeType);
        }
        else
        {
            LogManager.LogError("MasterRevive failed. invalid param:" + text);
        }
    }

    private static void EntityDamaged(int objID)
    {
        // Kept in a variable because it is needed twice: to accept the id and to choose the colour
        // of the flash.
        bool isMonster = EntityUtil.IsMonster(objID);
        if (!isMonster && !EntityUtil.IsPlayerOrMirror(objID))
        {
            LogManager.LogError("Invalid entity type. objID " + objID);
        }
        else if (HitFlash.Of(objID) is { } flash)
        {
            flash.Show(isMonster ? EntityConst.MONSTER_DAMAGED_COLOR : EntityConst.PLAYER_DAMAGED_COLOR);
        }
        else
        {
            LogManager.LogAlertDebug($"'rendererList' is null. objID {objID}", "EntityCommand.EntityDamaged");
        }
    }

    private static void TapEntity(Entity? entity)
    {
        if (!entity.IsAlive())
        {
            LogManager.LogError("entity is null.");
            return;
        }

        // The order of the cases matters. A missing record is reported first; then a missing
        // proxy, or a tap on the player's own character, is passed over in silence. MasterCtrl is
        // read only after these, as its getter logs when it finds nothing.
        switch (ProxyUtil.MasterProxy)
        {
            case { BasicInfo: null }:
                LogManager.LogError("masterBasicInfo is null.");
                break;
            case null:
            case { BasicInfo: { } record } when record.ObjID == entity.ObjID:
                break;
            case { MasterCtrl: { } control }:
                control.SkillTrackedTarget = entity;
                break;
            default:
                LogManager.LogError("masterCtrl is null.");
                break;
        }
    }

    private void PlayerReviveSuccess(long guid, int reviveType)
    {
        // The local player is told apart first, because its character and record belong to
        // MasterProxy and not to PlayerProxy.
        if (EntityUtil.IsMaster(guid))
        {
            MasterReviveSuccess(ProxyUtil.MasterProxy!, reviveType);
        }
        else if (ProxyUtil.PlayerProxy?.GetPlayer(guid).Alive() is { } player)
        {
            player.Revive();
            // A tracked id of 0 means no target. If the risen player is the one being tracked,
            // what is shown of the target has to be refreshed.
            if (ProxyUtil.SkillProxy?.SkillTrackTargetObjID is int tracked and not 0 && tracked == player.ObjID)
            {
                SendNotification(NotiConst.SKILL, tracked, "UpdateTrackPlayerInfo");
            }
        }
        else
        {
            // It rose before its body has come.
            ProxyUtil.PlayerProxy?.GetPlayerInfo(guid)?.Revive();
        }
    }

    private void MasterReviveSuccess(MasterProxy master, int reviveType)
    {
        // While a map loads there is none; the next is made from the record.
        master.Player?.Revive();
        // The record is revived even when there is no character, and the scripts hear of it last,
        // when both are up to date.
        master.Revive();
        Facade.SendNotificationToLua(NotiConst.ENTITY, reviveType, "MasterReviveSuccess");
    }

    /// <summary>
    /// With exceptMaster the rows marked as outlasting a reconnect are left out, so five of the
    /// eight notifications go out: NPC, monster, gather, player and mount. The filter keeps the
    /// order of the table.
    /// </summary>
    private void Clear(bool exceptMaster)
    {
        foreach (var (name, type, _) in Clearings.Where(clearing => !(exceptMaster && clearing.OutlastsReconnect)))
        {
            SendNotification(name, null, type);
        }
    }
}
