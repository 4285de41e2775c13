/*
 * Carries out, frame by frame, what the requests have left in NextState and _destination. OnFrame
 * first makes a pending change of state, through ChangeState and Enter, and then lets UpdateState
 * turn the walker or end a finished state. The movement itself is in Advance, called from the
 * animation callback while the animator runs and from OnFrame while it rests. Walking and leaping
 * skills both go through StepTowards, which moves along the present facing, so the facing must be
 * set before it.
 */
using Engine.Animation;

namespace Client.Players;

// The frame step, which changes and updates the state, and the movement step.
public sealed partial class PlayerControl : IAnimationMoveListener
{
    private const float StandingSpeed = 0.001f;

    /// <summary>
    /// The way covered in this frame: a speed of 5 over 0.02 seconds gives 0.1.
    /// </summary>
    private float Step => Agent.Speed * Time.Delta;

    // A hidden character's animator rests, so that no clip ever ends. What waits for one goes on at once, or it would never walk again.
    private bool IsAnimated => Animator.Enabled;

    private bool SkillHasEnded => !IsAnimated || AnimatorIdles;

    void IAnimationMoveListener.OnAnimationMove(Animator animator)
    {
        // CharacterIsDead disables this control but not the animator, whose callback may still
        // come.
        if (IsActiveAndEnabled)
        {
            Advance();
        }
    }

    protected override void OnFrame()
    {
        // Tells UpdateState that the state is new: the animator may not have reached its clip yet,
        // and an end seen now would belong to the clip before.
        bool hasChanged = CurState != NextState && ChangeState();
        UpdateState(hasChanged);
        if (!IsAnimated)
        {
            Advance();
        }
    }

    private bool ChangeState()
    {
        // A running skill holds back every change. NextState is kept, and the change is tried
        // again each frame until the clip has ended.
        if (CurState == PlayerState.COMBAT_SKILL)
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

        var next = NextState;
        if (next == PlayerState.IDLE)
        {
            players.SetPlayerIsStopped(Player.ObjID);
        }
        else
        {
            players.SetPlayerIsMoving(Player.ObjID);
        }

        // Runs while CurState still names the old state. Only then do both fields move on, and
        // SyncMove can tell from _preState that a skill has just ended.
        Enter(next);
        (_preState, CurState) = (CurState, next);
        return true;
    }

    private void Enter(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.IDLE:
                Stand();
                break;
            case PlayerState.MOVE:
                Walk();
                break;
            case PlayerState.COMBAT_SKILL:
                // Cast straight from a walk, the skill would run on into "Move", and its end, which is "Idle", never come.
                Rider.DoIdle();
                Messenger.SendNodeMsg(Node, MessageNameEunm.CombatSkillOn, SkillState);
                AnimatorUtil.PlayAnimatorState(Animator, IsAnimated ? SkillState : MyAnimatorState.IDLE.Hash);
                break;
            case PlayerState.MORPH_SKILL:
                AppFacade.Instance.SendNotification(NotiConst.SKILL, Player, "StartMorphSkill");
                StopAgent();
                break;
            case PlayerState.HIT_REACT or PlayerState.HIT_LIFT:
                StopAgent();
                break;
        }
    }

    private void UpdateState(bool hasJustBegun)
    {
        switch (CurState)
        {
            case PlayerState.MOVE when _destination is { } destination:
                FaceNextCorner(destination.Dst);
                break;
            // A walk with nowhere to go ends in idle, but only if no other state is already
            // waiting in NextState.
            case PlayerState.MOVE when NextState == PlayerState.MOVE:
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
                Rider.DoIdle();
                EndSkill();
                Rest();
                break;
        }
    }

    /// <summary>
    /// Goes to idle once the clip of this state is over, or at once when the animator rests.
    /// </summary>
    private void RestAfter(int state)
    {
        if (!IsAnimated || AnimatorUtil.AnimatorFinished(Animator, state))
        {
            Rest();
        }
    }

    private void EndSkill()
    {
        Messenger.SendNodeMsg(Node, MessageNameEunm.CombatSkillDone, SkillState);
        SkillMoves = false;

        // Or the next leap would set out for where this one ended, until its own first report comes.
        Player.AttackTargetPos = Vector3.Zero;
    }

    private void FaceNextCorner(Vector3 destination)
    {
        // The first corner is the start, so the second is the one to face. A path with fewer than
        // two gives no direction, nor does a corner straight above or below, and the facing is
        // then kept.
        if (NavMeshUtil.CalculatePath(Transform, destination, _path) is { Corners: [_, var corner, ..] } && (corner - Transform.Position).Flat is var way && way != Vector3.Zero)
        {
            Transform.Forward = way.Normalized;
        }
    }

    private void Advance()
    {
        // Whoever is knocked back or up is moved from here only in a single copy.
        if (CurState == PlayerState.IDLE || ProxyUtil.MapProxy is not { } map
            || (CurState is PlayerState.HIT_REACT or PlayerState.HIT_LIFT && !map.IsSingleCopy))
        {
            return;
        }

        // An agent that is as good as still takes this branch in every state that gets this far,
        // so a skill does not move it either.
        if (CurState == PlayerState.MOVE || MathUtil.ApproximatelyEqual(Agent.Speed, 0, StandingSpeed))
        {
            if (_destination is { } destination && StepTowards(destination.Dst))
            {
                // The heading of the last server report, which SyncMove stored along with the
                // destination.
                Transform.Rotation = _arrivalFacing;
                Arrive();
            }
        }
        else if (CurState == PlayerState.COMBAT_SKILL)
        {
            AdvanceInSkill();
        }
    }

    // A cast that has come in meanwhile is not lost to the arrival.
    private void Arrive()
    {
        if (NextState == PlayerState.COMBAT_SKILL)
        {
            _destination = null;
        }
        else
        {
            StopMoving();
        }
    }

    /// <summary>
    /// Without SkillMoves the agent follows the motion of the clip itself, except in a normal
    /// attack. With it, the character heads for the destination, but only up to SkillMovesUntil: at
    /// 0.6 it stays put after 60% of the clip.
    /// </summary>
    private void AdvanceInSkill()
    {
        if (!SkillMoves)
        {
            if (!_isNormalAttack && Animator.DeltaPosition != Vector3.Zero)
            {
                Agent.Move(Animator.DeltaPosition);
            }
        }
        else if (_destination is var (point, isStop) && Animator.CurrentState().NormalizedTime <= SkillMovesUntil)
        {
            // Takes its own height for the target, so that the body turns but does not tilt.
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
        // Squares are compared to spare the root. With a step of 0.1 a point 0.08 away is reached,
        // 0.0064 against 0.01, and one 0.2 away is not.
        bool arrives = step * step >= SqrDistanceTo(point);
        if (arrives)
        {
            // Sets it exactly on the point, where a full step could overshoot and have to turn
            // back.
            Agent.Warp(point);
        }
        else
        {
            Agent.Move(Transform.Forward * step);
        }

        return arrives;
    }

    private float SqrDistanceTo(Vector3 point) => (point - Transform.Position).Flat.LengthSquared();
}
