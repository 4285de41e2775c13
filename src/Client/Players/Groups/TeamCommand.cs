/*
 * Handles the "FollowLeader" notification, whose bool body starts or stops the TEAM kind of master
 * AI. TeamProxy sends it once the server has confirmed the follow state.
 */
namespace Client.Players;

/// <summary>Turns following the leader on and off, which is a mode of auto-play.</summary>
public sealed class TeamCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            // The guard lets a body of another type fall to the next case, which reports it.
            case "FollowLeader" when notification.Body is bool follow:
                FollowLeader(follow);
                break;
            case "FollowLeader":
                LogManager.LogError("'notification.Body' is not 'bool'");
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "TeamCommand.Execute");
                break;
        }
    }

    private void FollowLeader(bool follow)
    {
        if (ProxyUtil.MasterProxy?.Player.Alive() is null)
        {
            return;
        }

        if (!follow)
        {
            SendNotification(NotiConst.AI, null, "StopMasterAI");
        }
        else if (ProxyUtil.TeamProxy is { } team)
        {
            // Cleared before the AI starts, so that it does not begin with a target left from
            // earlier following.
            team.AttackTarget = null;
            SendNotification(NotiConst.AI, MasterAIType.TEAM, "StartMasterAI");
        }
    }
}
