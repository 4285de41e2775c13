/*
 * Takes other players out of the world and gives their bodies back to the pool. RemovePlayer ends
 * what still points at the player, strips what the next owner must not inherit, tells the other
 * systems, and only then unregisters and despawns. ClearPlayer does this for each registered
 * player and then clears the proxy.
 */
namespace Client.Players;

public sealed partial class PlayerCommand
{
    private void ClearPlayer()
    {
        if (ProxyUtil.PlayerProxy is { } players)
        {
            players.GetAllPlayers().ForEach(player => RemovePlayer(player.ObjID));
            players.ClearPlayer();
        }
    }

    private void RemovePlayer(int objID)
    {
        Facade.SendNotificationToLua(NotiConst.BUFF, objID, "ClearBuff");
        if (ProxyUtil.PlayerProxy is not { } players)
        {
            return;
        }

        // There is no finished body yet. Without the mark and the record, a creation still waiting
        // for its template stops at the check in SpawnPlayer.
        if (players.PlayerIsAdding(objID))
        {
            LogManager.LogAlertDebug($"RemovePlayer failed. The player is adding now. Remove player's adding state playerObjID:{objID}");
            players.RemovePlayerAdding(objID);
            players.RemovePlayerInfo(objID);
            return;
        }

        if (players.GetPlayer(objID) is not { } player)
        {
            LogManager.LogError("RemovePlayer failed. player is null. objID:" + objID);
            return;
        }

        EndFights(player);
        var basicInfo = player.PlayerBasicInfo;
        // Missing basic info is logged but does not stop the removal; only the dismount is
        // skipped.
        if (basicInfo is null)
        {
            LogManager.LogError("playerBasicInfo is null. player:" + player.Name);
        }

        Undress(player);
        if (basicInfo is { IsRiding: true })
        {
            SendNotification(NotiConst.MOUNT, objID, "PlayerDismount");
        }

        if (ProxyUtil.SkillProxy?.SkillTrackTargetObjID == objID)
        {
            SendNotification(NotiConst.SKILL, null, "UpdateTrackPlayerInfo");
        }

        Facade.SendNotificationToLua(NotiConst.MAP, objID, "RemoveMapEntity");
        // Stays behind the notifications above, which name the player by id: until here GetPlayer
        // still finds it.
        players.RemovePlayer(objID);
        // The pool has to be the one SpawnPlayer took the body from.
        ObjectPoolUtil.Despawn(player.Node, Pool);
        LogManager.LogDebug($"<color=#7FFF00>Remove player successfully</color>. objID:{objID}; playerName:{basicInfo?.Name}.", "RemovePlayer");
    }

    private static void EndFights(Player player)
    {
        if (player.SkillInfo is { IsDoingMorphSkill: true })
        {
            player.MorphSkill?.FinishMorph();
        }

        player.ClearBuff();
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is not { } master)
        {
            LogManager.LogError("masterCtrl is null.");
        }
        else if (master.SkillTrackedTarget == player)
        {
            // The body will be used again for someone else, and the local player would go on
            // tracking it.
            master.SkillTrackedTarget = null;
        }
    }

    /// <summary>The body keeps its clothes and weapon for its next owner.</summary>
    private void Undress(Player player)
    {
        int objID = player.ObjID;
        if (ProxyUtil.WuHunProxy is { } companions && companions.GetWuHun(objID, out var companion))
        {
            companion.Alive()?.IsVisible = true;
            SendNotification(NotiConst.WU_HUN, objID, "RemoveWuHun");
        }

        // Item 0 takes the wing off, and the dragon below likewise.
        AvatarRequests.SetWing(player.Node, objID, 0);
        AvatarRequests.SetDragon(player.Node, objID, 0);
    }
}
