using Engine.Animation;
using Engine.Navigation;

namespace Client.Entities;

// The frame hook turns the character; the animator's move hook steps it along its facing, by hand, through its agent.
public sealed partial class MasterControl : IAnimationMoveListener
{
    // The share of the remaining turn that is made in a frame, whatever its length.
    private const float ForwardSlerpParam = 0.45f;
    private const float JoypadTurnRate = 5;

    // More than a resting finger strays by, and less than a second key adds.
    private const float NewPushDegrees = 15;

    private const float PollInterval = 0.1f;

    // How far before a point that is off the mesh the search for the mesh's edge begins.
    private const float EdgeSearchDistance = 3;

    private readonly List<int> _walkTimers = [];
    private readonly WalkPath _path = new();
    private Vector3 _push;
    private Vector3 _moveDestination;

    // A skill is played to its end, also one that is just about to begin. A run to a foe is given up.
    private bool IsFreeToWalk => GivesWay(CurState) && GivesWay(NextState);

    private Vector3 FullStep => Transform.Forward * Agent.Speed * Time.Delta;

    /// <param name="forward">The knob's offset on the screen; zero when it is let go.</param>
    public void ControlledByJoyPad(Vector3 forward)
    {
        if (IsOvertaken(forward) || IsInCombo)
        {
            return;
        }

        if (forward == Vector3.Zero)
        {
            // Also when the push came in this very frame, or the character would run on for ever.
            if (CurState != PlayerState.IDLE || NextState == PlayerState.MOVE_BY_JOYPAD)
            {
                Request(PlayerState.IDLE);
            }
        }
        else if (Enabled && CurState is not (PlayerState.MORPH_SKILL or PlayerState.SPAWN) && (CurState != PlayerState.COMBAT_SKILL || SkillMoves))
        {
            SteerByJoypad(forward);
        }
    }

    /// <summary>Walks there, as soon as the character is free to. The caller notices the arrival and stops the walk.</summary>
    public void Move(Vector3 dst)
    {
        if (OnMesh(dst) is not { } point)
        {
            return;
        }

        _moveDestination = point;
        if (IsFreeToWalk)
        {
            Request(PlayerState.MOVE);
        }
        else
        {
            _walkTimers.Add(TimerUtil.Every(PollInterval, WalkWhenFree));
        }
    }

    public void ChangeMoveDestination(Vector3 dst)
    {
        if (CurState != PlayerState.MOVE)
        {
            LogManager.LogAlertDebug("Current State is not 'MOVE'.");
            Request(PlayerState.MOVE);
        }
        else if (NextState == PlayerState.IDLE)
        {
            // The walk was about to end at its old destination.
            Request(PlayerState.MOVE);
        }

        _moveDestination = dst;
    }

    public void StopMoving()
    {
        MasterReports.Stop(Transform);
        ForceIdle();
        _moveDestination = Vector3.Zero;
        RemoveWalkTimers();
    }

    /// <summary>False inside the safe area of another country.</summary>
    public bool CheckCanMoveInSafeArea(Vector3 pos) =>
        ProxyUtil.WaveProxy is { } waves && Record is { } record && waves.CheckSafeAreaCanMove(record.RaceType, pos);

    void IAnimationMoveListener.OnAnimationMove(Animator animator)
    {
        if (!Enabled || CurState == PlayerState.IDLE || IsInCombo || ProxyUtil.MapProxy is not { } map
            || (CurState is PlayerState.HIT_REACT or PlayerState.HIT_LIFT && !map.IsSingleCopy)
            || Record?.ContainsBuffEffectType(BuffEffectType.DING_SHEN) != false)
        {
            return;
        }

        if (CurState == PlayerState.MOVE)
        {
            StepToDestination();
        }
        else if (CurState is PlayerState.MOVE_BY_JOYPAD or PlayerState.MOVE_TO_ATTACK || MathF.Abs(Agent.Speed) < 0.001f)
        {
            Step(FullStep);
        }
        else if (CurState == PlayerState.COMBAT_SKILL)
        {
            StepInSkill(animator);
        }
    }

    private static bool GivesWay(PlayerState state) =>
        state is PlayerState.IDLE or PlayerState.MOVE or PlayerState.MOVE_BY_JOYPAD or PlayerState.MOVE_TO_ATTACK;

    // Who presses a skill still holds the stick. Neither that push nor its end stops the run to the foe; a new push does.
    private bool IsOvertaken(Vector3 push)
    {
        bool isNew = push != Vector3.Zero && (_push == Vector3.Zero || push.AngleTo(_push) > NewPushDegrees);
        bool isOvertaken = IsRunningToStrike && !isNew;
        if (!isOvertaken || push == Vector3.Zero)
        {
            _push = push;
        }

        return isOvertaken;
    }

