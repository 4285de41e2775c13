/*
 * Applies what the scripts report about the local player. A handler unpacks the body with
 * ScriptFields where it has several fields or an id, writes the value into the record or
 * equipment, and then notifies those who show it. What comes before the record exists is partly
 * kept in the proxy's caches, from which BuildRecord fills a new record. Wing changes go through
 * WearWing, and messages for wings and dragons, on the character or on a panel's model, leave
 * through Adorn.
 */
namespace Client.Entities;

// The scripts own items, marriage and faction, and keep the compiled record in step.
public sealed partial class MasterCommand
{
    /// <summary>
    /// The body holds state, flag and faction flag, in that order. Nothing is written unless three
    /// fields are there and the first two can be read as numbers, so the record does not take half
    /// a message.
    /// </summary>
    private static void UpdateMasterPkState(object? body)
    {
        if (Master?.BasicInfo is not { } record)
        {
            LogManager.LogAlertDebug("UpdateMasterPKState failed. masterBasicInfo is null.", level: LogManager.AlertLevel.HIGH);
        }
        else if (ScriptFields.Of(body, 3, "args.Length != 3") is { } fields && fields.TryRead(0, out int state) && fields.TryRead(1, out int flag))
        {
            (record.PkState, record.PkFlag, record.PkFactionFlag) = (state, flag, fields[2]);
            // Reads PkFlag from the record, so it has to follow the assignment above.
            MasterProxy.RenameRobbedCart(record);
            ProxyUtil.PlayerProxy?.UpdateAllPlayersRedNameState();
        }
    }

    private static void UpdateMasterMarriageInfo(object? body)
    {
        if (ScriptFields.Of(body) is not { } fields)
        {
            return;
        }

        if (fields.Count != 2)
        {
            LogManager.LogAlertDebug("'arguments.Length' is not 2.", "MasterCommand.UpdateMasterMarriageInfo");
        }
        else if (fields.TryRead(0, out long guid))
        {
            // The cache too, always: every new record takes it over, and must not bring back an old spouse.
            Master?.SetCacheSpouseInfoD(guid, fields[1]);
            // BuildRecord passes over a cached guid of 0, so this write is what brings a 0 into a
            // record that already exists. With no record, both lines do nothing and the cache
            // alone keeps the values.
            Master?.BasicInfo?.SpouseGUID = guid;
            Master?.BasicInfo?.SpouseName = fields[1];
        }
    }

    /// <summary>
    /// Changes the data and shows nothing: the item table tells which slot the item belongs to, and
    /// an id missing from that table changes nothing.
    /// </summary>
    private static void SyncMasterEquipInfo(object? body)
    {
        if (ScriptFields.IdIn(body) is not { } itemMetaID || Master is not { } master)
        {
            return;
        }

        // Before the equipment exists the item waits in the cache, where BuildRecord picks it up.
        if (master.EquipInfo is not { } equipment)
        {
            master.SetCacheEquipInfo(itemMetaID);
        }
        else if (MetaDataManager.Instance.GetItemMetaData(itemMetaID) is { } row && !equipment.Wear(row.equipType, itemMetaID))
        {
            LogManager.LogAlertDebug("'equipMetaID' is not change.", "SyncMasterEquipInfo");
        }
    }

    private void UpdateMasterName(string name)
    {
        if (Master?.BasicInfo is { } record)
        {
            record.Name = name;
            SendNotification(NotiConst.PLAYER, new object[] { record.ObjID, record }, "player_update_name");
        }
    }

    /// <summary>
    /// Sends the notification even for an unchanged value, unlike UpdateMasterPkInfo in the proxy,
    /// which compares first.
    /// </summary>
    private void UpdateMasterPkValue(int pkValue)
    {
        if (Master?.BasicInfo is not { } record)
        {
            LogManager.LogAlertDebug("UpdateMasterPKValue failed. masterBasicInfo is null.", level: LogManager.AlertLevel.HIGH);
            return;
        }

        record.PkValue = pkValue;
        SendNotification(NotiConst.PLAYER, new object[] { record.ObjID, pkValue }, "player_update_pkValue");
    }

    private void SyncMasterFactionClear()
    {
        if (Master?.BasicInfo is { } record)
        {
            (record.FactionGuid, record.FactionName, record.FactionPermission) = (0, "", 0);
            /// <summary>
            /// Sent after the record is emptied, since the body is filled from the record and has
            /// to carry the cleared values. The red names follow last, when the faction proxy has
            /// been cleared as well.
            /// </summary>
            SendNotification("UpdatePlayerFactionName", new object[] { record.ObjID, record.FactionName, record.FactionPermission });
            ProxyUtil.FactionProxy?.ClearFactionData();
            RedNames.RefreshAll();
        }
    }

