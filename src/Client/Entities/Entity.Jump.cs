/*
 * Carries a leaping caster forward one step per frame. Jump stores the flag, gap and scale; while
 * the flag is up, OnFrame calls StepJump, which hands the step to JumpAtTarget for the local
 * player or to JumpToEndPoint for other players and mirrors. Reaching the target or end point does
 * not lower the flag: that takes another Jump call, a respawn, or a StepJump that finds the caster
 * unfit to go on.
 */
using Engine.Navigation;

namespace Client.Entities;

// The leap with which a skill carries its caster forward.
public partial class Entity
{
    private bool _isJumping;
    /// <summary>
    /// Kept squared to compare with LengthSquared: a gap of 2 is stored as 4.
    /// </summary>
    private float _jumpGapSquared;
    private float _jumpSpeedScale;

    /// <param name="gap">The local player halts this far from the attack target.</param>
    /// <param name="speedScale">Times the walking speed.</param>
    public void Jump(bool isStart, float gap, float speedScale) => (_isJumping, _jumpGapSquared, _jumpSpeedScale) = (isStart, gap * gap, speedScale);

    private void StepJump()
    {
        if (NavMeshAgent is not { } agent)
        {
            LogManager.LogError("_navMeshAgent is null. " + Name);
            return;
        }

        // At speed 5, a frame of 0.02 s and a scale of 3, the step is 0.3 long.
        var step = Transform.Forward * (agent.Speed * Time.Delta) * _jumpSpeedScale;
        if (EntityBasicInfo is not { IsDead: false } record
            || record.ContainsBuffEffectType(BuffEffectType.GIDDINESS) || record.ContainsBuffEffectType(BuffEffectType.DING_SHEN))
        {
            _isJumping = false;
        }
        else if (EntityUtil.IsMaster(ObjID))
        {
            JumpAtTarget(agent, step);
        }
        else if (EntityUtil.IsPlayerOrMirror(ObjID))
        {
            JumpToEndPoint(agent, step);
        }
        else
        {
            _isJumping = false;
            LogManager.LogError($"invaild entityType:{EntityUtil.GetEntityTypeByObjID(ObjID)}; _objID:{ObjID}.");
        }
    }

    private void JumpAtTarget(WalkAgent agent, Vector3 step)
    {
        if (ProxyUtil.MasterProxy?.MasterCtrl is not { } control)
        {
            return;
        }

        // Without a target this test fails, and the leap runs straight ahead.
        if (AttackTargetTF is { } target && (target.Position - Transform.Position).Flat.LengthSquared() <= _jumpGapSquared)
        {
            agent.IsStopped = true;
            MasterReports.Stop(Transform);
        }
        else if (control.CheckCanMoveInSafeArea(Transform.Position + step))
        {
            agent.Move(step);
            MasterReports.Move(Transform);
        }
    }

    private void JumpToEndPoint(WalkAgent agent, Vector3 step)
    {
        if (AttackTargetPos == Vector3.Zero)
        {
            return;
        }

        // With 0.2 left and a step of 0.3 the caster is put on the point, since a full step would
        // overshoot it.
        if ((AttackTargetPos - Transform.Position).Flat.LengthSquared() > step.Flat.LengthSquared())
        {
            agent.Move(step);
        }
        else
        {
            agent.Warp(AttackTargetPos);
        }
    }
}
