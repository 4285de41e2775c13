using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Entities;

/// <summary>
/// The state machine of the local player's character. Joypad, taps, buttons and auto-play only request the next state;
/// the last request of a frame wins, and none but a forced idle overrides a transformation.
/// </summary>
public sealed partial class MasterControl : EntityControl
{
    // Which of a mount item's resources names the rider's pose.
    private const int RiderPoseResource = 6;

    private WalkAgent _agent = null!;
    private NormalAttack _normalAttack = null!;
    private Player _player = null!;
    private SkillInfo _skillInfo = null!;
    private StateMachine? _stateMachine;
    private PlayerLocomotion _locomotion = null!;
    private PlayerLocomotion? _mountLocomotion;
    private int _mountID;
    private PlayerState _curState;
    private PlayerState _nextState = PlayerState.SPAWN;
    private int _combatStateHash;

    private static AppFacade Facade => AppFacade.Instance;

    private static PlayerBasicInfo? Record => ProxyUtil.MasterProxy?.BasicInfo;

    private bool IsMorphing => _curState == PlayerState.MORPH_SKILL || _nextState == PlayerState.MORPH_SKILL;

    private bool IsRunningToStrike => _nextState == PlayerState.MOVE_TO_ATTACK
        || (_curState == PlayerState.MOVE_TO_ATTACK && _nextState != PlayerState.MOVE_BY_JOYPAD);

    private bool IsInCombo => _normalAttack.IsInComboState(false);

    private bool IsRiding => Record is { IsRiding: true } && _player.MountID != 0;

    private bool AnimatorIdles => !Animator.IsInTransition() && Animator.CurrentState().NameHash == MyAnimatorState.IDLE.Hash;

    /// <summary>Null on foot, and while the mount's model is on its way.</summary>
    private PlayerLocomotion? MountLocomotion
    {
        get
        {
            if (!IsRiding)
            {
                return null;
            }

            if (_mountLocomotion is null || _mountID != _player.MountID)
            {
                _mountID = _player.MountID;
                _mountLocomotion = _player.MountTF.Alive()?.GetComponent<Animator>() is { } animator ? new PlayerLocomotion(animator) : null;
            }

            return _mountLocomotion;
        }
    }

    public bool IsCurState(PlayerState state) => _curState == state;

    public bool IsNextState(PlayerState state) => _nextState == state;

    public void ForceIdle() => _nextState = PlayerState.IDLE;

    /// <summary>Not into a skill that is about to begin, nor while a form fights on after a forced idle.</summary>
    public bool CanMount() => !IsInCombo && !IsMorphing && !_skillInfo.IsDoingMorphSkill && _nextState != PlayerState.COMBAT_SKILL
        && _curState is not (PlayerState.SPAWN or PlayerState.COMBAT_SKILL or PlayerState.HIT_REACT or PlayerState.HIT_LIFT);

    /// <summary>Switches the auto-play graph.</summary>
    public void SetAIEnable(bool enable) => _stateMachine.Alive()?.Enabled = enable;

    public void ClearMountLocomotion() => _mountLocomotion = null;

    /// <summary>Takes control again, standing or sitting still.</summary>
    public void Resume()
    {
        Request(PlayerState.IDLE);
        if (IsRiding)
        {
            if (MetaDataManager.Instance.GetItemMetaData(_player.MountID)?.resource?.ElementAtOrDefault(RiderPoseResource) is { } pose)
            {
                Animator.Play(pose);
            }

            MountLocomotion?.ForceIdle(false);
        }
        else
        {
            _locomotion.ForceIdle(false);
        }

        Enabled = true;
    }

    public void Revive()
    {
        Resume();
        var effect = new SpawnEffectParam { Name = EffectConst.REVIVE_EFFECT, Pos = Transform.Position, Rot = Transform.Rotation };
        Facade.SendNotification(NotiConst.EFFECT, effect, "SpawnEffect");

        // The overhead bars are placed only while something moves.
        ProxyUtil.MasterProxy?.MasterIsMoving = true;
    }