    /// <summary>
    /// Unlike UpdateMasterWing this accepts a missing record and a missing body: the id then waits
    /// in the cache or the record until BuildRecord or BringIntoPlay uses it.
    /// </summary>
    private void InitMasterWing(object? body)
    {
        if (ScriptFields.IdIn(body) is not { } wing || Master is not { } master)
        {
            return;
        }

        if (master.BasicInfo is null)
        {
            LogManager.LogAlertDebug($"The master has not been inited completely. Cache the wing id: {wing}");
        }

        WearWing(master, wing);
    }

    /// <summary>
    /// Needs a record to compare with. If it holds wing 5, a message with 5 is just logged, while
    /// one with 8 goes on to WearWing.
    /// </summary>
    private void UpdateMasterWing(object? body)
    {
        if (ScriptFields.IdIn(body) is not { } wing || Master is not { } master)
        {
            return;
        }

        if (master.BasicInfo is not { } record)
        {
            LogManager.LogError("masterBasicInfo is null.");
        }
        else if (record.WingMetaID == wing)
        {
            LogManager.LogAlertDebug(wing == 0 ? "orgWingMetaID == newWingMetaID == 0" : "UpdateMasterWing failed. newWingMetaID == orgWingMetaID. " + wing);
        }
        else if (!WearWing(master, wing))
        {
            // The new wing is in the record even so, and BringIntoPlay puts it on the next body.
            LogManager.LogAlertDebug("UpdateMasterWing. masterGO is null.");
        }
    }

    /// <returns>Whether there is a character to show it.</returns>
    private bool WearWing(MasterProxy master, int wing)
    {
        // Cache and record are written before a body is looked for, so a false result means not
        // shown, not lost.
        master.SetCacheWingID(wing);
        master.BasicInfo?.WingMetaID = wing;
        return AdornMaster(master, wing, "SetWing");
    }

    private void UpdateMasterDragon(object? body)
    {
        if (ScriptFields.IdIn(body) is not { } dragon || Master is not { } master)
        {
            return;
        }

        // The dragon has no cache here as the wing has: without equipment the id is logged as an
        // error and dropped.
        if (master.EquipInfo is not { } equipment)
        {
            LogManager.LogError("equipInfo is null.");
        }
        else if (!equipment.Wear((int)EquipType.DRAGON, dragon))
        {
            LogManager.LogAlertDebug("'equipMetaID' is not change.", "UpdateMasterDragon");
        }
        else if (!AdornMaster(master, dragon, "SetDragon"))
        {
            LogManager.LogAlertDebug("UpdateMasterDragon. masterGO is null.");
        }
    }

    /// <summary>
    /// Dresses the model in a panel, not the character in the map; record and equipment stay as
    /// they are. The fields are the item id and the name of the panel's module, and the caller
    /// decides how serious a missing model is.
    /// </summary>
    private void DressUIModel(object? body, string adornment, Action<string> logMissing)
    {
        if (ScriptFields.Of(body, 2, "args.Length != 2") is not { } fields || !fields.TryRead(0, out int itemMetaID))
        {
            return;
        }

        if (UIViewUtil.GetUIModelByName(fields[1]).Alive() is { } model)
        {
            // The model is no entity of the map, so 0 stands in the place of the ObjID.
            Adorn(model, objID: 0, itemMetaID, adornment);
        }
        else
        {
            logMissing("'uiPlayerGO' is null. moduleName:" + fields[1]);
        }
    }

    /// <summary>
    /// False means that nothing was sent, because the body or the record is missing; the callers
    /// decide whether that is worth a log line.
    /// </summary>
    private bool AdornMaster(MasterProxy master, int itemMetaID, string adornment)
    {
        if (master is not { MasterGO: { } go, BasicInfo: { } record })
        {
            return false;
        }

        Adorn(go, record.ObjID, itemMetaID, adornment);
        return true;
    }

    /// <summary>
    /// The order of the three values is fixed by position, and differs from SetWeapon and
    /// SetClothes, whose bodies carry the job as well.
    /// </summary>
    private void Adorn(Node go, int objID, int itemMetaID, string adornment) => SendNotification(NotiConst.AVATAR, new object[] { go, objID, itemMetaID }, adornment);
}
