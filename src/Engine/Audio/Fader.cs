namespace Engine.Audio;

/// <summary>A level that can be sent in a straight line to another.</summary>
internal struct Fader(float value)
{
    private float _target = value;
    private float _perSecond;

    public float Value { get; private set; } = value;

    public void Start(float target, float seconds)
    {
        _target = Maths.Clamp01(target);
        Value = seconds > 0 ? Value : _target;
        _perSecond = seconds > 0 ? MathF.Abs(_target - Value) / seconds : 0;
    }

    public void Advance(float seconds) => Value = Maths.MoveTowards(Value, _target, _perSecond * seconds + 1e-6f);
}
