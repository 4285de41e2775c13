/*
 * Actions that each stop one thing when their state is entered: auto-play, following the leader,
 * or walking. They do all their work in OnEnter and send no graph event of their own. For the
 * local player, auto-play and following are ended by notification, while walking is ended directly
 * through MasterControl.
 */
namespace Client.Ai;

/// <summary>Switches off whatever drives the owner, and with it this machine.</summary>
public sealed class StopAIAction : AIAction
{
    protected override void OnEnter()
    {
        if (EntityUtil.IsMaster(Owner))
        {
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }
        else if (EntityUtil.IsMonster(Owner))
        {
            Require<Monster>("monster is null. Owner:")?.SetAI(false);
        }
        else
        {
            LogManager.LogAlertDebug("TODO otherType AI Stop....");
        }
    }
}

/// <summary>Asks the scripts to tell the server that the player follows no more.</summary>
public sealed class StopFollowTeamLeaderAction : AIAction
{
    protected override void OnEnter()
    {
        if (EntityUtil.IsMaster(Owner))
        {
            Facade.SendNotificationToLua(NotiConst.TEAM, null, "CheckAndStopMasterFollow");
        }
        else
        {
            LogManager.LogError("The owner is not master. Owner:" + Owner.Name);
        }
    }
}

/// <summary>
/// Stops the local player whoever owns the graph, since the control comes from MasterProxy and not
/// from the owner. Any other EntityType is refused with an error.
/// </summary>
public sealed class StopMovingAction : AIAction
{
    public EntityType EntityType { get; set; } = EntityType.MASTER;

    protected override void OnEnter()
    {
        if (EntityType != EntityType.MASTER)
        {
            LogManager.LogError($"invalid entityType:{EntityType}");
        }
        else if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is { } control)
        {
            control.StopMoving();
        }
        else
        {
            LogManager.LogError("StopMoving failed. masterCtrl is null.");
        }
    }
}

/// <summary>Ends the walk and the sign of path finding.</summary>
public sealed class StopTrackTargetAction : AIAction
{
    private MasterControl? _control;

    protected override void OnEnter()
    {
        // Looked up on the owner and kept for later entries. After a failed search the field is
        // still null, so the next entry tries again.
        _control ??= Owner.GetComponent<MasterControl>();
        if (_control is null)
        {
            LogManager.LogError("'_masterCtrl' is null. Can not get the component 'MasterControl'.");
            return;
        }

        _control.StopMoving();
        Facade.SendNotificationToLua("ShowAutoFindingPathEffect", false);
    }
}
