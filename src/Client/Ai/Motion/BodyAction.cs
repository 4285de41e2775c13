using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>
/// What the two families of body actions agree on: turning to the attack target, and blending the animator's two locomotion
/// weights. <see cref="BehaviorBase"/> keeps target and weights in the brain, <see cref="AcAnimatorBaseAction"/> in the entity.
/// </summary>
public abstract class BodyAction : AIAction
{
    /// <summary>Degrees a second at which a walker turns along its path.</summary>
    private protected const float PathTurnSpeed = 200;

    private const float COVER_MOTION_TIME = 0.2f;
    private const float ShortestWeightedMoveSquared = 0.25f;

    private Vector2 _startWeights;
    private Vector2 _goalWeights;

    /// <summary>A bool of the animator that is true while the state lasts.</summary>
    public Parameter<string?> AnimatorParameter { get; set; } = new();

    /// <summary>Sent when the finish state has played through, and every frame after the animator has left it.</summary>
    public GraphEvent AnimFinishEvent { get; set; }

    public Parameter<float> RotateSpeed { get; set; } = 0;

    private protected Transform Body => Owner.Transform;

    private protected Animator? Animator { get; set; }

    private protected Entity? Entity { get; set; }

    private protected WalkAgent? Agent { get; set; }

    /// <summary>The turn that the animator shows, in degrees.</summary>
    private protected float PartialAngle { get; set; }

    private protected bool IsBlending { get; private set; }

    private protected float BlendTime { get; set; }

    private protected abstract Transform? AttackTarget { get; }

    private protected abstract float PartialTurnSpeed { get; }

    /// <summary>Front or back, and right or left; null when there is nowhere to keep them.</summary>
    private protected abstract Vector2? Weights { get; set; }

    public void FaceDirection(Vector3 faceDir) => BehaviorFunc.FaceDirection(Body, faceDir, RotateSpeed.Value);

    /// <summary>One frame's turn, of the body or, with <paramref name="useAnimator"/>, of the animator's value alone.</summary>
    public void FaceAtkTarget(bool useAnimator, bool treadWhenFaceTarget)
    {
        if (useAnimator)
        {
            AnimatorRotateTowardAtkTarget();
            return;
        }

        float weight = 0;
        if (AttackTarget is { } target && RotateSpeed.Value > 0)
        {
            if (treadWhenFaceTarget)
            {
                BehaviorFunc.UpdateTreadMotion(Animator, Body, target);
            }

            BehaviorFunc.FaceTarget(Body, target, RotateSpeed.Value);
            weight = Body.Forward.AngleTo(target.Position - Body.Position) * 4 / RotateSpeed.Value;
        }

        if (!treadWhenFaceTarget)
        {
            Animator?.SetFloat(MyAnimatorState.IDLE_ROTATE_WEIGHT.Hash, weight);
        }
    }

    /// <summary>Degrees on the ground plane; positive to the right.</summary>
    public abstract float SignedAngleTowardAtkTarget();

    public void AnimatorRotateTowardAtkTarget() => PartialRotateTowardAngle(SignedAngleTowardAtkTarget());

    public void PartialRotateTowardAngle(float angle)
    {
        PartialAngle = Maths.MoveTowards(PartialAngle, angle, Time.Delta * PartialTurnSpeed);
        Animator?.SetFloat(MyAnimatorState.MIRROR_ROTATE.Hash, PartialAngle);
    }

    public void StoreMoveMotionWeight(float frontBack, float rightLeft) => Weights = new Vector2(frontBack, rightLeft);

    /// <summary>Begins a blend from the stored weights.</summary>
    public void SetConverMotionConfig(bool setGoalParam, float goalFrontBack, float goalRightLeft)
    {
        if (Weights is { } stored)
        {
            (IsBlending, BlendTime, _startWeights) = (true, 0, stored);
            _goalWeights = setGoalParam ? new Vector2(goalFrontBack, goalRightLeft) : _goalWeights;
        }
    }

    /// <summary>One frame of that blend.</summary>
    public void ConverMotion()
    {
        if (Weights is null)
        {
            return;
        }

        var weights = Vector2.Lerp(_startWeights, _goalWeights, Maths.Clamp01(BlendTime / COVER_MOTION_TIME));
        Weights = weights;
        Animator?.SetFloat(MyAnimatorState.FRONT_BACK_WEIGHT.Hash, weights.X);
        Animator?.SetFloat(MyAnimatorState.RIGHT_LEFT_WEIGHT.Hash, weights.Y);
        IsBlending &= BlendTime <= COVER_MOTION_TIME;
        BlendTime += Time.Delta;
    }

    private protected static float SignedAngle(Transform from, Transform to) =>
        GeoUtil.SignedAngle(from.Forward.Flat, (to.Position - from.Position).Flat, Vector3.Up);

    private protected static int HashOf(string? name) => string.IsNullOrEmpty(name) ? 0 : NameHash.Of(name);

    /// <summary>Makes the blend's goal the weights of a walk to that point, as the body faces now.</summary>
    private protected void AimWeightsAt(Vector3 point)
    {
        var way = point - Body.Position;
        var (sin, cos) = MathF.SinCos(Body.Forward.SignedAngleTo(way) * Maths.DegreesToRadians);
        _goalWeights = way.LengthSquared() < ShortestWeightedMoveSquared ? Vector2.Zero : new Vector2(cos, -sin);
    }

    private protected void StoreShownWeights()
    {
        if (Animator is not null)
        {
            StoreMoveMotionWeight(Animator.GetFloat(MyAnimatorState.FRONT_BACK_WEIGHT.Hash), Animator.GetFloat(MyAnimatorState.RIGHT_LEFT_WEIGHT.Hash));
        }
    }

    /// <summary>For a monster the spot from which it can strike the target, where it has one; else the target's own.</summary>
    private protected Vector3 ApproachOf(Transform target) =>
        Entity is not null && EntityUtil.IsMonster(Owner) && ProxyUtil.MonsterProxy?.GetMonsterAttackPosition(Entity.ObjID, target) is { } spot && spot != Vector3.Zero
            ? spot
            : target.Position;
}
