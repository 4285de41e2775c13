namespace Client.Monsters;

/// <summary>Slides a monster back from a heavy blow. In a single copy that is all the control it needs beside its graph.</summary>
public class MonsterController : Component
{
    private protected const float BeatBackSeconds = 0.1f;

    private const float LeastOffsetSquared = 0.0001f;
    private const float LeastSmoothTime = 0.0001f;

    private float _secondsLeft;

    private protected bool IsBeatBack { get; set; }

    private protected Vector3 BeatBackPos { get; set; }

    public virtual void BeatBack(Vector3 backPos, float backToHeading) => StartSlide(backPos, backToHeading);

    /// <summary>Critically damped over the time that is left, from rest in every frame: slow at first, then all at once.</summary>
    public void UpdateBeatBackPos()
    {
        if (!IsBeatBack)
        {
            return;
        }

        float delta = Time.Delta;
        IsBeatBack = _secondsLeft > delta;
        _secondsLeft -= IsBeatBack ? delta : 0;
        float x = 2 * delta / MathF.Max(_secondsLeft, LeastSmoothTime);
        var position = BeatBackPos + (Transform.Position - BeatBackPos) * (1 + x) * Maths.DampingFactor(x);
        if (NavMeshUtil.SamplePosition(ref position))
        {
            Transform.Position = position;
        }
    }

    protected override void OnFrame() => UpdateBeatBackPos();

    /// <summary>False when it has nowhere to go: it stands there already, or the point is off the mesh.</summary>
    private protected bool StartSlide(Vector3 target, float heading)
    {
        IsBeatBack = !IsAt(target);
        if (!IsBeatBack)
        {
            return false;
        }

        _secondsLeft = BeatBackSeconds;
        Transform.Rotation = Quaternion.Euler(0, heading, 0);

        // Without a new target it would slide to that of an earlier blow, or to the origin.
        IsBeatBack = NavMeshUtil.SamplePosition(ref target);
        BeatBackPos = IsBeatBack ? target : BeatBackPos;
        return IsBeatBack;
    }

    private protected bool IsAt(Vector3 point) => GeoUtil.GetDistanceSQR(Transform.Position, point, ignoreVeticalOffset: true) < LeastOffsetSquared;
}
