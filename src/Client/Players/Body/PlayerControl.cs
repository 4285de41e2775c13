/*
 * Takes the orders for a character steered from outside: placement, moves, stops, casts and
 * knockbacks. Most of them only store a destination and ask for a state; the frame step then makes
 * the change and does the walking. SyncMove and ReleaseSkill carry the server's reports, Move the
 * wishes of the client's own graph. Init puts the body in place before it is used, and OnDespawn
 * resets the fields for its next life in the pool.
 */
using Engine.Navigation;

namespace Client.Players;

/// <summary>Where a character is going, and whether it stops there or only passes.</summary>
public readonly record struct MoveDst(Vector3 Dst, bool IsStop);

/// <summary>Steers every player whom this client does not. This half takes the requests.</summary>
public sealed partial class PlayerControl : EntityControl
{
    /// <summary>
    /// A squared distance, so it stands for a length of 0.01.
    /// </summary>
    public const float SQR_DISTANCE = 0.0001f;

    private const float AttackFade = 0.2f;

    private readonly WalkPath _path = new();
    /// <summary>
    /// The state before CurState. SyncMove uses it to recognise a character that has just come out
    /// of a skill.
    /// </summary>
    private PlayerState _preState;
    private bool _isNormalAttack;
    private MoveDst? _destination;
    private Quaternion _arrivalFacing = Quaternion.Identity;

    /// <summary>Where it stands or is about to; null while it is on its way.</summary>
    public Vector3? Place => CurState != PlayerState.MOVE ? Transform.Position : _destination is { IsStop: true, Dst: var end } ? end : null;

    public void Init(PlayerInfo? playerInfo)
    {
        if (playerInfo?.BasicInfo is not { } basicInfo)
        {
            LogManager.LogError((playerInfo is null ? "Init failed. playerInfo is null. _transform:" : "Init failed. basicInfo is null. _transform:") + Name);
            return;
        }

        var position = basicInfo.CurPosition;
        // Moves the position onto the walkable ground by reference. A failure is only logged, and
        // the character is placed all the same.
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

        // The agent is enabled before the warp, so that it takes up the position just given to the
        // transform.
        agent.Enabled = true;
        agent.Warp(position);
        Node.Layer = Layers.PLAYER;
    }

    /// <param name="forceChange">Even out of a transformation.</param>
    public void SetState(PlayerState state, bool forceChange = false)
    {
        if (forceChange)
        {
            // Written directly, past the checks that Request may make.
            NextState = state;
        }
        else
        {
            Request(state);
        }
    }

    public override void ForceIdle()
    {
        // A destination left behind would be taken up again by the next walk.
        _destination = null;
        base.ForceIdle();
    }

    /// <summary>A move that this client's own graph asks for.</summary>
    public void Move(Vector3 dst, bool isStop)
    {
        // Stored in every case: a walk under way turns to the new point by itself, and a moving
        // skill steers by it. Only from the other states must a walk be asked for.
        _destination = new MoveDst(dst, isStop);
        if (CurState is not (PlayerState.MOVE or PlayerState.COMBAT_SKILL) && !SkillMoves)
        {
            Request(PlayerState.MOVE);
        }
    }

    /// <summary>A move or a stop that the server reports.</summary>
    public void SyncMove(bool isStop, Vector3 dst, float heading)
    {
        // Stored before the early return, so that a transformation or a moving skill already has
        // the newest report in hand.
        _destination = new MoveDst(dst, isStop);
        _arrivalFacing = Quaternion.Euler(0, heading, 0);
        if (CurState == PlayerState.MORPH_SKILL || SkillMoves)
        {
            return;
        }

        if (CurState == PlayerState.MOVE)
        {
            // It has arrived in the last frame and only asked to stand: it would stand with this report in hand.
            NextState = NextState == PlayerState.IDLE ? PlayerState.MOVE : NextState;
        }
        else if (CurState == PlayerState.COMBAT_SKILL)
        {
            // During a skill a passing point becomes the target of the attack; a stop leaves the
            // target as it was.
            Player.AttackTargetPos = isStop ? Player.AttackTargetPos : dst;
        }
        else if (isStop && _preState == PlayerState.COMBAT_SKILL && SqrDistanceTo(dst) < Step * Step)
        {
            Agent.Warp(dst);
        }
        else
        {
            Request(PlayerState.MOVE);
        }
    }

