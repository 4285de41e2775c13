/*
 * Init stores the owner's local scale, which all later sizes are reckoned from. Execute jumps to
 * scaleFrom and tweens to scaleTo; Exit tweens back if stopWhenInterrupt is set. Each tween ends
 * in RefreshVisiableSetting, which decides anew whether the character is shown.
 */
using Engine.Tweening;

namespace Client.Combat;

/// <summary>Grows or shrinks the owner, by factors of the size that it was made with. A player who has all but vanished is hidden.</summary>
public sealed class AnimatorStateScaleEvent : AnimatorStateEvent
{
    /// <summary>
    /// The floor for both factors: a scaleTo of 0 ends at 0.01 of the usual size.
    /// </summary>
    public const float MIN_SCALE = 0.01f;

    private const float SmallestVisibleScale = 0.15f;

    public float scaleFrom = 1;
    public float scaleTo = 1;
    public float activeTime = 0.1f;

    /// <summary>Any exit of the state brings the old size back.</summary>
    public bool stopWhenInterrupt;

    public float progressiveScaleBackTime;

    private Node? _owner;
    private Vector3 _usualScale;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
            (_owner, _usualScale) = (owner, owner.Transform.LocalScale);
        }
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        // Reckoned from the usual scale and not the present one, so repeats do not add up: with a
        // usual scale of 2, a scaleTo of 1.5 ends at 3 each time.
        owner.Transform.LocalScale = _usualScale * Math.Max(scaleFrom, MIN_SCALE);
        owner.Transform.TweenLocalScale(_usualScale * Math.Max(scaleTo, MIN_SCALE), activeTime).Then(RefreshVisiableSetting);
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (stopWhenInterrupt)
        {
            owner.Transform.TweenLocalScale(_usualScale, progressiveScaleBackTime).Then(RefreshVisiableSetting);
        }
    }

    public void RefreshVisiableSetting()
    {
        // Runs when a tween has ended, by which time the owner may be gone.
        if (_owner.Alive()?.GetComponent<Entity>() is not { } entity)
        {
            LogManager.LogAlert("AnimatorStateScaleEvent.RefreshVisiableSetting failed.  _entity is null. _transform:" + _owner.Alive()?.Name);
            return;
        }

        // Kept for comparison, so that the notification goes out only on a change, and only for
        // players and mirrors.
        bool wasVisible = entity.IsVisible;
        entity.IsVisible = CharacterUtil.IsVisibleCharacter(entity.Node, SmallestVisibleScale);
        if (entity.IsVisible != wasVisible && EntityUtil.IsPlayerOrMirror(entity.ObjID))
        {
            AppFacade.Instance.SendNotification(NotiConst.AVATAR, new object[] { entity.Node, entity.IsVisible }, "SetAvatarActive");
        }
    }
}
