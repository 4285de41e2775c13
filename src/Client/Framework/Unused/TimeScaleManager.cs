namespace LuaLayer;

/// <summary>Temporary slow motion.</summary>
public sealed class TimeScaleManager : SingletonMono<TimeScaleManager>
{
    private const float NormalFixedStep = 0.02f;

    private int _timer = TimerManager.NoTimer;
    private (float Scale, float Duration)? _request;

    public TimeScaleManager() => SingletonType = SingletonType.PerSceneInstance;

    /// <summary>
    /// Begins in the next frame hook and replaces a running one. Its timer counts the scale twice,
    /// so it lasts <paramref name="duration"/> / <paramref name="timeScale"/> real seconds.
    /// </summary>
    public void SlowMotion(float timeScale, float duration) => _request = (timeScale, duration);

    protected override void OnFrame()
    {
        if (_request is var (scale, duration))
        {
            _request = null;
            Begin(scale, duration);
        }
    }

    private static void Apply(float scale)
    {
        Time.Scale = scale;
        Time.FixedStep = scale * NormalFixedStep;
    }

    private void Begin(float scale, float duration)
    {
        TimerUtil.Remove(ref _timer);
        _timer = TimerUtil.OnceFollowingScale(duration * scale, static (_, _) => Apply(1));
        Apply(scale);
    }
}
