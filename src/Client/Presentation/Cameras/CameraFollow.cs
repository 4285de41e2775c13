using Engine.Rendering;
using Engine.Tweening;

namespace Client.Presentation;

/// <summary>
/// The rig that carries a map's camera. It trails its target on a critically damped spring, from a fixed angle.
/// Its effects run on real time, so that they play on through an impact pause.
/// </summary>
[Exported]
public sealed class CameraFollow : Component
{
    private const float SpeedChangeSeconds = 0.1f;

    // The spring takes coordinates for angles, and beyond this would settle a full turn beside its target.
    private const float LongestSmoothedJump = 180;

    /// <summary>From the followed point to the one that the rig looks at.</summary>
    public Vector3 targetOffset = new(0, 0.8f, 0);
    public float distanceToTarget = 20;

    // The range of the player's zoom.
    public float distanceMin = 10;
    public float distanceMax = 20;

    /// <summary>The direction from the target to the rig, as Euler angles.</summary>
    public Vector3 rOffset = new(-35, -225, 0);
    public Vector3 victoryROffset;

    /// <summary>The reciprocal of the smoothing time.</summary>
    public float speed = 8;

    // Each is called once, and then forgotten.
    [Transient]
    public OnExitZoomStart? onExitZoomStart;

    [Transient]
    public OnZoomComplete? onZoomComplete;

    private Transform? _target;
    private Transform? _helper;
    private Vector3 _velocity;
    private float _unzoomedDistance = 10;

    public delegate void OnExitZoomStart();

    public delegate void OnZoomComplete();

    [Transient]
    public Camera? MainCamera { get; set; }

    /// <summary>How far the view looks ahead. <see cref="targetOffset"/> is left to effects, which restore it.</summary>
    [Transient]
    public Vector3 Lead { get; set; }

    /// <summary>The point on the spring, without effects, offset and lead.</summary>
    internal Vector3 Followed { get; private set; }

    /// <summary>Goes there at once.</summary>
    public void SetTarget(Transform targetTF)
    {
        _target = targetTF;
        Followed = targetTF.Position;
        Frame(Followed);
    }

    public void Shake(Vector3 shakeRange, float activeTime) => HelperAtRest()?.Shake(shakeRange, activeTime).OnRealTime();

    public void Punch(Vector3 punchRange, float activeTime) => HelperAtRest()?.Punch(punchRange, activeTime).OnRealTime();

    /// <summary>From the map's own distance, whatever the player has zoomed to.</summary>
    public void Zoom(float zoomDistance, float zoomTime, float activeTime, bool hasZoomOut)
    {
        float zoomed = _unzoomedDistance + zoomDistance;
        Effect(Tweens.Value(this, _unzoomedDistance, zoomed, zoomTime, ZoomUpdate)).Then(StartExitZoom);
        if (hasZoomOut)
        {
            Effect(Tweens.Value(this, zoomed, _unzoomedDistance, zoomTime, ZoomUpdate)).Delayed(zoomTime + activeTime).Then(ZoomComplete);
        }
    }

    public void Speed(float followSpeed, float activeTime)
    {
        Effect(Tweens.Value(this, speed, followSpeed, SpeedChangeSeconds, SpeedUpdate));
        Effect(Tweens.Value(this, followSpeed, speed, SpeedChangeSeconds, SpeedUpdate)).Delayed(activeTime);
    }

    public void TargetOffset(Vector3 offset, float offsetTime, float activeTime)
    {
        Effect(Tweens.Value(this, targetOffset, offset, offsetTime, TargetOffsetUpdate));
        Effect(Tweens.Value(this, offset, targetOffset, offsetTime, TargetOffsetUpdate)).Delayed(activeTime);
    }

    public void StartExitZoom()
    {
        onExitZoomStart?.Invoke();
        onExitZoomStart = null;
    }

    public void ZoomComplete()
    {
        onZoomComplete?.Invoke();
        onZoomComplete = null;
    }

    protected override void OnCreate()
    {
        if (ProxyUtil.MapProxy is { } map)
        {
            Action<Wave?> arrived = wave => TakeMapSettings(map, wave);
            AppFacade.Instance.SendNotification(NotiConst.WAVE, new object[] { map.CopyMetaID, map.WaveID, arrived }, "LoadWaveFile");
        }
    }

    protected override void OnStart()
    {
        _helper = new Node(CameraConst.CAMERA_HELPER, GameManager.CameraParent.Node).Transform;
        _unzoomedDistance = distanceToTarget;
    }

    protected override void OnLateFrame()
    {
        if (_target.Alive()?.Position is not { } goal)
        {
            return;
        }

        var smoothed = goal;
        for (int axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(goal[axis] - Followed[axis]) > LongestSmoothedJump)
            {
                smoothed = goal;
                break;
            }

            // A frame of no length can leave the velocity NaN.
            float velocity = float.IsNaN(_velocity[axis]) ? 0 : _velocity[axis];
            smoothed[axis] = Maths.SmoothDampAngle(Followed[axis], goal[axis], ref velocity, 1 / speed, Time.Delta);
            _velocity = _velocity.WithElement(axis, velocity);
        }

        if (!float.IsNaN(smoothed.LengthSquared()))
        {
            Followed = smoothed;
            Frame(smoothed + (_helper.Alive()?.Position ?? Vector3.Zero));
        }
    }

    private static Tween Effect(Tween tween) => tween.Eased(Ease.OutExponential).OnRealTime();

    private void Frame(Vector3 point)
    {
        point += targetOffset + Lead;
        Transform.Position = point + Quaternion.Euler(rOffset + victoryROffset) * Vector3.Forward * distanceToTarget;
        Transform.LookAt(point);
    }

    private void TakeMapSettings(MapProxy map, Wave? wave)
    {
        if (wave is null)
        {
            LogManager.LogError($"'wave' is null. copyMetaID: {map.CopyMetaID}, waveID: {map.WaveID}.");
        }
        else if (MetaDataManager.Instance.GetMapResMetaData(wave.common.mapId) is { } row)
        {
            rOffset = new Vector3(row.rotationAngleX, row.rotationAngle, rOffset.Z);
            distanceToTarget = row.distanceToTarget;
            distanceMax = MathF.Max(distanceMax, distanceToTarget);
        }
    }

    private Transform? HelperAtRest()
    {
        _helper.Alive()?.Position = Vector3.Zero;
        return _helper.Alive();
    }

    private void ZoomUpdate(float value) => distanceToTarget = value;

    private void SpeedUpdate(float value) => speed = value;

    private void TargetOffsetUpdate(Vector3 value) => targetOffset = value;
}
