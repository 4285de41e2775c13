using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Players;

/// <summary>Where a character is going, and whether it stops there or only passes.</summary>
public readonly record struct MoveDst(Vector3 Dst, bool IsStop);

/// <summary>
/// The state machine of every player whom this client does not steer. This half takes the requests: they write the next state
/// only, which the frame step then applies.
/// </summary>
public sealed partial class PlayerControl : EntityControl
{
    public const float SQR_DISTANCE = 0.0001f;

    private const float AttackFade = 0.2f;

    private readonly WalkPath _path = new();
    private WalkAgent _agent = null!;
    private Player _player = null!;
    private StateMachine? _mind;
    private PlayerLocomotion _rider = null!;
    private PlayerLocomotion? _mountLegs;
    private int _mountID;
    private PlayerState _preState = PlayerState.NULL;
    private PlayerState _curState = PlayerState.NULL;
    private PlayerState _nextState = PlayerState.SPAWN;
    private bool _skillMoves;
    private int _skillState;
    private float _skillMovesUntil = 1;
    private bool _isNormalAttack;
    private MoveDst? _destination;
    private Quaternion _arrivalFacing = Quaternion.Identity;

    /// <summary>Where it stands or is about to; null while it is on its way.</summary>
    public Vector3? Place => _curState != PlayerState.MOVE ? Transform.Position : _destination is { IsStop: true, Dst: var end } ? end : null;

    public void Init(PlayerInfo? playerInfo)
    {
        if (playerInfo?.BasicInfo is not { } basicInfo)
        {
            LogManager.LogError((playerInfo is null ? "Init failed. playerInfo is null. _transform:" : "Init failed. basicInfo is null. _transform:") + Name);
            return;
        }

        var position = basicInfo.CurPosition;
        if (!NavMeshUtil.SamplePosition(ref position))
        {
            LogManager.LogAlertDebug($"SamplePosition failed. curPosition:{position.ToText()}");
        }

        LogManager.LogDebug($"Init player. curPosition:{position.ToText()}");
        Transform.SetPositionAndRotation(position, Quaternion.Euler(0, basicInfo.CurHeading, 0));
        if (GetComponent<WalkAgent>() is not { } agent)
        {
            LogManager.LogError("navMeshAgent is null." + Name);
            return;
        }

        agent.Enabled = true;
        agent.Warp(position);
        Node.Layer = Layers.PLAYER;
    }

    /// <summary>A transformation lets only forced requests through.</summary>
    public void SetState(PlayerState state, bool forceChange = false)
    {
        if (forceChange || (_curState != PlayerState.MORPH_SKILL && _nextState != PlayerState.MORPH_SKILL))
        {
            _nextState = state;
        }
    }

    public bool IsCurState(PlayerState state) => _curState == state;

    public void ForceIdle()
    {
        _destination = null;
        SetState(PlayerState.IDLE, forceChange: true);
    }

    /// <summary>A move that this client's own graph asks for.</summary>
    public void Move(Vector3 dst, bool isStop)
    {
        _destination = new MoveDst(dst, isStop);
        if (_curState is not (PlayerState.MOVE or PlayerState.COMBAT_SKILL) && !_skillMoves)
        {
            SetState(PlayerState.MOVE);
        }
    }

    /// <summary>A move or a stop that the server reports.</summary>
    public void SyncMove(bool isStop, Vector3 dst, float heading)
    {
        _destination = new MoveDst(dst, isStop);
        _arrivalFacing = Quaternion.Euler(0, heading, 0);
        if (_curState == PlayerState.MORPH_SKILL || _skillMoves)
        {
            return;
        }

        if (_curState == PlayerState.MOVE)
        {
            // It has arrived in the last frame and only asked to stand: it would stand with this report in hand.
            _nextState = _nextState == PlayerState.IDLE ? PlayerState.MOVE : _nextState;
        }
        else if (_curState == PlayerState.COMBAT_SKILL)
        {
            _player.AttackTargetPos = isStop ? _player.AttackTargetPos : dst;
        }
        else if (isStop && _preState == PlayerState.COMBAT_SKILL && SqrDistanceTo(dst) < Step * Step)
        {
            _agent.Warp(dst);
        }
        else
        {
            SetState(PlayerState.MOVE);
        }
    }

    public void StopMoving()
    {
        if (_curState != PlayerState.SPAWN && _nextState != PlayerState.SPAWN)
        {
            Rest();
        }
    }

    /// <param name="exitTime">Not used: the skill's row says how long it moves.</param>
    public void ApplyCombatSkill(int combatStateNameHash, int skillID, float exitTime) =>
        BeginSkill(combatStateNameHash, MetaDataManager.Instance.GetSkillMetaData(skillID));

