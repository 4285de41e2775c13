/*
 * Takes calls such as Move, SyncAnimator, UseSkill and Die and turns them into legs to walk, a
 * pending state, or both, which OnFrame and OnAnimationMove work off later. There is one pending
 * slot, so a later request replaces an earlier one until death is in it. Lifts, deaths and
 * animator parameters other than attack and rest reach the animator at once. OnCreate has to find
 * the animator, agent and monster before the requests can take full effect.
 */
using Engine.Animation;
using Engine.Navigation;
using Engine.Pooling;

namespace Client.Monsters;

/// <summary>
/// Plays what the server decides for a monster. A request only fills a pending slot; each frame the controller takes it
/// if the animation allows, so that no blow or skill is cut short by the network. This file holds the requests.
/// </summary>
public sealed partial class MonsterRemoteController : MonsterController, IAnimationMoveListener, IPoolListener
{
    private const float LiftEntryTime = 0.4f;
    private const float DespawnBlendSeconds = 0.1f;

    private Animator? _animator;
    private WalkAgent? _agent;
    private Monster? _monster;
    /// <summary>
    /// Makes HitReact do nothing. It is lowered by ReadyForSkill, on leaving an attack and on
    /// despawning.
    /// </summary>
    private bool _isReadyForSkill;

    public void Move(Vector3 dst, float targetHeading)
    {
        // Moves the point onto the mesh; a destination that has no place there is dropped.
        if (NavMeshUtil.SamplePosition(ref dst))
        {
            Offer(new Leg(dst, Facing(targetHeading)));
            // In RUN no request is needed, since KeepRunning picks up the offered leg by itself.
            if (_state != MonsterActionState.RUN)
            {
                SetState(MonsterActionState.RUN);
            }
        }
    }

    /// <summary>
    /// Attack and rest are states of their own and have to wait their turn, and switching either
    /// off asks for IDLE. Any other parameter goes straight to the animator.
    /// </summary>
    public void SyncAnimator(string animatorParamName, bool animatorParamValue, float heading, Vector3 pos, float toHeading, Vector3 toPos)
    {
        int parameter = NameHash.Of(animatorParamName);
        bool isAttack = parameter == MyAnimatorState.ATTACK.Hash;
        if (!isAttack && parameter != MyAnimatorState.XIU_XIAN.Hash)
        {
            SetAt(pos, heading, parameter, animatorParamValue);
        }
        else if (!animatorParamValue)
        {
            SetState(MonsterActionState.IDLE);
        }
        else if (isAttack)
        {
            AttackAt(pos, heading);
        }
        else
        {
            RestAt(pos, heading);
        }
    }

    /// <summary>While it is ready, it does not flinch.</summary>
    public void ReadyForSkill(bool ready, float heading, Vector3 pos)
    {
        // Set before the position is checked, so it holds even when the point is off the mesh.
        _isReadyForSkill = ready;
        if (!NavMeshUtil.SamplePosition(ref pos))
        {
            return;
        }

        switch (WayTo(pos))
        {
            case Way.Ahead:
                Move(pos, heading);
                break;
            case Way.Done:
                TurnAtOnce(heading);
                break;
        }
    }

    public void UseSkill(int skillID, float heading)
    {
        // Comes first, because it forgets the legs that would otherwise carry the monster on
        // during the skill.
        StopMoving();
        TurnAtOnce(heading);
        if (PrepareSkill(skillID) && _state != MonsterActionState.SKILL && _state != MonsterActionState.DEATH)
        {
            // Setting the state itself passes over TryLeave, so the skill needn't wait for an
            // attack or a rest to end.
            _state = MonsterActionState.IDLE;
            SetState(MonsterActionState.SKILL);
        }
    }

    public void SetTarget(Entity? target)
    {
        if (target.IsAlive() && _monster is not null)
        {
            _monster.StruckAt = Time.Now;
            // The first target is kept while it is there; later ones only renew the time above.
            _monster.AttackTargetEntity ??= target;
        }
    }

    /// <summary>
    /// Ignored while the monster prepares a skill, runs, attacks or dies, whether now or as the
    /// pending state.
    /// </summary>
    public void HitReact(bool isLift)
    {
        if (_isReadyForSkill || IsOrWillBe(MonsterActionState.RUN) || IsOrWillBe(MonsterActionState.ATTACK) || IsOrWillBe(MonsterActionState.DEATH))
        {
            return;
        }

        if (isLift)
        {
            // A lift is played without a change of state. While it shows, IsReeling keeps KeepIdle
            // from ending it and RUN from being entered.
            AnimatorUtil.PlayAnimatorState(_animator, MyAnimatorState.HIT_LIFT.Hash, 0, LiftEntryTime);
            _animator?.Evaluate(0);
        }
        else
        {
            _pending = MonsterActionState.HIT_REACT;
        }
    }

