/*
 * Runs the monster's states frame by frame. OnFrame compares the current state with the pending
 * one, asks TryLeave and then TryEnter, and only when both agree makes the pending state current.
 * Step then does the work of the current state and often makes IDLE pending itself, which the next
 * frame takes up. Most decisions rest on what the animator shows, so the state can lag behind a
 * request. Skills need PrepareSkill before the state is entered, because StartSkill and Step read
 * the names it stores.
 */
using static Client.Monsters.MonsterActionState;

namespace Client.Monsters;

public enum MonsterActionState
{
    /// <summary>
    /// The state of a new controller before OnCreate, and what a despawn leaves pending. Step does
    /// nothing in it.
    /// </summary>
    NULL,
    SPAWN,
    IDLE,

    /// <summary>Whatever the monster does at leisure.</summary>
    XIU_XIAN,
    RUN,
    WALK,
    ATTACK,
    SKILL,
    HIT_REACT,
    HIT_LIFT,
    HOLDERSO,
    DEATH,
}

// The state machine: when a state may be left, what entering one does, and what it does in every frame.
public sealed partial class MonsterRemoteController
{
    private const float RestIsOver = 0.99f;
    private const float BlowIsOver = 0.8f;

    /// <summary>
    /// Hashes of the states listed for the latest prepared skill. KeepIdle leaves the animator
    /// alone while it shows one of them.
    /// </summary>
    private readonly List<int> _skillStates = [];
    private MonsterActionState _state;
    private MonsterActionState _pending = SPAWN;
    private MonsterAnimatorController? _description;
    private string? _firstSkillState;
    /// <summary>
    /// Hash of the state whose end ends the skill; 0 after ForgetSkill, so that the end is handled
    /// once.
    /// </summary>
    private int _lastSkillState;

    private bool IsBlending => _animator?.IsInTransition() ?? false;

    private float Progress => _animator?.CurrentState().NormalizedTime ?? 0;

    private int ShownState => _animator?.CurrentState().NameHash ?? 0;

    private bool IsReeling =>
        Shows(MyAnimatorState.HIT_REACT) || Shows(MyAnimatorState.HIT_LIFT) || Shows(MyAnimatorState.HIT_LIFT_DOWN) || Shows(MyAnimatorState.GET_UP);

    private bool IsStriding => Shows(MyAnimatorState.RUN) || Shows(MyAnimatorState.WALK);

    protected override void OnFrame()
    {
        // The order matters: TryEnter has effects and must not run while the old state holds on. A
        // refused request stays pending and is tried again in the next frame, unless another
        // replaces it. A rest shown at 0.5 with RUN pending refuses until 0.99.
        bool changed = _state != _pending && TryLeave() && TryEnter();
        _state = changed ? _pending : _state;
        if (_animator is not null)
        {
            Step(changed);
        }

        // This override replaces the base OnFrame, so without this call a blow would no longer
        // push the monster back.
        UpdateBeatBackPos();
    }

    /// <summary>
    /// Answers whether the current state may end, and lowers its animator flag if so. Rest and
    /// attack give way to death at once; otherwise they wait for blends and for 0.99 or 0.8 of
    /// their animation. States without a case can be left in any frame.
    /// </summary>
    private bool TryLeave()
    {
        switch (_state)
        {
            case XIU_XIAN when _pending != DEATH && (IsBlending || Shows(MyAnimatorState.XIU_XIAN) && Progress < RestIsOver):
            case SKILL when IsBlending || !Shows(MyAnimatorState.IDLE):
            case ATTACK when _pending != DEATH && (IsBlending || Shows(MyAnimatorState.RUN) || Shows(MyAnimatorState.ATTACK) && Progress < BlowIsOver):
                return false;
            case XIU_XIAN:
                Set(MyAnimatorState.XIU_XIAN, false);
                break;
            case SKILL:
                _firstSkillState = null;
                break;
            case ATTACK:
                Set(MyAnimatorState.ATTACK, false);
                // Ends the immunity to flinching that ReadyForSkill gave.
                _isReadyForSkill = false;
                break;
        }

        return true;
    }

    /// <summary>
    /// Runs once TryLeave has agreed, and may still refuse. States without a case, such as SPAWN
    /// and DEATH, are entered with no further action.
    /// </summary>
    private bool TryEnter()
    {
        switch (_pending)
        {
            // More than one corner means that a path is still being walked, so idling waits.
            // StopMoving clears the corners for this reason.
            case IDLE when _corners.Count > 1:
            case RUN when IsReeling:
                return false;
            case IDLE:
                MarkStopped();
                break;
            case XIU_XIAN or ATTACK when _animator is not null:
                RaiseOnly(MyAnimatorState.IDLE);
                MarkStopped();
                break;
            case RUN when _animator is not null:
                // Only idle is raised here; KeepRunning raises MOVE once it knows that there is a
                // way to go.
                RaiseOnly(MyAnimatorState.IDLE);
                MarkMoving();
                break;
            case SKILL:
                StartSkill();
                break;
            case HIT_REACT:
                Set(MyAnimatorState.HIT_REACT, true);
                break;
            case HIT_LIFT:
                Set(MyAnimatorState.HIT_LIFT, true);
                break;
        }

        return true;
    }

