/*
 * Leads a player into and out of a transformation. Start begins the morph and puts the companion
 * away; AskToFinish only tells the right control to get ready; Finish ends the morph, brings the
 * companion back and, for the master, schedules auto-play. The mode to resume lives in
 * AIProxy.NeedToResumeAI, which is cleared here once it has been dealt with.
 */
namespace Client.Combat;

/// <summary>What happens round a transformation: the companion leaves and comes back, and auto-play takes up again.</summary>
internal static class MorphFlow
{
    private const float ResumeSeconds = 1;

    public static void Start(Player? player)
    {
        // SkillOf has already logged the reason when it gives null, and past this point the player
        // is known to exist, hence the player! below.
        if (SkillOf(player, "player is null.") is not { } skill)
        {
            return;
        }

        skill.StartMorph();
        if (CompanionOf(player!) is { } companion)
        {
            companion.SetAIState(false);
            companion.Node.SetActive(false);
        }
    }

    public static void AskToFinish(int? playerObjID)
    {
        // A form that ends while its map is being left has nobody to give back: its player goes with the map.
        if (playerObjID is not { } objID || ManagerUtil.MySceneManager is { IsChangingState: true })
        {
            return;
        }

        var kind = EntityUtil.KindOf(objID);
        // The master is asked through its own proxy, so it is tested before the kind; of the rest,
        // only other players can be transformed here.
        if (EntityUtil.IsMaster(objID))
        {
            ProxyUtil.MasterProxy?.MasterCtrl.Alive()?.ReadyToFinishMorphSkill();
        }
        else if (kind != EntityType.PLAYER)
        {
            LogManager.LogError($"invalid entityType:{(int)kind}; objID:{objID}.");
        }
        else if (ProxyUtil.PlayerProxy is { } players)
        {
            if (players.GetPlayerCtrl(objID).Alive() is { } control)
            {
                control.ReadyToFinishMorphSkill();
            }
            else if (players.PlayerIsAdding(objID))
            {
                LogManager.LogAlertDebug($"ReadyToFinishMorphSkill failed. The player is adding now. playerObjID:{objID}");
            }
            else
            {
                LogManager.LogError("ReadyToFinishMorphSkill failed. playerCtrl is null. playerObjID:" + objID);
            }
        }
    }

    public static void Finish(Player? player)
    {
        if (SkillOf(player, "playerEntity is null.") is not { } skill)
        {
            return;
        }

        skill.FinishMorph();
        // CallCompanionBack stands first because it must run for every player, not just the
        // master. Its result also counts: without a companion no resume is scheduled.
        if (CallCompanionBack(player!) && EntityUtil.IsMaster(player!.ObjID) && ProxyUtil.AIProxy is { NeedToResumeAI: not MasterAIType.NONE })
        {
            TimerUtil.Once(ResumeSeconds, ResumeAutoPlay);
        }
    }

    /// <returns>False when the player has none.</returns>
    public static bool CallCompanionBack(Player player)
    {
        if (CompanionOf(player) is not { } companion)
        {
            return false;
        }

        companion.SetAIState(true);
        companion.Node.SetActive(true);
        // The companion is placed from the player's transform, which FinishMorph has already moved
        // to where the form ended.
        WuHunUtil.SetWuHunSpawnPosition(companion, player.Transform);
        return true;
    }

    private static void ResumeAutoPlay(object? param, float passTime)
    {
        // By now the hero may stand on another map, with nothing to resume.
        if (ProxyUtil.AIProxy is not { NeedToResumeAI: var mode and not MasterAIType.NONE } ai)
        {
            return;
        }

        // These modes are started again directly, with the mode as the message body. Any other
        // mode goes through StartAutoBattle, and only if this map offers an auto-battle mode.
        if (mode is MasterAIType.QUEST or MasterAIType.TEAM or MasterAIType.TRACK_TARGET or MasterAIType.ESCORT)
        {
            AppFacade.Instance.SendNotification(NotiConst.AI, mode, "StartMasterAI");
        }
        else if (ProxyUtil.MapProxy is { } map && AICommand.AutoBattleModeOf(map) != MasterAIType.NONE)
        {
            // The battle may have been on another map, and there may be none here.
            AppFacade.Instance.SendNotification(NotiConst.AI, null, "StartAutoBattle");
        }

        // Cleared even when nothing was started, so a later transformation does not resume an old
        // mode.
        ai.NeedToResumeAI = MasterAIType.NONE;
    }

    private static MorphSkill? SkillOf(Player? player, string withoutPlayer)
    {
        var skill = player.Alive()?.MorphSkill.Alive();
        if (skill is null)
        {
            // Tells a missing skill on a living player from a missing player, for which the caller
            // supplies the text.
            LogManager.LogError(player.IsAlive() ? "morphSkill is null. playerGO:" + player.Name : withoutPlayer);
        }

        return skill;
    }

    private static WuHun? CompanionOf(Player player)
    {
        if (ProxyUtil.WuHunProxy is not { } companions)
        {
            return null;
        }

        if (!companions.GetWuHun(player.ObjID, out var companion))
        {
            LogManager.LogError("wuHun is null. playerObjID:" + player.ObjID);
        }

        return companion;
    }
}
