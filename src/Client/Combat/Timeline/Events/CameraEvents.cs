/*
 * Runs the view effects of an animator state: camera moves, and a radial blur taken from a pool.
 * Both kinds of event pass the same gate in Execute, so another player's deeds do not move this
 * player's view outside a single copy. Init comes first, since the camera event settles its
 * condition there once. The camera event then hands its values to the camera and keeps nothing,
 * while the blur event remembers what it spawned so that OnDisable can end it early.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.Combat;

/// <summary>An event that changes the view, and so counts only for the local player's deeds, or for anyone's in a single copy.</summary>
public abstract class AnimatorStateViewEvent : AnimatorStateEvent
{
    /// <summary>
    /// The acting entity is the owner's own or, failing that, the one its OwnerInfo names, so a
    /// node without an Entity still counts for whoever owns it. With neither it logs and refuses;
    /// without a map proxy it refuses silently.
    /// </summary>
    private protected static bool Counts(Node owner)
    {
        if ((owner.GetComponent<Entity>() ?? owner.GetComponent<OwnerInfo>()?.OwnerEntity) is not { } actor)
        {
            LogManager.LogError("_entity is null. owner:" + owner.Name);
            return false;
        }

        return ProxyUtil.MapProxy is { } map && (map.IsSingleCopy || EntityUtil.IsMaster(actor.ObjID));
    }
}

/// <summary>Shakes, punches, zooms, slows or shifts the camera. What is left at 0 is not done.</summary>
public sealed class AnimatorStateCameraEvent : AnimatorStateViewEvent
{
    public Vector3 shakeRange;
    public Vector3 punchRange;
    public float activeTime = 0.1f;
    public float zoomDistance;
    public float zoomTime;
    public float followSpeed;
    public Vector3 targetOffset;
    public float offsetTime;

    private bool _canExecute = true;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
            _canExecute = CheckExecuteCondition(owner);
        }
    }

    public override void Execute(Node owner)
    {
        // Returns before ExecutionDone is set, so a refused event is not marked done. The blur
        // event marks itself first and asks afterwards.
        if (!_canExecute || !Counts(owner))
        {
            return;
        }

        ExecutionDone = true;
        if (activeTime > 0 && ManagerUtil.CameraManager?.CameraFollow.Alive() is { } camera)
        {
            Move(camera);
        }
    }

    private void Move(CameraFollow camera)
    {
        if (shakeRange != Vector3.Zero)
        {
            camera.Shake(shakeRange, activeTime);
        }

        if (punchRange != Vector3.Zero)
        {
            camera.Punch(punchRange, activeTime);
        }

        // The time decides here, not the distance: a zoomDistance of 0 with a zoomTime of 0.5 is
        // still passed on.
        if (zoomTime > 0)
        {
            camera.Zoom(zoomDistance, zoomTime, activeTime, true);
        }

        if (followSpeed > 0)
        {
            camera.Speed(followSpeed, activeTime);
        }

        if (targetOffset != Vector3.Zero)
        {
            camera.TargetOffset(targetOffset, offsetTime, activeTime);
        }
    }
}

/// <summary>Streaks the picture away from a point, except at low quality.</summary>
public sealed class AnimatorStateRadialBlurEvent : AnimatorStateViewEvent
{
    public Template? radialBlur;

    /// <summary>Without one, the owner.</summary>
    public Transform? center;

    public float activeTime = 3;

    private SpawnHandle _spawned;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
        }
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        // A missing quality manager gives null and is treated like low quality. The spawn stands
        // last in the chain, so nothing is taken from the pool unless the other tests have passed.
        if (!Counts(owner) || (GameQuality?)ManagerUtil.QualityManager?.Quality is null or GameQuality.LOW || !radialBlur.IsAlive()
            || ObjectPoolUtil.Spawn(radialBlur, Vector3.Zero, Quaternion.Identity, EffectPool.Name)?.GetComponent<RadialBlur>() is not { } blur)
        {
            return;
        }

        blur.Center = center.Alive() ?? owner.Transform;
        blur.EndTime = blur.CurveLength = blur.Lifetime = activeTime;
        blur.Restart();
        blur.GetOrAddComponent<AutoDestroyRadialBlur>();
        _spawned = new(blur.Node);
    }

    public override void OnDisable(Node owner)
    {
        // The pooled node may already serve somebody else. Its serial then differs from the one
        // kept here, and the blur of the new user is left running.
        if (_spawned.IsCurrent)
        {
            _spawned.Node.GetComponent<RadialBlur>()?.Deactivate();
        }
    }
}
