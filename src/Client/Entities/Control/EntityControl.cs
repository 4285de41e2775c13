using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;
using Engine.Pooling;

namespace Client.Entities;

/// <summary>
/// The state machine of a player's character, whoever steers it: the local player's input, or the server's reports about another.
/// All requests write the next state only, which the frame step then applies; the last request of a frame wins.
/// </summary>
public abstract class EntityControl : Component, IPoolListener
{
    private PlayerLocomotion? _mountLegs;
    private StateMachine? _mind;

    protected Animator Animator { get; private set; } = null!;

    protected WalkAgent Agent { get; private set; } = null!;

    protected Player Player { get; private set; } = null!;

    protected PlayerLocomotion Rider { get; private set; } = null!;

    protected PlayerState CurState { get; set; }

    protected PlayerState NextState { get; set; } = PlayerState.SPAWN;

    /// <summary>The animator's state of the running skill.</summary>
    protected int SkillState { get; set; }

    /// <summary>Whether one walks during the running skill, up to a share of its state.</summary>
    protected bool SkillMoves { get; set; }

    protected float SkillMovesUntil { get; set; } = 1;

    protected bool IsMorphing => CurState == PlayerState.MORPH_SKILL || NextState == PlayerState.MORPH_SKILL;

    protected bool IsRiding => Player.MountID != 0 && Player.PlayerBasicInfo is { IsRiding: true };

    protected bool AnimatorIdles => !Animator.IsInTransition() && Animator.CurrentState().NameHash == MyAnimatorState.IDLE.Hash;

    // Null on foot, and while the mount's model is on its way.
    private PlayerLocomotion? MountLegs =>
        IsRiding && Player.MountTF is { } mount ? _mountLegs ??= new PlayerLocomotion(mount.GetComponent<Animator>()) : null;

    public bool IsCurState(PlayerState state) => CurState == state;

    /// <summary>Even out of a transformation.</summary>
    public virtual void ForceIdle() => NextState = PlayerState.IDLE;

    /// <param name="exitTime">Not used: the skill's row says how long one walks.</param>
    public void ApplyCombatSkill(int combatStateNameHash, int skillID, float exitTime)
    {
        Request(PlayerState.COMBAT_SKILL);
        SkillState = combatStateNameHash;
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is { } row)
        {
            (SkillMoves, SkillMovesUntil) = (row.isMove == 1, row.exitTime);
        }
    }

    public void DoMorphSkill() => Request(PlayerState.MORPH_SKILL);

    /// <summary>Ends a transformation.</summary>
    public virtual void ReadyToFinishMorphSkill()
    {
        if (IsActiveAndEnabled)
        {
            Rider.ForceDeactivate();
            AppFacade.Instance.SendNotification(NotiConst.SKILL, Player, "FinishMorphSkill");
            ForceIdle();
        }
    }

    /// <summary>Takes control again, standing or sitting still.</summary>
    public void Resume()
    {
        Request(PlayerState.IDLE);
        if (!IsRiding)
        {
            Rider.ForceIdle(useCrossFade: false);
        }
        else if (MountItem.Find(Player.MountID) is { } mount)
        {
            Animator.Play(mount.RidingState);
            MountLegs?.ForceIdle(useCrossFade: false);
        }

        Enabled = true;
    }

    public virtual void Revive()
    {
        Resume();
        var effect = new SpawnEffectParam { Name = EffectConst.REVIVE_EFFECT, Pos = Transform.Position, Rot = Transform.Rotation };
        AppFacade.Instance.SendNotification(NotiConst.EFFECT, effect, "SpawnEffect");
    }

    /// <summary>Switches the behaviour graph.</summary>
    public void SetAIEnable(bool enable) => _mind.Alive()?.Enabled = enable;

    public void ClearMountLocomotion() => _mountLegs = null;

    public virtual void OnSpawn()
    {
    }

    public virtual void OnDespawn()
    {
    }

    protected override void OnCreate()
    {
        Animator = Require.Found(GetComponent<Animator>(), "_animator is null. " + Name)!;
        Rider = new PlayerLocomotion(Animator);
        Agent = Require.Found(GetComponent<WalkAgent>(), "_navMeshAgent is null. " + Name)!;
        Player = Require.Found(GetComponent<Player>(), "_character is null. " + Name)!;
        _mind = Require.Found(GetComponent<StateMachine>(), "_stateMachine is null. " + Name);
    }

    /// <summary>A transformation lets no request through.</summary>
    protected void Request(PlayerState state)
    {
        if (!IsMorphing)
        {
            NextState = state;
        }
    }

    protected void Stand()
    {
        (SkillState, SkillMoves) = (0, false);
        StopAgent();
        Rider.DoIdle();
        MountLegs?.DoIdle();
    }

    protected void Walk()
    {
        Rider.DoMove(1);
        MountLegs?.DoMove(1);
    }

    protected void StopAgent() => Agent.IsStopped |= Agent.IsOnMesh;

    /// <summary>Keeps the point at which a skill that falls round its target is aimed, for the events of its timeline.</summary>
    protected void Aim(int skillID, Vector3? point)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID)?.rangeType != (int)SkillRangeType.TARGET_CENTER
            || SkillUtil.GetFirstSkillStateName(skillID) is not { Length: > 0 } state || Player.EntitySkillInfo?.SkillTargetPositionDict is not { } aims)
        {
            return;
        }

        if (point is { } aim)
        {
            aims[NameHash.Of(state)] = aim;
        }
        else
        {
            aims.Remove(NameHash.Of(state));
        }
    }
}
