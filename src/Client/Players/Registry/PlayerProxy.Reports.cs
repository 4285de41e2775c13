using message;
using static Client.Framework.LogManager;

namespace Client.Players;

// What the entity, skill and buff models pass on about a player's moves and fights.
public sealed partial class PlayerProxy
{
    private readonly MovingSet _moving = new();

    public void HandleAttributeChange(int objID, List<XAttributeInfo>? attributes)
    {
        const string Tag = "PlayerProxy.HandleAttributeChange";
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

        record.BasicInfo?.CurHP = currHP;
        if (record.BasicInfo is null || record.AttributeInfo is not { } attributes)
        {
            LogError((record.BasicInfo is null ? "ChangeHP failed. playerBasicInfo is null. objID:" : "ChangeHP failed. playerAttributeInfo is null. objID:") + objID);
            return;
        }

        attributes.InitAttribute(AttributeType.CUR_HP, currHP, 0, 0);
        if (ProxyUtil.SkillProxy?.SkillTrackTargetObjID == objID)
        {
            float most = attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP);
            AppFacade.Instance.SendNotificationToLua("UpdateTrackPlayerHP", $"{objID}|{currHP.ToText()}|{most.ToText()}");
        }
    }

    /// <summary>A move to a point off the ground goes on all the same; the next report will mend it.</summary>
    public void SyncMove(int objID, Vector3 position, float heading)
    {
        if (GetPlayerCtrl(objID) is not { } control)
        {
            var level = ProxyUtil.MapProxy?.IsMainCity switch { true => AlertLevel.LOW, false => AlertLevel.HIGH, null => (AlertLevel?)null };
            AlertAbsent(objID, "SyncMove failed. The player is adding now. playerObjID:", "SyncMove failed. playerCtrl is null. playerObjID:", level);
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
            AlertAbsent(objID, "SyncStop failed. The player is adding now. playerObjID:", "SyncStop failed. playerCtrl is null. playerObjID:", AlertLevel.HIGH);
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
            AlertAbsent(objID, "UseSkill failed. The player is loading now. playerObjID:", "UseSkill failed. playerCtrl is null. objID:", AlertLevel.HIGH);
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
            ReportAbsent(objID, "HandleBeatBack failed. The player is adding now. playerObjID:", "HandleBeatBack failed. playerCtrl is null. playerObjID:");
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

    private void AlertAbsent(int objID, string whileAdding, string otherwise, AlertLevel? level)
    {
        if (PlayerIsAdding(objID))
        {
            LogAlertDebug($"{whileAdding}{objID}");
        }
        else if (level is not null)
        {
            LogAlertDebug($"{otherwise}{objID}", level: level.Value);
        }
    }
}
