/*
 * Applies a confirmed hit to the local scene. Apply first lets a team follower take over the
 * leader's target, then pushes back each victim that the server marked. KnockBack hands the push
 * to the proxy that holds the victim; ShareLeadersTarget tries the victims through FindTarget
 * until one can serve as the team's attack target.
 */
using message;

namespace Client.Combat;

/// <summary>What follows from a hit that the server has confirmed. Health has messages of its own.</summary>
internal static class HitResults
{
    private const string LeaderTag = "CheckAndSetTeamLeaderTarget";
    private const float PushShakeSeconds = 0.2f;

    private static readonly Vector3 PushShake = new(0.15f, 0.15f, 0);

    public static void Apply(S2C_SkillDamageInfoResult result)
    {
        ShareLeadersTarget(result);
        foreach (var victim in result.targetInfos)
        {
            if (victim.hitBack != 0)
            {
                KnockBack((int)victim.targetId, new(victim.backToX, victim.backToY, victim.backToZ), victim.backToHeading);
            }
        }
    }

    private static void KnockBack(int objID, Vector3 to, float heading)
    {
        // Kinds without a case here are not moved. The local player's proxy takes just the
        // position, and the camera shakes for that player alone.
        switch (EntityUtil.KeptAs(objID))
        {
            case EntityType.MASTER:
                ProxyUtil.MasterProxy?.HandleBeatBack(to);
                AppFacade.Instance.SendNotification(NotiConst.CAMERA, new object[] { PushShake, PushShakeSeconds }, "CameraShake");
                break;
            case EntityType.MONSTER:
                ProxyUtil.MonsterProxy?.HandleBeatBack(objID, to, heading);
                break;
            case EntityType.PLAYER:
                ProxyUtil.PlayerProxy?.HandleBeatBack(objID, to, heading);
                break;
        }
    }

    /// <summary>A follower attacks whom the leader hits, and stays with that target while it lives.</summary>
    private static void ShareLeadersTarget(S2C_SkillDamageInfoResult result)
    {
        // Goes on only for a follower, when the leader struck and the team has no living target.
        // The test for 0 keeps an attacker without a GUID from matching a leader whose GUID is 0
        // as well.
        if (ProxyUtil.TeamProxy is not { IsInTeam: true, IsLeader: false } team || ProxyUtil.PlayerProxy is not { } players
            || players.GetPlayerGUID(result.attackerId) is var attacker && (attacker == 0 || attacker != team.TeamLeaderGUID)
            || SkillUtil.Living(team.AttackTarget) is not null)
        {
            return;
        }

        foreach (var victim in result.targetInfos)
        {
            // With victims [local player, monster], the first yields null and the monster, if
            // found, becomes the target; later victims are not looked at.
            if (FindTarget((int)victim.targetId, players) is { } target)
            {
                team.AttackTarget = target;
                return;
            }
        }
    }

    private static Entity? FindTarget(int objID, PlayerProxy players)
    {
        switch (EntityUtil.KindOf(objID))
        {
            // Stands before the kinds so that the local player is not returned as a target,
            // whatever kind the id has.
            case var _ when EntityUtil.IsMaster(objID):
                LogManager.LogAlertDebug("The leader's target is myself.", LeaderTag);
                return null;
            case EntityType.MONSTER:
                return ProxyUtil.MonsterProxy?.GetMonsterInNetMode(objID, true);
            case EntityType.PLAYER:
                return players.GetPlayer(objID);
            case var kind:
                LogManager.LogAlertDebug($"Invalid entityType: {kind}", LeaderTag);
                return null;
        }
    }
}