    public void DoMorphSkill() => SetState(PlayerState.MORPH_SKILL);

    public void ReadyToFinishMorphSkill()
    {
        if (IsActiveAndEnabled)
        {
            _rider.ForceDeactivate();
            AppFacade.Instance.SendNotification(NotiConst.SKILL, _player, "FinishMorphSkill");
            ForceIdle();
        }
    }

    /// <summary>Plays a cast that the server reports.</summary>
    public void ReleaseSkill(int skillID, float heading, Vector3 targetPos)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } skill)
        {
            return;
        }

        Transform.LocalEulerAngles = new Vector3(0, heading, 0);
        if (skill.CallID >= 1)
        {
            DoMorphSkill();
            StopAgent();
            return;
        }

        if (_player.Alive()?.EntitySkillInfo is not { } skills)
        {
            return;
        }

        _isNormalAttack = skills.IsNormalAttack(skillID);
        if (SkillUtil.GetFirstSkillStateName(skillID) is not { Length: > 0 } state)
        {
            LogManager.LogAlertDebug($"firstSkillStateName is null or empty. skillID:{skillID}");
            return;
        }

        if (_isNormalAttack)
        {
            Animator.CrossFadeByFraction(state, AttackFade, normalizedTime: 0);
        }
        else
        {
            BeginSkill(NameHash.Of(state), skill);
        }

        RecordSkillTarget(skillID, _player.AttackTargetEntity.Alive()?.Transform.Position ?? targetPos);
    }

    /// <summary>Keeps the point at which an area skill is aimed, for the events of its timeline.</summary>
    public void RecordSkillTarget(int skillID, Vector3 targetPos)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is { rangeType: 2 } && SkillUtil.GetFirstSkillStateName(skillID) is { Length: > 0 } state
            && targetPos != Vector3.Zero && EntityUtil.GetEntitySkillInfo(_player.ObjID) is { } skills)
        {
            skills.SkillTargetPositionDict[NameHash.Of(state)] = targetPos;
        }
    }

    /// <param name="backToHeading">Not used: it faces the way from which it was pushed.</param>
    public void BeatBack(Vector3 backPos, float backToHeading)
    {
        var pushedFrom = (Transform.Position - backPos).Flat;
        if (pushedFrom.LengthSquared() >= SQR_DISTANCE)
        {
            Transform.Forward = pushedFrom.Normalized;
            NavMeshUtil.SamplePosition(ref backPos);
            Recoil.Throw(_player, backPos);
        }
    }

    public void Revive()
    {
        Resume();
        var effect = new SpawnEffectParam("FX_Revive_01", Transform.Position, Transform.Rotation, IsSingle: false, EffectPrefab: null, Parent: null, Time: 0);
        AppFacade.Instance.SendNotification(NotiConst.EFFECT, effect, "SpawnEffect");
    }

    /// <summary>Back to standing, or to sitting on its mount.</summary>
    public void Resume()
    {
        SetState(PlayerState.IDLE);
        if (!Rides)
        {
            _rider.ForceIdle(useCrossFade: false);
        }
        else if (MountItem.Find(_player.MountID) is { } mount)
        {
            Animator.Play(mount.RidingState);
            MountLegs()?.ForceIdle(useCrossFade: false);
        }

        Enabled = true;
    }

    public void SetAIEnable(bool enable) => _mind.Alive()?.Enabled = enable;

    public void ClearMountLocomotion() => _mountLegs = null;

    protected override void OnCreate()
    {
        base.OnCreate();
        _rider = new PlayerLocomotion(Animator);
        _agent = Beside<WalkAgent>("_navMeshAgent is null. ")!;
        _player = Beside<Player>("_character is null. ")!;
        _mind = Beside<StateMachine>("_stateMachine is null. ");
    }

    public override void OnDespawn()
    {
        base.OnDespawn();
        (_preState, _curState, _nextState) = (PlayerState.NULL, PlayerState.NULL, PlayerState.SPAWN);
        (_mountID, _skillMoves, _skillState, _skillMovesUntil) = (0, false, 0, 1);
        (_destination, _arrivalFacing) = (null, Quaternion.Identity);
    }

    private T? Beside<T>(string whenMissing) where T : Component
    {
        var component = GetComponent<T>();
        if (component is null)
        {
            LogManager.LogError(whenMissing + Name);
        }

        return component;
    }

    private void BeginSkill(int state, SkillMetaData? skill)
    {
        SetState(PlayerState.COMBAT_SKILL);
        _skillState = state;
        if (skill is not null)
        {
            (_skillMoves, _skillMovesUntil) = (skill.isMove == 1, skill.exitTime);
        }
    }

    private void Rest()
    {
        _destination = null;
        SetState(PlayerState.IDLE);
    }
}
