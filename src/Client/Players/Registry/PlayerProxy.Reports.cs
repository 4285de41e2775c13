/*
 * Applies reports about attributes, HP, movement, skills and knock-backs to the players in the
 * registry. Where a PlayerControl exists, a movement report is checked and passed to it. Where the
 * body is still being added, Expect writes the position and heading into the record instead, and
 * for a move also the target and the time. Once the body and its control are registered, WalkOn
 * uses these to place it and resume the walk. Skills are not kept for later in this way.
 */
using message;
using static Client.Framework.LogManager;

namespace Client.Players;

// What the entity, skill and buff models pass on about a player's moves and fights. Who still waits for a body will stand where
// its record says, so that follows the reports.
public sealed partial class PlayerProxy
{
    private readonly MovingSet _moving = new();

    public void HandleAttributeChange(int objID, List<XAttributeInfo>? attributes)
    {
        const string Tag = "PlayerProxy.HandleAttributeChange";
        // An unknown player is logged twice, by GetPlayerInfo and here with the tag. A record that
        // has no attribute set yet is skipped silently.
        if (GetPlayerInfo(objID) is not { } record)
        {
            LogAlertDebug($"'player' is null. objID: {objID}", Tag);
        }
        else if (record.AttributeInfo is { } set)
        {
            PlayerUtil.TakeAttributes(set, attributes, Tag);
        }
    }