    /// <summary>
    /// Spawning is not cut short, whether it is under way or still waiting in NextState.
    /// </summary>
    public void StopMoving()
    {
        if (CurState != PlayerState.SPAWN && NextState != PlayerState.SPAWN)
        {
            Rest();
        }
    }

    /// <summary>Plays a cast that the server reports.</summary>
    public void ReleaseSkill(int skillID, float heading, Vector3 targetPos)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } skill)
        {
            return;
        }

        // Turned first, so that a transformation and a cast alike start in the reported direction.
        Transform.LocalEulerAngles = new Vector3(0, heading, 0);
        if (skill.CallID >= 1)
        {
            DoMorphSkill();
            StopAgent();
            return;
        }

        if (Player.Alive()?.EntitySkillInfo is not { } skills)
        {
            return;
        }

        _isNormalAttack = skills.IsNormalAttack(skillID);
        // The pattern matches neither null nor an empty name, so what follows has a state to play.
        if (SkillUtil.GetFirstSkillStateName(skillID) is not { Length: > 0 } state)
        {
            LogManager.LogAlertDebug($"firstSkillStateName is null or empty. skillID:{skillID}");
            return;
        }

        // A normal attack is only blended in here and asks for no change of state; other skills go
        // through ApplyCombatSkill.
        if (_isNormalAttack)
        {
            Animator.CrossFadeByFraction(state, AttackFade, normalizedTime: 0);
        }
        else
        {
            ApplyCombatSkill(NameHash.Of(state), skillID, skill.exitTime);
        }

        // A live target may have moved since the report, so its present position goes before the
        // reported one.
        RecordSkillTarget(skillID, Player.AttackTargetEntity.Alive()?.Transform.Position ?? targetPos);
    }

    public void RecordSkillTarget(int skillID, Vector3 targetPos)
    {
        // Zero stands for no target, and the aim is then left alone.
        if (targetPos != Vector3.Zero)
        {
            Aim(skillID, targetPos);
        }
    }

    /// <param name="backToHeading">Not used: it faces the way from which it was pushed.</param>
    public void BeatBack(Vector3 backPos, float backToHeading)
    {
        // Points from the landing place back to where it stands: pushed from x = 2 to x = 5 it
        // gives -3, so the character faces the side it came from.
        var pushedFrom = (Transform.Position - backPos).Flat;
        // Below a length of 0.01 there is no usable direction, and no recoil is played.
        if (pushedFrom.LengthSquared() >= SQR_DISTANCE)
        {
            Transform.Forward = pushedFrom.Normalized;
            NavMeshUtil.SamplePosition(ref backPos);
            Recoil.Throw(Player, backPos);
        }
    }

    /// <summary>
    /// CurState and NextState are left unequal, NULL against SPAWN, so that the first frame of the
    /// next life goes through ChangeState into SPAWN.
    /// </summary>
    public override void OnDespawn()
    {
        base.OnDespawn();
        (_preState, CurState, NextState) = (PlayerState.NULL, PlayerState.NULL, PlayerState.SPAWN);
        (SkillMoves, SkillState, SkillMovesUntil) = (false, 0, 1);
        (_destination, _arrivalFacing) = (null, Quaternion.Identity);
    }

    /// <summary>
    /// Drops the destination along with the request for idle, since UpdateState would go on
    /// steering a walk that still has one.
    /// </summary>
    private void Rest()
    {
        _destination = null;
        Request(PlayerState.IDLE);
    }
}