    // In the frame of a change the animator has not moved yet, so what it shows says nothing of the new state.
    private void Step(bool justEntered)
    {
        switch (_state)
        {
            case SPAWN:
                IdleAfter(MyAnimatorState.SPAWN, justEntered);
                break;
            case IDLE:
                KeepIdle();
                break;
            case XIU_XIAN:
                // The flag waits for arrival, so the monster doesn't start to rest while its
                // destination is still ahead.
                if (HasArrived)
                {
                    Set(MyAnimatorState.XIU_XIAN, true);
                }

                IdleAfter(MyAnimatorState.XIU_XIAN, justEntered);
                break;
            case RUN:
                KeepRunning();
                break;
            case ATTACK when HasArrived:
                Set(MyAnimatorState.ATTACK, true);
                // Requested already as the blow starts; TryLeave holds the attack until 0.8 of it
                // has been shown.
                SetState(IDLE);
                break;
            // Only the last state of the skill counts, so one made of several states plays
            // through. TryLeave then waits until the animator shows idle.
            case SKILL when !justEntered && !IsBlending && ShownState == _lastSkillState && Progress > BlowIsOver:
                ForgetSkill();
                RaiseOnly(MyAnimatorState.IDLE);
                SetState(IDLE);
                break;
            case HIT_REACT:
                IdleAfter(MyAnimatorState.HIT_REACT, justEntered);
                break;
            case HIT_LIFT:
                IdleAfter(MyAnimatorState.GET_UP, justEntered);
                break;
        }
    }

    /// <summary>
    /// Ends a state whose animation is no longer shown. The frame of entry is left out, since the
    /// animation can't have begun by then.
    /// </summary>
    private void IdleAfter(MyAnimatorState state, bool justEntered)
    {
        if (!justEntered && !Shows(state))
        {
            SetState(IDLE);
        }
    }

    /// <summary>
    /// Brings the animator back when it has settled in something else, such as a run that has
    /// ended. Flinches, deaths, attacks and skill states are left to finish.
    /// </summary>
    private void KeepIdle()
    {
        bool isOccupied = IsReeling || Shows(MyAnimatorState.DEATH) || Shows(MyAnimatorState.DEATH_DOWN) || Shows(MyAnimatorState.ATTACK)
            || _skillStates.Contains(ShownState);
        if (!IsBlending && !Shows(MyAnimatorState.IDLE) && !isOccupied)
        {
            RaiseOnly(MyAnimatorState.IDLE);
        }
    }

    /// <summary>
    /// Stores what StartSkill and Step need. False means that the skill is unknown or has no first
    /// or last state name, and UseSkill then does not enter SKILL.
    /// </summary>
    private bool PrepareSkill(int skillID)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } skill)
        {
            return false;
        }

        _skillStates.Clear();
        foreach (string name in skill.firstAct ?? [])
        {
            if (string.IsNullOrEmpty(name))
            {
                LogManager.LogError($"skillStateName is null or empty. skillStateName:{name}; skillID{skillID}.");
            }
            else
            {
                _skillStates.Add(NameHash.Of(name));
            }
        }

        if (SkillUtil.GetFirstSkillStateName(skillID) is not { Length: > 0 } first || SkillUtil.GetLastSkillStateName(skillID) is not { Length: > 0 } last)
        {
            return false;
        }

        (_firstSkillState, _lastSkillState) = (first, NameHash.Of(last));
        return true;
    }

    /// <summary>
    /// Idle is raised first, because the parameter that starts the skill is looked up by the idle
    /// state and the first state of the skill. The monster's animator description is fetched on
    /// first use and kept.
    /// </summary>
    private void StartSkill()
    {
        if (_animator is null || _monster is null || !Require.That(_monster.EntityBasicInfo, $"entityBasicInfo is null. _monster:{Name}"))
        {
            return;
        }

        var basicInfo = _monster.EntityBasicInfo as MonsterBasicInfo;
        if (!Require.That(basicInfo, $"monsterBasicInfo is null. _monster:{Name}"))
        {
            return;
        }

        RaiseOnly(MyAnimatorState.IDLE);
        if (ProxyUtil.MonsterProxy is not { } monsters || !Require.That(
            _description ??= monsters.GetMonsterAnimatorController(basicInfo.MetaID), $"_monsterAnimatorController is null. monsterMetaID:{basicInfo.MetaID}"))
        {
            return;
        }

        string? parameter = _description?.FindParameter(MyAnimatorState.IDLE.Hash, NameHash.Of(_firstSkillState));
        if (Require.That(parameter, $"Play skill state failed. _curSkillStateName:{_firstSkillState}"))
        {
            _animator.SetBool(parameter, true);
        }
        else
        {
            // Nothing will play, so the monster is reported as standing.
            MarkStopped();
        }
    }

    private void ForgetSkill() => (_firstSkillState, _lastSkillState) = (null, 0);

    /// <summary>
    /// A request may wait for several frames, so guards must look at both slots.
    /// </summary>
    private bool IsOrWillBe(MonsterActionState state) => _state == state || _pending == state;

    private bool Shows(MyAnimatorState state) => ShownState == state.Hash;

    private void Set(MyAnimatorState parameter, bool value) => _animator?.SetBool(parameter.Hash, value);

    /// <summary>
    /// Clearing first keeps two flags from being up together, for instance MOVE and IDLE.
    /// </summary>
    private void RaiseOnly(MyAnimatorState parameter)
    {
        ResetParameters();
        Set(parameter, true);
    }

    private void ResetParameters()
    {
        var parameters = _animator?.Parameters ?? [];
        for (int i = 0; i < parameters.Count; i++)
        {
            _animator!.SetBool(parameters[i].Hash, false);
        }
    }
}