    private void SteerByJoypad(Vector3 knob)
    {
        if (Record is not { } record)
        {
            LogManager.LogError("masterBasicInfo is null.");
        }
        else if (!record.ContainsBuffEffectType(BuffEffectType.GIDDINESS) && ManagerUtil.CameraManager?.MainCameraTF is { } camera)
        {
            TurnTowards(camera.Rotation * knob, Time.Delta * JoypadTurnRate);
            if (CurState != PlayerState.MOVE_BY_JOYPAD)
            {
                Request(PlayerState.MOVE_BY_JOYPAD);
            }

            Facade.SendNotificationToLua("StopGather");
        }
    }

    // By the angle about the vertical, so that a turn right round does not tip the character over.
    private void TurnTowards(Vector3 direction, float share)
    {
        if (direction.Flat.Normalized is var level && level != Vector3.Zero)
        {
            var facing = Transform.Forward.Flat.Normalized;
            Transform.Rotation = Quaternion.LookRotation(Quaternion.Euler(0, facing.SignedAngleTo(level) * Maths.Clamp01(share), 0) * facing);
        }
    }

    private Vector3? OnMesh(Vector3 dst)
    {
        var point = dst;
        if (NavMeshUtil.SamplePosition(ref point))
        {
            return point;
        }

        var source = dst - (dst - Transform.Position).Flat.Normalized * EdgeSearchDistance;
        if (Navigator.Raycast(source, dst, out var edge))
        {
            LogManager.LogDebug($"NavMesh.Raycast. src pos:{source.ToText()}; target pos:{dst.ToText()}; output pos:{edge.ToText()}; transform:{Name}.");
            return edge;
        }

        LogManager.LogAlertDebug($"NavMesh.Raycast failed. sourcePos:{source.ToText()}; dst:{dst.ToText()}.");
        return null;
    }

    private void WalkWhenFree(object? param, float passedTime)
    {
        if (_walkTimers.Count == 0)
        {
            LogManager.LogError("'_autoPathTimer.Count' is 0. Something is wrong with autoPathTimer.");
        }
        else if (ProxyUtil.AIProxy?.MasterAIState == PlayerAIState.MANUAL)
        {
            StopMoving();
        }
        else if (IsFreeToWalk)
        {
            Request(PlayerState.MOVE);
            RemoveWalkTimers();
        }
    }

    private void RemoveWalkTimers()
    {
        for (int i = _walkTimers.Count - 1; i >= 0; i--)
        {
            int timer = _walkTimers[i];
            if (timer == TimerManager.NoTimer)
            {
                LogManager.LogError("timer is -1; i:" + i);
                continue;
            }

            TimerUtil.Remove(ref timer);
            _walkTimers.RemoveAt(i);
        }
    }

    private void SteerToDestination()
    {
        if (_moveDestination == Vector3.Zero)
        {
            StopMoving();
        }
        else if (NavMeshUtil.CalculatePath(Transform, _moveDestination, _path) is { } path)
        {
            if (path.Corners is [_, var next, ..])
            {
                TurnTowards(next - Transform.Position, ForwardSlerpParam);
            }
            else
            {
                StopMoving();
            }
        }
    }

    private void StepToDestination()
    {
        if (_moveDestination == Vector3.Zero)
        {
            return;
        }

        if ((_moveDestination - Transform.Position).Flat.Length() > Agent.Speed * Time.Delta)
        {
            Step(FullStep);
        }
        else if (CheckCanMoveInSafeArea(_moveDestination))
        {
            Agent.Warp(_moveDestination);
            MasterReports.Move(Transform);
        }
    }

    private void StepInSkill(Animator animator)
    {
        if (SkillMoves && NextState == PlayerState.MOVE_BY_JOYPAD)
        {
            if (animator.CurrentState().NormalizedTime <= SkillMovesUntil)
            {
                Step(FullStep / 2);
            }
        }
        else if (CheckCanMoveInSafeArea(Transform.Position + animator.DeltaPosition))
        {
            // Root motion is not reported: the server hears of it with the stop after the skill.
            Agent.Move(animator.DeltaPosition);
        }
    }

    private void Step(Vector3 step)
    {
        if (CheckCanMoveInSafeArea(Transform.Position + step))
        {
            Agent.Move(step);
            MasterReports.Move(Transform);
        }
    }
}
