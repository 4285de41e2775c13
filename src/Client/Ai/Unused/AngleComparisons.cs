/*
 * Three comparisons of an angle in degrees with a limit. Each takes its limit on entering, so a
 * parameter changed during the state counts only from the next entry, and each passes the current
 * angle and that limit to Answer every frame. AngleCompare measures an unsigned angle, while
 * RotateAngleCompare measures a signed one.
 */
using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Compares how far a node is off the owner's line of sight, in three dimensions.</summary>
public class AngleCompare : ComparingAction
{
    private AIBrain? _brain;
    private Node? _compared;
    private float _limit;

    /// <summary>Here ATTACK_TARGET means the brain's.</summary>
    public AITargetType TargetType { get; set; } = AITargetType.PLAYER;

    public Parameter<Node?> Target { get; set; } = new();

    public Parameter<float> Angle { get; set; } = 0;

    /// <summary>
    /// A target that is gone makes the whole difference null, which then becomes the zero vector.
    /// </summary>
    public virtual Vector3 GetTargetRotation() => _compared.Alive()?.Transform.Position - Owner.Transform.Position ?? Vector3.Zero;

    /// <summary>
    /// Runs every frame, so a target that changes during the state is followed. When a guard fails,
    /// as for PLAYER without a MasterProxy, the last arm keeps the node found before.
    /// </summary>
    public void GetCompareTarget() => _compared = TargetType switch
    {
        AITargetType.MYSELF => Owner,
        AITargetType.PLAYER when ProxyUtil.MasterProxy is not null => MasterGO,
        AITargetType.UserSpecify => Target.Value,
        AITargetType.ATTACK_TARGET when _brain is not null => _brain.AtkTargetObj,
        _ => _compared,
    };

    public void CheckNextFsmEvent()
    {
        // Without a living node there is no direction to measure, so nothing is answered in this
        // frame.
        if (_compared.IsAlive())
        {
            SwitchCondition(Owner.Transform.Forward.AngleTo(GetTargetRotation()));
        }
    }

    public void SwitchCondition(float curAngle) => Answer(curAngle, _limit);

    protected override void OnEnter() => (_brain, _limit) = (Owner.GetComponent<AIBrain>(), Angle.Value);

    protected override void OnFrame()
    {
        GetCompareTarget();
        CheckNextFsmEvent();
    }
}

/// <summary>Compares the turn that the animator shows.</summary>
public sealed class PartialRotateAngleCompare : ComparingAction
{
    private Animator? _animator;
    private float _limit;

    public Parameter<float> TargetAngle { get; set; } = 0;

    protected override void OnInitialize() => _animator = Owner.GetComponent<Animator>();

    protected override void OnEnter() => _limit = TargetAngle.Value;

    /// <summary>
    /// Without an animator the angle counts as 0, and an answer is still given.
    /// </summary>
    protected override void OnFrame() => Answer(_animator?.GetFloat(MyAnimatorState.MIRROR_ROTATE.Hash) ?? 0, _limit);
}

/// <summary>Compares how far the owner has turned right of the direction that its brain remembers.</summary>
public class RotateAngleCompare : ComparingAction
{
    private Vector3 _anchor;
    private float _limit;

    public Parameter<float> Angle { get; set; } = 0;

    public virtual Vector3 GetTargetRotation() => Owner.GetComponent<AIBrain>()?.AnchorRotation ?? Vector3.Zero;

    /// <summary>
    /// The anchor is fixed here, so a direction that the brain takes on later counts only from the
    /// next entry. Without a brain it is the zero vector.
    /// </summary>
    protected override void OnEnter() => (_anchor, _limit) = (GetTargetRotation(), Angle.Value);

    protected override void OnFrame() => Answer(GeoUtil.SignedAngle(_anchor, Owner.Transform.Forward, Owner.Transform.Up), _limit);
}
