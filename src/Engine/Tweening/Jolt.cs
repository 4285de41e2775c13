namespace Engine.Tweening;

/// <summary>A shake or a punch: a fading swing of the local position that stays within its range and ends where it began.</summary>
internal sealed class Jolt : Tween
{
    private const float ShakesPerSecond = 30;
    private const float PunchSwings = 2.5f;

    private readonly Transform _transform;
    private readonly Vector3 _range;
    private readonly bool _random;
    private Vector3? _origin;
    private Vector3 _offset;
    private int _beat = -1;

    public Jolt(Transform transform, Vector3 range, float seconds, bool random) : base(transform, seconds)
    {
        (_transform, _range, _random) = (transform, range, random);
        Channel = TweenChannel.Jolt;
    }

    // The older one is in mid-swing: taking that place for the origin would let the node wander off.
    internal override void Replace(Tween older)
    {
        _origin = ((Jolt)older)._origin;
        base.Replace(older);
    }

    private protected override void Begin() => _origin ??= _transform.LocalPosition;

    private protected override void Write(float progress)
    {
        var swing = _random ? Shake(progress) : new Vector3(float.SinPi(2 * PunchSwings * MathF.Sqrt(progress)));
        _transform.LocalPosition = _origin.GetValueOrDefault() + swing * _range * (1 - progress);
    }

    private Vector3 Shake(float progress)
    {
        int beat = (int)(progress * Duration * ShakesPerSecond);
        if (beat != _beat)
        {
            _beat = beat;
            _offset = new Vector3(Rng.Range(-1f, 1f), Rng.Range(-1f, 1f), Rng.Range(-1f, 1f));
        }

        return _offset;
    }
}
