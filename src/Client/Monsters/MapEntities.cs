namespace Client.Monsters;

/// <summary>What monsters, gatherables, townsfolk and companions do alike when they enter and leave the scene.</summary>
internal static class MapEntities
{
    /// <summary>Tells the scripts, which draw the maps.</summary>
    public static void Announce(EntityType kind, int objID) => AppFacade.Instance.SendNotificationToLua(NotiConst.MAP, $"{(int)kind}|{objID}", "AddMapEntity");

    public static void Withdraw(int objID) => AppFacade.Instance.SendNotificationToLua(NotiConst.MAP, objID, "RemoveMapEntity");

    /// <summary>True when the local player stands near enough to act. From afar, auto-play sets out to walk there.</summary>
    public static bool ReachOrApproach(Node target, float reachSquared)
    {
        if (ProxyUtil.MasterProxy is not { MasterTF: { } place } master)
        {
            return false;
        }

        if (GeoUtil.GetDistanceSQR(place.Position, target.Transform.Position, ignoreVeticalOffset: true) <= reachSquared)
        {
            return true;
        }

        if (master.Player is { } player)
        {
            player.TrackTargetGO = target;
            AppFacade.Instance.SendNotification(NotiConst.AI, MasterAIType.TRACK_TARGET, "StartMasterAI");
        }

        return false;
    }
}