    /// <param name="damage">Not used.</param>
    public void ChangeHP(int objID, float damage, float currHP)
    {
        if (GetPlayerInfo(objID) is not { } record)
        {
            return;
        }

        // Set before the check below, so the record gets the new HP even when the attribute set is
        // missing.
        record.BasicInfo?.CurHP = currHP;
        if (record.BasicInfo is null || record.AttributeInfo is not { } attributes)
        {
            LogError((record.BasicInfo is null ? "ChangeHP failed. playerBasicInfo is null. objID:" : "ChangeHP failed. playerAttributeInfo is null. objID:") + objID);
            return;
        }

        // Current HP is held both in BasicInfo and as the CUR_HP attribute; the two must change
        // together.
        attributes.InitAttribute(AttributeType.CUR_HP, currHP, 0, 0);
        // Lua is told just for the player whom the skill proxy tracks. The text holds objID,
        // current HP and maximum HP in that order, split by '|'.
        if (ProxyUtil.SkillProxy?.SkillTrackTargetObjID == objID)
        {
            float most = attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP);
            AppFacade.Instance.SendNotificationToLua("UpdateTrackPlayerHP", $"{objID}|{currHP.ToText()}|{most.ToText()}");
        }
    }

    /// <summary>A move to a point off the ground goes on all the same; the next report will mend it.</summary>
    /// <param name="from">Where the player is now, if that is known.</param>
    public void SyncMove(int objID, Vector3 position, float heading, Vector3? from = null)
    {
        if (GetPlayerCtrl(objID) is not { } control)
        {
            // The saved position is where the player is now, or the target itself if that is
            // unknown; the target is kept apart as the walk. The alert is for players who are not
            // being added, and is skipped while there is no map proxy.
            if (!Expect(objID, from ?? position, heading, walksTo: position) && ProxyUtil.MapProxy is { } map)
            {
                LogAlertDebug($"SyncMove failed. playerCtrl is null. playerObjID:{objID}", level: map.IsMainCity ? AlertLevel.LOW : AlertLevel.HIGH);
            }
        }
        else if (IsFinite(position, heading))
        {
            NavMeshUtil.SamplePosition(ref position, entityName: AppConst.DEBUG_MODE ? control.Name : "");
            control.SyncMove(isStop: false, position, heading);
        }
    }

    public void SyncStop(int objID, Vector3 position, float heading)
    {
        if (GetPlayerCtrl(objID) is not { } control)
        {
            // Called without a walk target, so Expect also drops a walk saved earlier and the new
            // body will stand still.
            if (!Expect(objID, position, heading))
            {
                LogAlertDebug($"SyncStop failed. playerCtrl is null. playerObjID:{objID}", level: AlertLevel.HIGH);
            }
        }
        else if (IsFinite(position, heading) && NavMeshUtil.SamplePosition(ref position, entityName: ""))
        {
            control.SyncMove(isStop: true, position, heading);
        }
    }

    public void UseSkill(int objID, int skillID, float heading, Vector3 targetPos)
    {
        if (GetPlayerCtrl(objID) is not { } control)
        {
            // A skill used before the body exists is lost. Being added merely lowers the alert
            // from HIGH to NORMAL.
            bool isAdding = PlayerIsAdding(objID);
            LogAlertDebug(
                $"{(isAdding ? "UseSkill failed. The player is loading now. playerObjID:" : "UseSkill failed. playerCtrl is null. objID:")}{objID}",
                level: isAdding ? AlertLevel.NORMAL : AlertLevel.HIGH);
        }
        else if (IsFinite(targetPos, heading))
        {
            control.ReleaseSkill(skillID, heading, targetPos);
        }
    }

    /// <param name="heading">Not used: the character turns by itself.</param>
    public void HandleBeatBack(int objID, Vector3 backPos, float heading)
    {
        if (GetPlayerCtrl(objID) is not { } control)
        {
            // Here the heading does count: Expect saves it in the record of a player who is still
            // being added.
            Require.Done(Expect(objID, backPos, heading), "HandleBeatBack failed. playerCtrl is null. playerObjID:", objID);
        }
        else if (IsFinite(backPos, 0) && NavMeshUtil.SamplePosition(ref backPos, entityName: ""))
        {
            control.BeatBack(backPos, 0);
        }
    }

    public void ResetBuffInfo(int objID)
    {
        if (GetPlayerInfo(objID) is { } record)
        {
            record.AttributeInfo?.ResetAllAttribute();
            record.BasicInfo?.ClearAllBuff();
        }
    }

    public void SetPlayerIsMoving(int objID) => _moving.Start(objID);

    public void SetPlayerIsStopped(int objID) => _moving.Stop(objID);

    /// <summary>Puts a new body where its player has got to by now, and lets it walk on.</summary>
    internal void WalkOn(int objID)
    {
        // Needs a saved walk, a body with an agent and a living player. If any is missing, the
        // body stays where it was created.
        if (_entries.GetValueOrDefault(objID) is { Walk: var (to, time), Body.NavMeshAgent: { } agent, Info.BasicInfo: { IsDead: false } basicInfo })
        {
            // Makes up for the time spent loading. At speed 5, a walk reported 2 seconds ago puts
            // the body 10 units from the saved position towards the target.
            agent.Warp(basicInfo.CurPosition.MovedTowards(to, agent.Speed * (Time.Now - time)));
            // The control must be registered by now, as SyncMove looks it up to go on with the
            // walk.
            SyncMove(objID, to, basicInfo.CurHeading);
        }
    }

    /// <summary>False for a player who waits for no body.</summary>
    private bool Expect(int objID, Vector3 position, float heading, Vector3? walksTo = null)
    {
        if (_entries.GetValueOrDefault(objID) is not { IsAdding: true, Info.BasicInfo: { } basicInfo } entry)
        {
            return false;
        }

        // Values that fail the test leave the record as it was, yet the result is still true: the
        // player is known to be loading, so callers raise no alert.
        if (IsFinite(position, heading))
        {
            (basicInfo.CurPosition, basicInfo.CurHeading) = (position, heading);
            // The time lets WalkOn work out the distance covered meanwhile. A report without a
            // target sets null, so an older walk cannot outlive it.
            entry.Walk = walksTo is { } to && IsFinite(to, 0) ? (to, Time.Now) : null;
        }

        return true;
    }
}
