/*
 * Takes the notifications about the local player's character and hands each on by its type and the
 * shape of its body. Execute is the entrance: movement goes straight to the proxy, the rest to
 * handlers of this class. The command keeps no state of its own; record, body and controls are
 * read from the proxy at the moment of use, and most handlers do nothing while it is missing.
 * Death, despawning and the safe area are dealt with here too.
 */
using Net.Message;

namespace Client.Entities;

/// <summary>The local player's character: its creation and death, its steering, and what the scripts know of its record.</summary>
public sealed partial class MasterCommand : SimpleCommand
{
    /// <summary>
    /// Shared by SpawnBody and DespawnMaster, which have to name the same pool.
    /// </summary>
    private const string PlayerPool = "Player";

    /// <summary>
    /// Looked up again at each use, and null as long as there is no proxy, so callers have to allow
    /// for that.
    /// </summary>
    private static MasterProxy? Master => ProxyUtil.MasterProxy;

    public override void Execute(INotification notification)
    {
        // The first matching case wins, so a case that asks for a certain body must stand before
        // the one that takes any body for the same type.
        switch (notification.Type, notification.Body)
        {
            // These come in every frame of a walk.
            case ("SyncMove", object[] and [Vector3 position, Vector3 forward]):
                // Senders have to keep to the exact shape: an object array with two vectors here,
                // a Vector3 array of length two for SyncStop. Other shapes end in the shared error
                // case further down.
                Master?.SyncMove(position, forward);
                break;
            case ("SyncStop", Vector3[] and [var position, var forward]):
                Master?.SyncStop(position, forward);
                break;
            case ("ControlledByJoypad", Vector3 knob):
                Master?.MasterCtrl?.ControlledByJoyPad(knob);
                break;
            // Reached when the body is not a Vector3, null included, because the case above has
            // taken the good ones.
            case ("ControlledByJoypad", _):
                LogManager.LogError("param is not Vector3");
                break;

            case ("CreateMasterInstance", _):
                CreateMasterInstance();
                break;
            case ("DespawnMaster", _):
                DespawnMaster();
                break;
            case ("MasterDeath", int killerID):
                MasterDeath(killerID);
                break;
            case ("UpdateEnterSageAreaState", bool entered):
                ReportSafeArea(entered);
                break;

            case ("CheckMasterAI", _):
                CheckMasterAI();
                break;
            case ("StopAI", _):
                StopAI();
                break;
            case ("GoToAssignedPos", Vector3 point):
                GoToAssignedPos(point);
                break;
            case ("GoToAssignedPos", _):
                LogManager.LogError("'param' is not 'Vector3'.");
                break;
            case ("StartTrackTarget" or "MasterStartTrackTarget", var body):
                StartTrackTarget(body);
                break;

            case ("UpdateMasterName", string name):
                UpdateMasterName(name);
                break;
            // Numbers may come as double or as int; both are let in and Util.Int makes an int of
            // them. A long or a float does not match and is reported as invalid.
            case ("UpdateMasterPkValue", double or int):
                UpdateMasterPkValue(Util.Int(notification.Body));
                break;
            case ("UpdateMasterMarriageInfo", var body):
                UpdateMasterMarriageInfo(body);
                break;
            case ("SyncMasterCountryType", double or int):
                // Without a record nothing is assigned. Nobody is notified either; the new value
                // is seen by whoever reads the record next.
                Master?.BasicInfo?.RaceType = Util.Int(notification.Body);
                break;
            case ("SyncMasterFactionClear", _):
                SyncMasterFactionClear();
                break;

            case ("SyncMasterEquipInfo", var body):
                SyncMasterEquipInfo(body);
                break;
            case ("InitMasterWing", var body):
                InitMasterWing(body);
                break;
            case ("UpdateMasterWing", var body):
                UpdateMasterWing(body);
                break;
            case ("UpdateMasterDragon", var body):
                UpdateMasterDragon(body);
                break;
            case ("UpdateMasterUIWing", var body):
                // A missing model is an error for the wing but just a debug line for the dragon.
                DressUIModel(body, "SetWing", static missing => LogManager.LogError(missing));
                break;
            case ("UpdateMasterUIDragon", var body):
                DressUIModel(body, "SetDragon", static missing => LogManager.LogDebug(missing));
                break;

            // Catches the types listed when their body did not fit above. A new case with a typed
            // body needs its name here too, or a bad body is reported further down as an unknown
            // type.
            case ("SyncMove" or "SyncStop" or "MasterDeath" or "UpdateEnterSageAreaState" or "UpdateMasterName" or "UpdateMasterPkValue" or "SyncMasterCountryType", _):
                LogManager.LogError($"{notification.Type} failed. invalid param:{notification.Body}");
                break;

            // Nothing here sends these yet.
            case ("MasterEnterScene", _):
                MasterEnterScene();
                break;
            case ("UpdateMasterPkState", var body):
                UpdateMasterPkState(body);
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "MasterCommand.Execute");
                break;
        }
    }

    /// <summary>
    /// Recording starts when the character enters, and then only if it was enabled beforehand.
    /// </summary>
    private static void MasterEnterScene()
    {
        if (NetMsgRecorder.Instance is { MsgRecordEnabled: true } recorder)
        {
            recorder.MsgRecordStart = true;
        }
    }

    private static void ReportSafeArea(bool entered)
    {
        if (Master is { } master && ProxyUtil.MapProxy is { } map)
        {
            // The map decides which pair of messages is used and the flag which of the two:
            // leaving the area in an ice-fire war sends SendIcefireWarSafeAreaLeaveMsg, entering
            // it elsewhere SendEnterSafeAreaMsg.
            Action send = (map.IsIceFireWarCopy, entered) switch
            {
                (true, true) => master.SendIcefireWarSafeAreaEnterMsg,
                (true, false) => master.SendIcefireWarSafeAreaLeaveMsg,
                (false, true) => master.SendEnterSafeAreaMsg,
                (false, false) => master.SendLeaveSafeAreaMsg,
            };
            send();
        }
    }

    private void DespawnMaster()
    {
        // MasterGO is not cleared here, so it can still point to a body that was given back; being
        // active, not being non-null, is what lets it go to the pool.
        if (Master?.MasterGO is { ActiveSelf: true } go)
        {
            ObjectPoolUtil.Despawn(go, PlayerPool);
        }
    }

    /// <summary>
    /// Needs both record and attributes, and does nothing without them. Health goes to 0 first,
    /// then the scripts hear of it, and after that the fight is ended: target, AI and tracked skill
    /// target are let go.
    /// </summary>
    private void MasterDeath(int killerID)
    {
        if (Master is not { BasicInfo: { } record, AttributeInfo: { } attributes } master)
        {
            return;
        }

        // Health is held twice, as an attribute and in the record, so both have to be set to 0
        // together.
        attributes.InitAttribute(AttributeType.CUR_HP, 0);
        (record.CurHP, record.IsDead) = (0, true);
        Facade.SendNotificationToLua("UpdateMasterHP", 0f);
        master.Player?.ClearAITarget();
        // The scripts read type, id and name by position.
        object?[] killer = [EntityUtil.GetEntityTypeByObjID(killerID), killerID, EntityUtil.GetEntityNameByObjID(killerID)];
        StopAI();
        master.Player?.CharacterIsDead(null);
        master.MasterCtrl?.SkillTrackedTarget = null;
        if (ProxyUtil.MapProxy?.CurCopyMetaData is not { } copy)
        {
            LogManager.LogError("curCopyMetaData is null.");
        }
        else if (copy.FuHuoDian is [_, ..])
        {
            // The panel appears when the copy's FuHuoDian has at least one entry; with an empty or
            // missing list the death passes without it.
            Facade.SendNotificationToLua(NotiConst.ENTITY, killer, "ShowDeathPanel");
        }
    }
}
