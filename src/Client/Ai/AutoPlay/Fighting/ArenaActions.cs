/*
 * Pairs the two arena fighters and can switch a fighter's AI off. The same action serves both
 * sides: Poll asks whether its owner is the master, looks up the opponent accordingly, stores it
 * on the owner and sends GetAttackTarget.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Makes each of the arena's two fighters the other's target, dead or alive.</summary>
public sealed class ArenaGetAttackTargetAction : PollingAction
{
    private Entity? _self;

    public GraphEvent GetAttackTarget { get; set; }

    public GraphEvent StopAI { get; set; }

    public Parameter<float> OverTimer { get; set; } = 5;

    private protected override float Patience => OverTimer.Value;

    /// <summary>
    /// An owner without an Entity can never be paired, so it gives up at once.
    /// </summary>
    protected override void OnEnter()
    {
        _self = Require<Entity>("_selfEntity is null. Owner:");
        if (_self is null)
        {
            GiveUp();
        }
    }

    private protected override void Poll()
    {
        bool isMaster = _self is not null && EntityUtil.IsMaster(_self.ObjID);
        // The master takes any other player, and the other fighter takes the master.
        if (_self is null || (isMaster ? ProxyUtil.PlayerProxy?.GetAnyPlayer() : ProxyUtil.MasterProxy?.Player).Alive() is not { } opponent)
        {
            return;
        }

        _self.AttackTargetEntity = opponent;
        // Only the master's control tracks a target too. If it is missing, that is logged and the
        // event still goes out.
        if (isMaster)
        {
            Require<MasterControl>("GetAttackTarget exception. _masterCtrl is null. Owner:")?.SkillTrackedTarget = opponent;
        }

        Send(GetAttackTarget, "'getAttackTarget' is null or empty");
    }

    private protected override void GiveUp() => Send(StopAI, "'stopAI' is null or empty");
}

/// <summary>Switches an arena fighter's machine off.</summary>
public sealed class ArenaStopAIAction : AIAction
{
    protected override void OnEnter() => Require<EntityControl>("entityControl is null. Owner:")?.SetAIEnable(false);
}
