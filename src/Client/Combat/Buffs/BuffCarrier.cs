namespace LuaLayer.Buff;

internal enum BuffChange
{
    Add,
    Renew,
    Delete,
}

/// <summary>The character that a change of buffs is for. What goes wrong is an error for the local player, and for others only an alert.</summary>
/// <param name="Kind">MASTER, PLAYER (a mirror too) or MONSTER.</param>
internal sealed record BuffCarrier(EntityType Kind, int ObjID, EntityBasicInfo? Record)
{
    private static readonly LogTexts ForMaster = new(
        "AddBuffForMaster failed. masterBasicInfo is null.",
        "masterBasicInfo is null.",
        "masterBasicInfo is null.",
        "AddBuffForMaster failed. The buffInfo is already existed. objID: {0}; buffID: {1}.",
        "AddBuffForMaster. buffID:{1}.",
        "SyncBuffForMaster exception. buffInfo is null. i:");

    private static readonly LogTexts ForPlayer = new(
        "AddBuffForPlayer failed. playerBasicInfo is null. playerObjID:{0}",
        "BuffChangedForPlayer failed. playerBasicInfo is null. playerObjID:{0}",
        "DeleteBuffForPlayer failed. playerBasicInfo is null. playerObjID:{0}",
        "AddBuffForPlayer failed. The buffInfo is already existed. objID: {0}; buffID: {1}.",
        "AddBuffForPlayer. playerObjID:{0}, buffID:{1}.",
        "SyncBuffForPlayer exception. buffInfo is null. i:");

    private static readonly LogTexts ForMonster = new(
        "AddBuffForMonster failed. monsterBasicInfo is null. monsterObjID:{0}",
        "BuffChangedForMonster failed. monsterBasicInfo is null. monsterObjID:{0}",
        "DeleteBuffForMonster failed. monsterBasicInfo is null. monsterObjID:{0}",
        "AddBuffForMonster failed. The buffInfo is already existed. objID: {0}; buffID: {1}.",
        "AddBuffForMonster. monsterObjID:{0}, buffID:{1}.",
        "SyncBuffForMonster exception. buffInfo is null. i:");

    private LogTexts Texts => Kind == EntityType.MASTER ? ForMaster : Kind == EntityType.PLAYER ? ForPlayer : ForMonster;

    /// <param name="tag">For the alert about a kind that carries no buffs; null for no alert.</param>
    public static BuffCarrier? Of(int objID, string? tag)
    {
        var kind = EntityUtil.OwnerOf(objID);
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

    public EntityBasicInfo? RecordFor(BuffChange change)
    {
        if (Record is null)
        {
            string text = change == BuffChange.Add ? Texts.NoneToAddTo : change == BuffChange.Renew ? Texts.NoneToRenewIn : Texts.NoneToDeleteFrom;
            Complain(string.Format(text, ObjID), LogManager.AlertLevel.HIGH);
        }

        return Record;
    }

    public void LogHeldAlready(int buffID) => Complain(string.Format(Texts.HeldAlready, ObjID, buffID), LogManager.AlertLevel.NORMAL);

    public void LogAdded(int buffID) => LogManager.LogDebug($"{string.Format(Texts.Added, ObjID, buffID)}");

    public void LogGapInList(int index) => LogManager.LogError(Texts.GapInList + index);

    private void Complain(string text, LogManager.AlertLevel level)
    {
        if (Kind == EntityType.MASTER)
        {
            LogManager.LogError(text);
        }
        else
        {
            LogManager.LogAlertDebug(text, level: level);
        }
    }

    // The holes are the object id and the buff id.
    private sealed record LogTexts(string NoneToAddTo, string NoneToRenewIn, string NoneToDeleteFrom, string HeldAlready, string Added, string GapInList);
}
