using Engine.Animation;

namespace Client.Players;

// The frame step, which changes and updates the state, and the movement step.
public sealed partial class PlayerControl : IAnimationMoveListener
{
    private const float StandingSpeed = 0.001f;

    private bool Rides => _player.MountID != 0 && _player.PlayerBasicInfo is { IsRiding: true };

    private float Step => _agent.Speed * Time.Delta;

    // A hidden character's animator rests, so that no clip ever ends. What waits for one goes on at once, or it would never walk again.
    private bool IsAnimated => Animator.Enabled;

    private bool SkillHasEnded => !IsAnimated || (!Animator.IsInTransition() && Animator.CurrentState().NameHash == MyAnimatorState.IDLE.Hash);

    void IAnimationMoveListener.OnAnimationMove(Animator animator)
    {
        if (IsActiveAndEnabled)
        {
            Advance();
        }
    }

    protected override void OnFrame()
    {
        bool hasChanged = _curState != _nextState && ChangeState();
        UpdateState(hasChanged);
        if (!IsAnimated)
        {
            Advance();
        }
    }

    private bool ChangeState()
    {
        if (_curState == PlayerState.COMBAT_SKILL)
        {
            if (!SkillHasEnded)
            {
                return false;
            }

            EndSkill();
        }

        if (ProxyUtil.PlayerProxy is not { } players)
        {
            return false;
        }

        var next = _nextState;
        if (next == PlayerState.IDLE)
        {
            players.SetPlayerIsStopped(_player.ObjID);
        }
        else
        {
            players.SetPlayerIsMoving(_player.ObjID);
        }

        Enter(next);
        (_preState, _curState) = (_curState, next);
        return true;
    }

    private void Enter(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.IDLE:
                (_skillState, _skillMoves) = (0, false);
                StopAgent();
                _rider.DoIdle();
                MountLegs()?.DoIdle();
                break;
            case PlayerState.MOVE:
                _rider.DoMove(1);
                MountLegs()?.DoMove(1);
                break;
            case PlayerState.COMBAT_SKILL:
                // Cast straight from a walk, the skill would run on into "Move", and its end, which is "Idle", never come.
                _rider.DoIdle();
                Messenger.SendNodeMsg(Node, MessageNameEunm.CombatSkillOn, _skillState);
                AnimatorUtil.PlayAnimatorState(Animator, IsAnimated ? _skillState : MyAnimatorState.IDLE.Hash);
                break;
            case PlayerState.MORPH_SKILL:
                AppFacade.Instance.SendNotification(NotiConst.SKILL, _player, "StartMorphSkill");
                StopAgent();
                break;
            case PlayerState.HIT_REACT or PlayerState.HIT_LIFT:
                StopAgent();
                break;
        }
    }

    private void UpdateState(bool hasJustBegun)
    {
        switch (_curState)
        {
            case PlayerState.MOVE when _destination is { } destination:
                FaceNextCorner(destination.Dst);
                break;
            case PlayerState.MOVE when _nextState == PlayerState.MOVE:
                Rest();
                break;
            case PlayerState.SPAWN when !hasJustBegun:
                RestAfter(MyAnimatorState.SPAWN.Hash);
                break;
            case PlayerState.HIT_REACT when !hasJustBegun:
                RestAfter(MyAnimatorState.HIT_REACT.Hash);
                break;
            case PlayerState.HIT_LIFT when !hasJustBegun:
                RestAfter(MyAnimatorState.HIT_LIFT.Hash);
                break;
            case PlayerState.COMBAT_SKILL when !hasJustBegun && SkillHasEnded:
                _rider.DoIdle();
                EndSkill();
                Rest();
                break;
        }
    }

    private void RestAfter(int state)
    {
        if (!IsAnimated || AnimatorUtil.AnimatorFinished(Animator, state))
        {
            Rest();
        }
    }

    private void EndSkill()
    {
        Messenger.SendNodeMsg(Node, MessageNameEunm.CombatSkillDone, _skillState);
        _skillMoves = false;

        // Or the next leap would set out for where this one ended, until its own first report comes.
        _player.AttackTargetPos = Vector3.Zero;
    }

    private void FaceNextCorner(Vector3 destination)
    {
        if (NavMeshUtil.CalculatePath(Transform, destination, _path) is { Corners: [_, var corner, ..] } && (corner - Transform.Position).Flat is var way && way != Vector3.Zero)
        {
            Transform.Forward = way.Normalized;
        }
    }

    private void Advance()
    {
        if (_curState == PlayerState.IDLE || ProxyUtil.MapProxy is not { } map
            || (_curState is PlayerState.HIT_REACT or PlayerState.HIT_LIFT && !map.IsSingleCopy))
        {
            return;
        }

        if (_curState == PlayerState.MOVE || MathUtil.ApproximatelyEqual(_agent.Speed, 0, StandingSpeed))
        {
            if (_destination is { } destination && StepTowards(destination.Dst))
            {
                Transform.Rotation = _arrivalFacing;
                Arrive();
            }
        }
        else if (_curState == PlayerState.COMBAT_SKILL)
        {
            AdvanceInSkill();
        }
    }

    // A cast that has come in meanwhile is not lost to the arrival.
    private void Arrive()
    {
        if (_nextState == PlayerState.COMBAT_SKILL)
        {
            _destination = null;
        }
        else
        {
            StopMoving();
        }
    }

    private void AdvanceInSkill()
    {
        if (!_skillMoves)
        {
            if (!_isNormalAttack && Animator.DeltaPosition != Vector3.Zero)
            {
                _agent.Move(Animator.DeltaPosition);
            }
        }
        else if (_destination is var (point, isStop) && Animator.CurrentState().NormalizedTime <= _skillMovesUntil)
        {
            Transform.LookAt(point with { Y = Transform.Position.Y });
            if (StepTowards(point) && isStop)
            {
                Transform.Rotation = _arrivalFacing;
            }
        }
    }

    /// <summary>Straight ahead; true when the point was within this frame's step, and it now stands on it.</summary>
    private bool StepTowards(Vector3 point)
    {
        float step = Step;
        bool arrives = step * step >= SqrDistanceTo(point);
        if (arrives)
        {
            _agent.Warp(point);
        }
        else
        {
            _agent.Move(Transform.Forward * step);
        }

        return arrives;
    }

    private float SqrDistanceTo(Vector3 point) => (point - Transform.Position).Flat.LengthSquared();

    private void StopAgent()
    {
        if (_agent.IsOnMesh)
        {
            _agent.IsStopped = true;
        }
    }

    /// <summary>The driver of the mount on which it sits, if any.</summary>
    private PlayerLocomotion? MountLegs()
    {
        if (!Rides || _player.MountTF is not { } mount)
        {
            return null;
        }

        if (_mountLegs is null || _mountID != _player.MountID)
        {
            (_mountID, _mountLegs) = (_player.MountID, new PlayerLocomotion(mount.GetComponent<Animator>()));
        }

        return _mountLegs;
    }
}
