namespace LuaLayer.Buff;

/// <summary>Applies a change of buffs to the carrier's record, and tells the scripts (of players) or the overhead bars (of monsters).</summary>
public sealed class BuffCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type, notification.Body)
        {
            case ("AddBuff", BuffInfo buff):
                AddBuff(buff, Carrier.Of(buff.TargetObjID, "BuffCommand.AddBuff"));
                BuffEffects.SpawnBuffEffect(buff.BuffID, buff.TargetObjID);
                break;
            case ("BuffChanged", BuffInfo buff):
                BuffChanged(buff);
                break;
            case ("AddBuff" or "BuffChanged", _):
                LogManager.LogError("param is not BuffInfo.");
                break;
            case ("DeleteBuff", int[] and [var buffID, var objID, ..]):
                DeleteBuff(buffID, Carrier.Of(objID, "BuffCommand.DeleteBuff"), notification.Body);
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
                LogManager.LogError(body is int[]? "args.Length is not 2." : "args is null.");
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "BuffCommand.Execute");
                break;
        }
    }

    private static void BuffChanged(BuffInfo buff)
    {
        if (EntityUtil.IsMirrorPlayer(buff.TargetObjID))
        {
            LogManager.LogAlertDebug($"Invalid entityType: {EntityType.MIRROR_PLAYER}", "BuffCommand.BuffChanged");
        }
        else
        {
            Carrier.Of(buff.TargetObjID, "BuffCommand.BuffChanged")?.RecordFor("BuffChanged")?.BuffChanged(buff);
        }
    }

    private void AddBuff(BuffInfo buff, Carrier? carrier)
    {
        if (carrier?.RecordFor("AddBuff") is not { } record)
        {
            return;
        }

        if (record.ContainsBuff(buff.BuffID))
        {
            carrier.Complain($"AddBuffFor{carrier.Path} failed. The buffInfo is already existed. objID: {carrier.ObjID}; buffID: {buff.BuffID}.");
            return;
        }

        record.AddBuff(buff);
        Tell(carrier, buff.BuffID, "AddBuff", buff, $"{carrier.ObjID}|{buff.BuffID}|{buff.EndTime}");
        LogManager.LogDebug($"AddBuffFor{carrier.Path}. {(carrier.Path == BuffPath.Master ? "" : $"{carrier.Noun}ObjID:{carrier.ObjID}, ")}buffID:{buff.BuffID}.");
    }

    private void DeleteBuff(int buffID, Carrier? carrier, object body)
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
            LogManager.LogError("SyncBuff failed. buffInfo is null. i:0");
        }
        else if (buffs is [{ } first, ..] && Carrier.Of(first.TargetObjID, tag: null) is { } carrier)
        {
            foreach (var (i, buff) in buffs.Index())
            {
                if (buff is null)
                {
                    LogManager.LogError($"SyncBuffFor{carrier.Path} exception. buffInfo is null. i:{i}");
                }
                else
                {
                    AddBuff(buff, carrier);
                }
            }
        }
    }

    private void Tell(Carrier carrier, int buffID, string change, object forBars, string forScripts)
    {
        if (carrier.Path == BuffPath.Monster)
        {
            SendNotification(change, forBars);
        }
        else if (carrier.Path == BuffPath.Player || MetaDataManager.Instance.GetBuffMetaData(buffID)?.isShow == 1)
        {
            Facade.SendNotificationToLua(NotiConst.BUFF, forScripts, change);
        }
    }

    private enum BuffPath
    {
        Master,
        Player,
        Monster,
    }

    /// <summary>The character that a change is for. What goes wrong is an error for the local player, and for others only an alert.</summary>
    private sealed record Carrier(BuffPath Path, int ObjID, EntityBasicInfo? Record)
    {
        public string Noun => Path.ToString().ToLowerInvariant();

        /// <param name="tag">For the alert about a kind that carries no buffs; null for no alert.</param>
        public static Carrier? Of(int objID, string? tag)
        {
            switch (EntityUtil.OwnerOf(objID))
            {
                case EntityType.MASTER:
                    return new(BuffPath.Master, objID, ProxyUtil.MasterProxy?.BasicInfo);
                case EntityType.PLAYER:
                    return ProxyUtil.PlayerProxy is { } players ? new(BuffPath.Player, objID, players.GetPlayerBasicInfo(objID)) : null;
                case EntityType.MONSTER:
                    return ProxyUtil.MonsterProxy is { } monsters ? new(BuffPath.Monster, objID, monsters.GetMonsterBasicInfo(objID, false)) : null;
                case var kind when tag is not null:
                    LogManager.LogAlertDebug($"Invalid entityType: {kind}", tag);
                    return null;
                default:
                    return null;
            }
        }

        public EntityBasicInfo? RecordFor(string change)
        {
            if (Record is null)
            {
                Complain($"{change}For{Path} failed. {Noun}BasicInfo is null. {Noun}ObjID:{ObjID}", LogManager.AlertLevel.HIGH);
            }

            return Record;
        }

        public void Complain(string text, LogManager.AlertLevel level = LogManager.AlertLevel.NORMAL)
        {
            if (Path == BuffPath.Master)
            {
                LogManager.LogError(text);
            }
            else
            {
                LogManager.LogAlertDebug(text, level: level);
            }
        }
    }
}