    public override void BeatBack(Vector3 backPos, float backToHeading)
    {
        if (IsAt(backPos))
        {
            IsBeatBack = false;
            Offer(Leg.None);
            return;
        }

        if (StartSlide(backPos, backToHeading))
        {
            MarkMoving();
        }

        // Dropped even if the slide could not start, so the monster won't set out for a
        // destination from before the blow. The leg being walked stays.
        _nextLeg = Leg.None;
    }

    public void Die()
    {
        if (_animator is null)
        {
            return;
        }

        // Comes before the death is played, so that no flag raised earlier is still up beside it.
        ResetParameters();
        AnimatorUtil.PlayAnimatorState(_animator, MyAnimatorState.DEATH.Hash);
        ForgetDestinations();
        SetState(MonsterActionState.DEATH);
    }

    /// <summary>
    /// Does nothing in idle or around the spawn, so legs and animator flags are left as they are
    /// then.
    /// </summary>
    public void StopMoving()
    {
        if (_state == MonsterActionState.IDLE || IsOrWillBe(MonsterActionState.SPAWN))
        {
            return;
        }

        _leg = _nextLeg = Leg.None;
        // TryEnter refuses IDLE while more than one corner is left.
        _corners.Clear();
        RaiseOnly(MyAnimatorState.IDLE);
        SetState(MonsterActionState.IDLE);
    }

    /// <summary>Makes the state pending. Death is final.</summary>
    public void SetState(MonsterActionState state)
    {
        if (!IsOrWillBe(MonsterActionState.DEATH))
        {
            _pending = state;
        }
    }

    void IPoolListener.OnSpawn()
    {
    }

    /// <summary>
    /// Writes the slots directly, because SetState would refuse after a death and the body is used
    /// again. The next frame goes from IDLE to NULL, where the monster waits for its first request.
    /// </summary>
    void IPoolListener.OnDespawn()
    {
        (_state, _pending, _isReadyForSkill) = (MonsterActionState.IDLE, MonsterActionState.NULL, false);
        ForgetDestinations();
        _corners.Clear();
        ForgetSkill();
        AnimatorUtil.CrossAnimatorState(_animator, MyAnimatorState.IDLE.Hash, DespawnBlendSeconds);
    }

    protected override void OnCreate()
    {
        if (!Require.That(_animator = GetComponent<Animator>(), $"_animator is null. _transform:{Name}"))
        {
            return;
        }

        _animator.LogsWarnings = false;
        // The fields are filled inside the conditions, so a missing agent also leaves the monster
        // unset and the state at NULL.
        if (Require.That(_agent = GetComponent<WalkAgent>(), $"_navMeshAgent is null. _transform:{Name}")
            && Require.That(_monster = GetComponent<Monster>(), $"_monster is null. _transform:{Name}"))
        {
            _state = MonsterActionState.IDLE;
        }
    }

    /// <summary>
    /// A point that no way leads to cancels the attack. One that is off the mesh does not: the
    /// monster then attacks from where it stands.
    /// </summary>
    private void AttackAt(Vector3 position, float heading)
    {
        if (NavMeshUtil.SamplePosition(ref position))
        {
            switch (WayTo(position))
            {
                case Way.None:
                    return;
                case Way.Ahead:
                    Offer(new Leg(position, Facing(heading)));
                    break;
                case Way.Done:
                    TurnAtOnce(heading);
                    break;
            }
        }

        SetState(MonsterActionState.ATTACK);
    }

    /// <summary>
    /// Rest is requested only when the monster is at the place already; farther off it just walks
    /// there.
    /// </summary>
    private void RestAt(Vector3 position, float heading)
    {
        if (WalkOrStay(position, heading) == Way.Done)
        {
            SetState(MonsterActionState.XIU_XIAN);
        }
    }

    private void SetAt(Vector3 position, float heading, int parameter, bool value)
    {
        // A dying monster takes no more parameters, since one of them could pull the animator out
        // of the death.
        if (_animator is null || IsOrWillBe(MonsterActionState.DEATH))
        {
            return;
        }

        _animator.SetBool(parameter, value);
        if (WalkOrStay(position, heading) == Way.Done)
        {
            TurnAtOnce(heading);
        }
    }

    /// <summary>
    /// Covers the slide and both legs, but not the corners; OnDespawn clears those itself.
    /// </summary>
    private void ForgetDestinations()
    {
        (IsBeatBack, BeatBackPos) = (false, Vector3.Zero);
        _leg = _nextLeg = Leg.None;
    }

    /// <summary>
    /// Without a monster the id 0 is reported.
    /// </summary>
    private void MarkMoving() => ProxyUtil.MonsterProxy?.SetMonsterIsMoving(_monster?.ObjID ?? 0);

    private void MarkStopped() => ProxyUtil.MonsterProxy?.SetMonsterIsStopped(_monster?.ObjID ?? 0);
}
