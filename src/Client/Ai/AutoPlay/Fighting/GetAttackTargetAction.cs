/*
 * Looks for a target at each poll and hands it over in two places, the player's AttackTargetEntity
 * and the control's SkillTrackedTarget, which must agree. OnEnter fetches the player, the control
 * and the mode; Poll then branches by that mode. Team mode takes over the team's target, quest
 * mode wants the monster kind of the quest, and the other modes keep the current target or call
 * Search. Take stores what was found and sends GetAttackTarget, or sends NoTarget.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Chooses whom the local player attacks, by the mode in which the state was entered. A target is kept while it can be hurt.</summary>
public sealed class GetAttackTargetAction : PollingAction
{
    private const float SecondsUntilOwnHunt = 1;

    private Player? _master;
    private MasterControl? _control;
    private MasterAIType _mode;

    public GraphEvent GetAttackTarget { get; set; }

    public GraphEvent NoTarget { get; set; }

    public Parameter<float> OverTimer { get; set; } = 5;

    private protected override float Patience => OverTimer.Value;

    protected override void OnEnter()
    {
        if (ProxyUtil.MasterProxy is { } masters)
        {
            (_master, _control) = (masters.Player, masters.MasterCtrl);
            if (ProxyUtil.AIProxy is { } ai)
            {
                _mode = ai.MasterAIType;
                Facade.SendNotificationToLua("ShowAutoBattleEffect", true);
            }
        }
    }

    private protected override void Poll()
    {
        // QUEST and TEAM are named here because IsAutoBattle does not cover them. NONE,
        // TRACK_TARGET and ESCORT end in the error.
        if (_mode is not (MasterAIType.QUEST or MasterAIType.TEAM) && !_mode.IsAutoBattle())
        {
            LogManager.LogError($"GetAttackTargetAction.GetAttackTarget. Invalid _masterAIType: {_mode} Owner:{Owner.Name}");
        }
        else if (_master.Alive() is { } master && _control.Alive() is { } control
            && ProxyUtil.MonsterProxy is { } monsters && ProxyUtil.PlayerProxy is { } players)
        {
            var current = Fighters.Vulnerable(master.AttackTargetEntity);
            if (_mode == MasterAIType.TEAM)
            {
                JoinTheTeam(master, control);
            }
            else if (_mode != MasterAIType.QUEST)
            {
                // Search runs only when no current target is left. In the wild, the player itself
                // may stand in AttackTargetEntity; it is then passed over and a new target is
                // sought.
                Take(master, control, (_mode == MasterAIType.WILD && current == master ? null : current) ?? Search(master, monsters, players));
            }
            else if (TrackedQuest.Require("trackQuestParam is null.") is { TargetID: var kind })
            {
                // If the monster's basic info is missing, the comparison is with null and gives
                // false, so the nearest monster of the right kind is sought instead.
                bool fits = current is Monster && monsters.GetMonsterBasicInfo(current.ObjID, false)?.MetaID == kind;
                Take(master, control, fits ? current : monsters.GetNearestMonster(master.Transform.Position, kind));
            }
        }
    }

    private protected override void GiveUp() => Send(NoTarget);

    /// <summary>Only a strictly nearer one replaces the best so far.</summary>
    private static Entity? Nearest(IEnumerable<Entity?>? candidates, Vector3 to, Entity? best = null)
    {
        foreach (var candidate in candidates ?? [])
        {
            if (Fighters.Vulnerable(candidate) is { } foe && (best is null || DistanceOf(foe) < DistanceOf(best)))
            {
                best = foe;
            }
        }

        return best;

        // The squared length is enough for comparing and spares the root: 3 and 4 along the two
        // flat axes give 25.
        float DistanceOf(Entity entity) => (entity.Transform.Position - to).Flat.LengthSquared();
    }

    private Entity? Search(Player master, MonsterProxy monsters, PlayerProxy players)
    {
        var here = master.Transform.Position;
        // In the two wars the nearest player enters the search among the monsters as the best so
        // far. A monster must therefore be strictly nearer: with both at 5 m the player is chosen,
        // with the monster at 4 m the monster.
        return _mode switch
        {
            MasterAIType.KING_WAR => players.GetAnyOtherTeamPlayer(),
            MasterAIType.FACTION_BATTLE => players.GetAnyOtherFactionPlayer(),
            MasterAIType.COLLECTION_GARDEN => players.GetAnyOtherEnemy(),
            MasterAIType.COUNTRY_WAR or MasterAIType.ICE_FIRE_WAR => Nearest(monsters.GetAllMonster(), here, Nearest(players.GetOtherCountryPlayers(), here)),
            _ => monsters.GetNearestMonster(here, 0),
        };
    }

    /// <summary>
    /// Without a target the old target fields stay as they are, and NoTarget is sent only while
    /// IsOverTime is not set.
    /// </summary>
    private void Take(Player master, MasterControl control, Entity? target)
    {
        if (target is not null)
        {
            master.AttackTargetEntity = target;
            control.SkillTrackedTarget = target;
            Send(GetAttackTarget, "'getAttackTarget' is null or empty");
        }
        else if (!IsOverTime.Value)
        {
            Send(NoTarget);
        }
    }

    private void JoinTheTeam(Player master, MasterControl control)
    {
        if (ProxyUtil.TeamProxy is not { } team)
        {
            return;
        }

        // When the team's target is gone, the player's own is dropped with it. No event is sent,
        // so the state goes on polling for the team's next target.
        if (Fighters.Vulnerable(team.AttackTarget) is not { } target)
        {
            team.AttackTarget = null;
            if (master.AttackTargetGO.IsAlive())
            {
                master.AttackTargetEntity = null;
                control.SkillTrackedTarget = null;
            }
        }
        else if (ProxyUtil.MapProxy is { IsWild: true })
        {
            // In the wild the team's target only triggers a hunt of the player's own: auto-play is
            // stopped at once and started anew as auto battle one second later. The callback
            // captures nothing, so it does not depend on this state.
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
            Later(SecondsUntilOwnHunt, static () => Facade.SendNotification(NotiConst.AI, null, "StartAutoBattle"));
        }
        else
        {
            Take(master, control, target);
        }
    }
}
