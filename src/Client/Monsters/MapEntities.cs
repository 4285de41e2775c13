namespace Client.Monsters;

/// <summary>What monsters, gatherables, townsfolk and companions do alike when they enter and leave the scene.</summary>
internal static class MapEntities
{
    /// <summary>Tells the scripts, which draw the maps.</summary>
    public static void Announce(EntityType kind, int objID) => AppFacade.Instance.SendNotificationToLua(NotiConst.MAP, $"{(int)kind}|{objID}", "AddMapEntity");

    public static void Withdraw(int objID) => AppFacade.Instance.SendNotificationToLua(NotiConst.MAP, objID, "RemoveMapEntity");

    /// <summary>True when the local player is near enough to act, and stays there. From afar, auto-play sets out to walk there.</summary>
    public static bool ReachOrApproach(Node target, float reachSquared)
    {
        if (ProxyUtil.MasterProxy is not { MasterTF: { } place } master)
        {
            return false;
        }

        if (GeoUtil.GetDistanceSQR(place.Position, target.Transform.Position, ignoreVeticalOffset: true) <= reachSquared)
        {
            Halt(master);
            return true;
        }

        if (master.Player is { } player)
        {
            player.TrackTargetGO = target;
            AppFacade.Instance.SendNotification(NotiConst.AI, MasterAIType.TRACK_TARGET, "StartMasterAI");
        }

        return false;
    }

    // A walk elsewhere or a run to a foe would go on behind the talk.
    private static void Halt(MasterProxy master)
    {
        if (master.MasterCtrl.Alive() is { } control && (control.IsCurState(PlayerState.MOVE) || control.IsCurState(PlayerState.MOVE_TO_ATTACK)))
        {
            AppFacade.Instance.SendNotification(NotiConst.MASTER, null, "StopAI");
            control.StopMoving();
        }
    }
}
