namespace LuaLayer.Buff;

/// <summary>The character that a change of buffs is for. What goes wrong is an error for the local player, and for others only an alert.</summary>
/// <param name="Kind">MASTER, PLAYER (a mirror too) or MONSTER.</param>
internal sealed record BuffCarrier(EntityType Kind, int ObjID, EntityBasicInfo? Record)
{
    private string Who => Kind == EntityType.MASTER ? "Master" : Kind == EntityType.PLAYER ? "Player" : "Monster";

    /// <param name="tag">For the alert about a kind that carries no buffs; null for no alert.</param>
    public static BuffCarrier? Of(int objID, string? tag)
    {
        var kind = EntityUtil.KeptAs(objID);
        switch (kind)
        {
            case EntityType.MASTER:
                return new(kind, objID, ProxyUtil.MasterProxy?.BasicInfo);
            case EntityType.PLAYER:
                return ProxyUtil.PlayerProxy is { } players ? new(kind, objID, players.GetPlayerBasicInfo(objID)) : null;
            case EntityType.MONSTER:
                return ProxyUtil.MonsterProxy is { } monsters ? new(kind, objID, monsters.GetMonsterBasicInfo(objID, false)) : null;
            case var _ when tag is not null:
                LogManager.LogAlertDebug($"Invalid entityType: {kind}", tag);
                return null;
            default:
                return null;
        }
    }

    /// <param name="change">For the log: AddBuff, BuffChanged or DeleteBuff.</param>
    public EntityBasicInfo? RecordFor(string change)
    {
        if (Record is null && Kind == EntityType.MASTER)
        {
            LogManager.LogError(change == "AddBuff" ? "AddBuffForMaster failed. masterBasicInfo is null." : "masterBasicInfo is null.");
        }
        else if (Record is null)
        {
            string who = Who.ToLowerInvariant();
            LogManager.LogAlertDebug($"{change}For{Who} failed. {who}BasicInfo is null. {who}ObjID:{ObjID}", level: LogManager.AlertLevel.HIGH);
        }

        return Record;
    }

    public void LogHeldAlready(int buffID)
    {
        string text = $"AddBuffFor{Who} failed. The buffInfo is already existed. objID: {ObjID}; buffID: {buffID}.";
        if (Kind == EntityType.MASTER)
        {
            LogManager.LogError(text);
        }
        else
        {
            LogManager.LogAlertDebug(text);
        }
    }

    public void LogAdded(int buffID) => LogManager.LogDebug(
        Kind == EntityType.MASTER ? $"AddBuffForMaster. buffID:{buffID}." : $"AddBuffFor{Who}. {Who.ToLowerInvariant()}ObjID:{ObjID}, buffID:{buffID}.");

    public void LogGapInList(int index) => LogManager.LogError($"SyncBuffFor{Who} exception. buffInfo is null. i:{index}");
}
