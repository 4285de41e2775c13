/*
 * Execute chooses a handler by the notification's type and the shape of its body. The handlers
 * work on a BuffCarrier: they change its record first and then let Tell pass the news on, so
 * whoever is told finds the record up to date. Single additions and deletions also start or end
 * the visible effect through BuffEffects. A whole list runs through the same AddBuff, entry by
 * entry, but without effects.
 */
namespace LuaLayer.Buff;

/// <summary>Applies a change of buffs to the carrier's record, and tells the scripts (of players) or the overhead bars (of monsters).</summary>
public sealed class BuffCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type, notification.Body)
        {
            case ("AddBuff", BuffInfo buff):
                AddBuff(buff, BuffCarrier.Of(buff.TargetObjID, "BuffCommand.AddBuff"));
                // Runs even if AddBuff found no record or the buff was held already;
                // SpawnBuffEffect makes its own checks of the target.
                BuffEffects.SpawnBuffEffect(buff.BuffID, buff.TargetObjID);
                break;
            case ("BuffChanged", BuffInfo buff):
                BuffChanged(buff);
                break;
            case ("AddBuff" or "BuffChanged", _):
                LogManager.LogError("param is not BuffInfo.");
                break;
            // Takes two or more numbers, the buff first: [7, 42] ends buff 7 on character 42. A
            // shorter array falls to the error below.
            case ("DeleteBuff", int[] and [var buffID, var objID, ..]):
                DeleteBuff(buffID, BuffCarrier.Of(objID, "BuffCommand.DeleteBuff"), notification.Body);
                BuffEffects.DespawnBuffEffect(buffID, objID);
                break;
            case ("DeleteBuff", _):
                LogManager.LogError("param is not int[].");
                break;
            case ("SyncBuff", List<BuffInfo?> buffs):
                SyncBuff(buffs);
                break;
            case ("SyncBuff", _):
                LogManager.LogError("SyncBuff failed. param is not List<BuffInfo>");
                break;
            case ("SpawnBuffEffect", int[] and [var buffID, var objID]):
                BuffEffects.SpawnBuffEffect(buffID, objID);
                break;
            case ("SpawnBuffEffect", var body):
                // An int[] that gets here has a length other than two. The second text covers null
                // and bodies of another type alike.
                LogManager.LogError(body is int[]? "args.Length is not 2." : "args is null.");
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "BuffCommand.Execute");
                break;
        }
    }

    private static void BuffChanged(BuffInfo buff)
    {
        // BuffCarrier keeps a mirror as a PLAYER, so it has to be turned away before Of is asked.
        if (EntityUtil.IsMirrorPlayer(buff.TargetObjID))
        {
            LogManager.LogAlertDebug($"Invalid entityType: {EntityType.MIRROR_PLAYER}", "BuffCommand.BuffChanged");
        }
        else
        {
            // Only the record changes here; Tell is not called.
            BuffCarrier.Of(buff.TargetObjID, "BuffCommand.BuffChanged")?.RecordFor("BuffChanged")?.BuffChanged(buff);
        }
    }

    private void AddBuff(BuffInfo buff, BuffCarrier? carrier)
    {
        // No log is needed here, since Of and RecordFor report what they find wrong, as far as it
        // is to be reported.
        if (carrier?.RecordFor("AddBuff") is not { } record)
        {
            return;
        }

        // A buff ID is held once. A second one is dropped, so whoever wants to renew a buff has to
        // delete it first.
        if (record.ContainsBuff(buff.BuffID))
        {
            carrier.LogHeldAlready(buff.BuffID);
            return;
        }

        record.AddBuff(buff);
        // For character 42, buff 7 and end time 9000 the scripts get "42|7|9000", while the bars
        // get the BuffInfo itself.
        Tell(carrier, buff.BuffID, "AddBuff", buff, $"{carrier.ObjID}|{buff.BuffID}|{buff.EndTime}");
        carrier.LogAdded(buff.BuffID);
    }

    private void DeleteBuff(int buffID, BuffCarrier? carrier, object body)
    {
        if (carrier?.RecordFor("DeleteBuff") is { } record)
        {
            record.RemoveBuff(buffID);
            Tell(carrier, buffID, "DeleteBuff", body, $"{carrier.ObjID}|{buffID}");
        }
    }

    // A whole list is what the character has carried for a while, so nothing is shown as beginning.
    private void SyncBuff(List<BuffInfo?> buffs)
    {
        if (buffs is [null, ..])
        {
            // The first entry names the carrier for the whole list, so a null there drops
            // everything, while a later null costs only itself. An empty list does nothing.
            LogManager.LogError("SyncBuff failed. buffInfo is null. i:0");
        }
        else if (buffs is [{ } first, ..] && BuffCarrier.Of(first.TargetObjID, tag: null) is { } carrier)
        {
            foreach (var (i, buff) in buffs.Index())
            {
                if (buff is null)
                {
                    carrier.LogGapInList(i);
                }
                else
                {
                    AddBuff(buff, carrier);
                }
            }
        }
    }

    private void Tell(BuffCarrier carrier, int buffID, string change, object forBars, string forScripts)
    {
        // The column isShow counts for the local player alone: other players' buffs are told
        // regardless, and monsters' go to the bars.
        if (carrier.Kind == EntityType.MONSTER)
        {
            SendNotification(change, forBars);
        }
        else if (carrier.Kind == EntityType.PLAYER || MetaDataManager.Instance.GetBuffMetaData(buffID)?.isShow == 1)
        {
            Facade.SendNotificationToLua(NotiConst.BUFF, forScripts, change);
        }
    }
}
