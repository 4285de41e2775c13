namespace Engine;

/// <summary>The state behind <see cref="Time"/>. Sums are doubles, so that frame times still count after hours.</summary>
internal sealed class Clocks(TimeProvider source)
{
    // Game code writes scale × 0.02, which is 0 while it is frozen.
    public const float ShortestFixedStep = 0.0001f;

    // Five steps of 0.02 must fit into a frame of 0.1, whatever the rounding.
    public const double Rounding = 1e-6;

    private float _frameDelta;
    private double _scaled;
    private double _unstepped;
    private bool _inFixedStep;

    public Clocks() : this(TimeProvider.System)
    {
    }

    public TimeProvider Source => source;

    public long StartedAt { get; } = source.GetTimestamp();

    public int FrameCount { get; private set; }

    public float Delta { get; private set; }

    public float UnscaledDelta { get; private set; }

    public float SmoothDelta { get; private set; }

    /// <summary>Inside a fixed step, that step's moment: intervals between blows must not depend on the frame rate.</summary>
    public double Scaled => _inFixedStep ? _scaled - _unstepped : _scaled;

    public double Unscaled { get; private set; }

    public double SceneLoadedAt { get; set; }

    public float Scale { get; set; } = 1;

    public float FixedStep { get; set; } = 0.02f;

    public int TargetFrameRate { get; set; } = 60;

    public void BeginFrame(float seconds)
    {
        UnscaledDelta = seconds;
        Delta = _frameDelta = seconds * Scale;
        SmoothDelta = FrameCount++ == 0 ? Delta : float.Lerp(SmoothDelta, Delta, 0.2f);
        Unscaled += seconds;
        _scaled += Delta;
        _unstepped += Delta;
    }

    /// <summary>Whether this frame has time left for one more fixed step.</summary>
    public bool BeginFixedStep()
    {
        _inFixedStep = _frameDelta > 0 && _unstepped + Rounding >= FixedStep;
        if (_inFixedStep)
        {
            _unstepped -= FixedStep;
        }

        Delta = _inFixedStep ? FixedStep : _frameDelta;
        return _inFixedStep;
    }
}
