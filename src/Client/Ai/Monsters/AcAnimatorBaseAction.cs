/*
 * Ties a graph state to a bool parameter of the animator: entering sets it and starts a watch on
 * the finish state, leaving clears it. While the state lasts, each frame asks the watch whether
 * that animator state has ended, and if so sends AnimFinishEvent. Subclasses build on this, so
 * their overrides of the enter, frame and exit hooks call the base versions. HitReactions, also
 * here, announces through a notification whether blows may interrupt a monster.
 */
using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>One state of a monster's body. It needs no brain: target and locomotion weights are the entity's.</summary>
public class AcAnimatorBaseAction : BodyAction
{
    private StateEndWatch _finish;
    private int _parameter;

    public AcAnimatorBaseAction() => RotateSpeed = 80;

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public bool SyncAnimator { get; set; } = true;

    /// <summary>The last of them is the finish state.</summary>
    public Parameter<string?>[] FinishStateNames { get; set; } = [];

    private protected override Transform? AttackTarget => Entity?.AttackTargetTF.Alive();

    private protected override float PartialTurnSpeed => 150;

    private protected override Vector2? Weights
    {
        get => Entity is null ? null : new Vector2(Entity.FrontBackWeight, Entity.RightLeftWeight);
        // X is front/back and Y is right/left. Null may be assigned only while Entity is null,
        // because the right-hand side is then not evaluated; otherwise Value throws.
        set
        {
            Entity?.FrontBackWeight = value!.Value.X;
            Entity?.RightLeftWeight = value!.Value.Y;
        }
    }

    /// <summary>The owner's skill record, if it is a monster.</summary>
    private protected EntitySkillInfo? Skills => Entity is not null && EntityUtil.IsMonster(Entity.ObjID) ? ProxyUtil.MonsterProxy?.GetMonsterSkillInfo(Entity.ObjID) : null;

    public static float SignedAngleTowardTarget(Transform? selfTF, Transform? targetTF)
    {
        // The 0 returned for a missing transform looks the same as the angle to a target straight
        // ahead, so only the log tells them apart.
        if (selfTF.IsAlive() && targetTF.IsAlive())
        {
            return SignedAngle(selfTF, targetTF);
        }

        LogManager.LogError(selfTF.IsAlive() ? "targetTF is null." : "selfTF is null.");
        return 0;
    }

    public override float SignedAngleTowardAtkTarget() => SignedAngleTowardTarget(Body, AttackTarget);

    protected override void OnInitialize()
    {
        // The chain stops at the first missing component. The later ones then stay null and
        // neither the parameter hash nor the watch is set up, which is why users of Animator,
        // Entity and Agent check for null.
        if ((Animator = Require<Animator>("_animator is null. Owner:")) is not null
            && (Entity = Require<Entity>("_entity is null. Owner:")) is not null
            && (Agent = Require<WalkAgent>("_navMeshAgent is null. Owner:")) is not null)
        {
            _parameter = HashOf(AnimatorParameter.Value);
            _finish = new StateEndWatch(HashOf(FinishStateNames.LastOrDefault()?.Value), countsAnew: true);
        }
    }

    protected override void OnEnter()
    {
        if (AnimatorOrError() is { } animator)
        {
            animator.SetBool(_parameter, true);
            _finish.Begin(animator);
        }
    }

    protected override void OnFrame()
    {
        // The watch is asked only when an event is wired, so a graph without AnimFinishEvent stays
        // in the state until something else ends it.
        if (AnimatorOrError() is { } animator && AnimFinishEvent.IsSet && _finish.HasEnded(animator))
        {
            Send(AnimFinishEvent);
        }
    }

    protected override void OnExit() => AnimatorOrError()?.SetBool(_parameter, false);

    private Animator? AnimatorOrError()
    {
        if (Animator is null)
        {
            LogManager.LogError("_animator is null. Owner:" + Owner.Name);
        }

        return Animator;
    }
}

/// <summary>The state in which a flinch plays.</summary>
public sealed class AcHitReactAction : AcAnimatorBaseAction;

internal static class HitReactions
{
    /// <summary>Whether blows interrupt a common monster. Other kinds never flinch.</summary>
    public static void Allow(Entity? monster, bool allowed) =>
        AppFacade.Instance.SendNotification(NotiConst.MONSTER, monster, allowed ? "CheckAndOpenMonsterHitReaction" : "CheckAndCancelMonsterHitReaction");
}
