/*
 * Sends the requests that bring the hero to another map or another line, with the destination
 * taken from the current auto-play mode. TransferMapAction asks on entry and keeps asking while
 * the state lasts, whereas ChangeLineAction asks once per entry. Neither sends a graph event, so
 * these states are left by something other than their own result.
 */
namespace Client.Ai;

/// <summary>Asks for the map on which the mode's target is. Auto-play outlives the move, and the new scene restarts it.</summary>
public sealed class TransferMapAction : AIAction
{
    // The server overlooks what reaches it before the word that the hero's scene stands.
    private const float SecondsToAskAgain = 2;

    private Tally _clock;

    protected override void OnEnter() => Ask();

    protected override void OnFrame()
    {
        if (_clock.Tick(SecondsToAskAgain))
        {
            Ask();
        }
    }

    private void Ask()
    {
        var ai = ProxyUtil.AIProxy;
        // A missing proxy yields null and shares the silent first case, which is why the later
        // cases can use ai without a check.
        switch (ai?.MasterAIType)
        {
            case null or MasterAIType.WILD or MasterAIType.SINGLE_COPY:
                break;
            case MasterAIType.QUEST:
                if (TrackedQuest.Require() is { } quest)
                {
                    Facade.SendNotificationToLua(NotiConst.MAP, quest.CopyMetaID, "TransferMap");
                }

                break;
            // The guard fails while the leader's position is unknown, so the plain TEAM case below
            // means just that. It logs an error, and the next ask tries again.
            case MasterAIType.TEAM when ProxyUtil.TeamProxy?.LeaderPosition is { } leader:
                Facade.SendNotification(NotiConst.MAP, new TransferMapData(leader.CopyMetaID, leader.Line, leader.MapInstanceID, leader.Position), "TransferMap");
                break;
            case MasterAIType.TEAM:
                LogManager.LogError("TransferMap failed. The leader's position is not known.");
                break;
            case MasterAIType.TRACK_TARGET:
                AskScripts(ai.TrackTargetAcrossMap);
                break;
            case MasterAIType.ESCORT:
                AskScripts(ai.EscortTargetAcrossMap);
                break;
            default:
                LogManager.LogError($"TransferMapAction.OnEnter. Invalid masterAIType: {ai.MasterAIType} Owner:{Owner.Name}");
                break;
        }
    }

    private static void AskScripts(TrackTargetAcrossMap? target)
    {
        if (target is null)
        {
            LogManager.LogError("TransferMap failed. trackTargetAcrossMap == null.");
        }
        else
        {
            Facade.SendNotificationToLua(NotiConst.MAP, $"{target.copyMetaID}|{target.line}", "TransferMap");
        }
    }
}

/// <summary>Asks for the line on which the team's leader is.</summary>
public sealed class ChangeLineAction : AIAction
{
    protected override void OnEnter()
    {
        // The pattern matches only when there is a proxy. Without one the mode goes unchecked, and
        // the leader's line is still asked for if it is known.
        if (ProxyUtil.AIProxy is { MasterAIType: not MasterAIType.TEAM and var mode })
        {
            LogManager.LogError($"ChangeLineAction.OnEnter. Invalid masterAIType: {mode} Owner:{Owner.Name}");
        }
        else if (ProxyUtil.TeamProxy?.LeaderPosition is { } leader)
        {
            Facade.SendNotification(NotiConst.MAP, leader.Line, "ChangeLine");
        }
        else
        {
            LogManager.LogError("ChangeLine failed. The leader's position is not known.");
        }
    }
}
