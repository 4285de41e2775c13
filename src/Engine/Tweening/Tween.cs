namespace Engine.Tweening;

/// <summary>
/// A change over time. It runs from its creation, so set it up in the same call; its start value is read when its delay is over.
/// When its target is destroyed it ends silently, without completion.
/// </summary>
public abstract class Tween
{
    // Frame times that add up to the duration on paper must not miss it by a rounding error.
    private const float Tolerance = 1e-5f;

    private Action? _completed;
    private Ease _ease;
    private bool _relative;
    private bool _begun;

    private protected Tween(EngineObject? target, float seconds)
    {
        Target = target;
        Duration = MathF.Max(0, seconds);
        Services.Get<TweenRunner>().Add(this);
    }

    public float Duration { get; private protected set; }

    public float Delay { get; private set; }

    /// <summary>Neither completed nor killed.</summary>
    public bool IsRunning { get; private set; } = true;

    internal EngineObject? Target { get; }

    internal Sequence? Sequence { get; set; }

    /// <summary>A target has one running tween of each channel at most.</summary>
    internal TweenChannel Channel { get; init; }

    internal bool UsesRealTime { get; private set; }

    internal float Elapsed { get; set; }

    internal virtual bool HasLostTarget => Target is { IsDestroyed: true };

    private protected Ease? ChosenEase { get; private set; }

    private protected bool IsRelative => _relative || Sequence?.IsRelative == true;

    private Ease? SequenceEase => Sequence?.SequenceEase ?? Sequence?.ChosenEase;

    /// <summary>On a sequence: for all its tweens.</summary>
    public Tween Eased(Ease ease)
    {
        ChosenEase = ease;
        return this;
    }

    /// <summary>Nothing is written meanwhile. Call it before the tween goes into a sequence.</summary>
    public Tween Delayed(float seconds)
    {
        Delay = MathF.Max(0, seconds);
        return this;
    }

    /// <summary>Ignores the time scale. Within a sequence, the sequence decides.</summary>
    public Tween OnRealTime()
    {
        UsesRealTime = true;
        return this;
    }

    /// <summary>The end value is added to the start value. On a sequence: for all its tweens, also those added later.</summary>
    public Tween Relative()
    {
        _relative = true;
        return this;
    }

    /// <summary>Called once, after the end value has been written.</summary>
    public Tween Then(Action completed)
    {
        _completed += completed;
        return this;
    }

    /// <summary>Ends it where it is, without completion.</summary>
    public virtual void Kill() => End();

    /// <summary>Moves on to that time since its creation, or since its place in a sequence.</summary>
    internal void AdvanceTo(float time)
    {
        if (HasLostTarget)
        {
            Kill();
        }

        time -= Delay;
        if (!IsRunning || time < 0)
        {
            return;
        }

        if (!_begun)
        {
            _begun = true;
            _ease = SequenceEase ?? ChosenEase ?? Ease.OutExponential;
            Services.Get<TweenRunner>().Claim(this);
            Guard.Run(Target, this, static tween => tween.Begin());
        }

        bool over = time >= Duration - Tolerance;
        Guard.Run(Target, this, over ? 1 : time / Duration, static (tween, progress) => tween.Write(progress));
        if (over && IsRunning)
        {
            End();
            Guard.Raise(_completed);
        }
    }

    /// <summary>Takes the place of a running tween of the same channel.</summary>
    internal virtual void Replace(Tween older) => older.Kill();

    private protected float Way(float progress) => _ease.At(progress);

    private protected abstract void Begin();

    /// <summary><paramref name="progress"/> is the share of the duration; exactly 1 at the last call.</summary>
    private protected abstract void Write(float progress);

    private void End()
    {
        if (IsRunning)
        {
            IsRunning = false;
            Services.Get<TweenRunner>().Release(this);
        }
    }
}

internal enum TweenChannel
{
    None,
    Scale,
    Jolt,
}