    public override void OnDespawn()
    {
        CancelWaits();
        _push = Vector3.Zero;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _locomotion = new PlayerLocomotion(Animator);
        _agent = Require.Found(GetComponent<WalkAgent>(), "_navMeshAgent is null. " + Name)!;
        if (_agent is null)
        {
            return;
        }

        _agent.UpdateRotation = false;
        _normalAttack = Require.Found(GetComponent<NormalAttack>(), "_normalAttack is null. " + Name)!;
        _player = Require.Found(GetComponent<Player>(), "_character is null. " + Name)!;
        _skillInfo = Require.Found(GetComponent<SkillInfo>(), "_skillInfo is null. " + Name)!;
        Require.That(GetComponent<AnimatorStateEventSystem>(), "_animatorStateEventSystem is null. " + Name);
        _stateMachine = Require.Found(GetComponent<StateMachine>(), "_stateMachine is null. " + Name);
    }

    protected override void OnFrame()
    {
        bool hasChanged = _curState != _nextState && ChangeState();
        switch (_curState)
        {
            case PlayerState.SPAWN when !hasChanged:
                IdleAfter(MyAnimatorState.SPAWN);
                break;
            case PlayerState.HIT_REACT when !hasChanged:
                IdleAfter(MyAnimatorState.HIT_REACT);
                break;
            case PlayerState.HIT_LIFT when !hasChanged:
                IdleAfter(MyAnimatorState.HIT_LIFT);
                break;
            case PlayerState.MOVE:
                SteerToDestination();
                break;
            case PlayerState.MOVE_TO_ATTACK:
                CloseIn();
                break;
            case PlayerState.COMBAT_SKILL when !hasChanged && AnimatorIdles:
                _skillIsMovable = false;
                Request(PlayerState.IDLE);
                break;
        }

        ProxyUtil.MasterProxy?.MasterIsMoving = _curState != PlayerState.IDLE;
        NoteFight();
    }

    protected override void OnDestroy() => CancelWaits();

    private void Request(PlayerState state)
    {
        if (!IsMorphing)
        {
            _nextState = state;
        }
    }

    private bool ChangeState()
    {
        if (_curState == PlayerState.COMBAT_SKILL)
        {
            if (!AnimatorIdles)
            {
                return false;
            }

            Messenger.SendNodeMsg(Node, "CombatSkillDone", _combatStateHash);
            _skillIsMovable = false;
        }

        Enter(_nextState);
        _curState = _nextState;
        return true;
    }

    private void Enter(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.IDLE:
                MasterReports.Stop(Transform);
                _combatStateHash = 0;
                _agent.IsStopped |= _agent.IsOnMesh;
                _locomotion.DoIdle();
                MountLocomotion?.DoIdle();
                break;
            case PlayerState.MOVE or PlayerState.MOVE_BY_JOYPAD or PlayerState.MOVE_TO_ATTACK:
                _locomotion.DoMove(1);
                MountLocomotion?.DoMove(1);
                break;
            case PlayerState.COMBAT_SKILL:
                _locomotion.DoIdle();
                Messenger.SendNodeMsg(Node, "CombatSkillOn", _combatStateHash);
                _locomotion.DoCombatSkill(_combatStateHash);
                break;
            case PlayerState.MORPH_SKILL:
                _locomotion.DoIdle();
                Facade.SendNotification(NotiConst.SKILL, _player, "StartMorphSkill");
                _agent.IsStopped = true;
                break;
            case PlayerState.HIT_REACT or PlayerState.HIT_LIFT:
                _locomotion.DoIdle();
                _agent.IsStopped = true;
                break;
        }
    }

    private void IdleAfter(MyAnimatorState state)
    {
        if (AnimatorUtil.AnimatorFinished(Animator, state.Hash))
        {
            Request(PlayerState.IDLE);
        }
    }

    // Timers outlive scenes: a walk or a cast that waited here must not begin in the next one.
    private void CancelWaits()
    {
        RemoveWalkTimers();
        TimerUtil.Remove(ref _dismountTimer);
    }
}
