namespace Engine.Effects;

public sealed partial class ParticleEmitter : IEffect
{
    private const float PrewarmStep = 0.1f;
    private const float ShortestDuration = 0.01f;

    // A longer move in one frame is a leap, and leaves nothing on the way.
    private const float LongestStride = 4;

    private bool _isStarting;
    private float _time;
    private float _owed;
    private Vector3 _lastPosition;

    public ParticleEmitter() => Swarm = new Swarm(this);

    /// <summary>Also during the start delay.</summary>
    public bool IsEmitting { get; private set; }

    public int ParticleCount => Swarm.Particles.Length;

    /// <summary>It emits no more and its last particle has died.</summary>
    public bool HasStopped => !IsEmitting && ParticleCount == 0;

    internal Swarm Swarm { get; }

    /// <summary>Whether it, or any system below it, emits or has particles.</summary>
    public bool IsRunning(bool withChildren = true)
    {
        using var _ = Systems(withChildren, out var systems);
        return systems.Exists(static system => !system.HasStopped);
    }

    /// <summary>Starts from the beginning unless it emits already.</summary>
    public void Play(bool withChildren = true) => ForEach(withChildren, static system => system.Begin());

    /// <summary>The particles live their lives out.</summary>
    public void StopEmitting(bool withChildren = true) => ForEach(withChildren, static system => system.IsEmitting = false);

    /// <summary>Removes the particles; emitting goes on.</summary>
    public void Clear(bool withChildren = true) => ForEach(withChildren, static system => system.Swarm.Clear());

    /// <summary>Stops emitting and removes the particles.</summary>
    public void Stop(bool withChildren = true)
    {
        StopEmitting(withChildren);
        Clear(withChildren);
    }

    bool IEffect.Step()
    {
        if (_isStarting && IsEmitting)
        {
            Start();
        }

        float seconds = Time.Delta * SimulationSpeed;
        Advance(seconds, InWorld ? DriftOver(seconds) : default);
        return !HasStopped;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (PlaysOnEnable)
        {
            Begin();
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop(withChildren: false);
    }

    private void Begin()
    {
        if (!IsEmitting && IsActiveAndEnabled)
        {
            IsEmitting = _isStarting = true;
            Services.Get<EffectRunner>().Add(this);
        }
    }

    // Not in Play: whoever spawns an effect places it and changes its sizes and delays afterwards.
    private void Start()
    {
        bool warm = Prewarms && Loops;
        (_isStarting, _owed, _time) = (false, 0, warm ? 0 : -StartDelay.Draw(Services.Get<EffectRunner>().Chance));
        _lastPosition = Transform.Position;
        for (float left = warm ? StartLifetime.Max : 0; left > 0; left -= PrewarmStep)
        {
            Advance(PrewarmStep, default);
        }
    }

    private Vector3 DriftOver(float seconds)
    {
        var stride = Transform.Position - _lastPosition;
        _lastPosition = Transform.Position;
        return seconds > 0 && stride.Length() <= LongestStride ? stride / seconds : default;
    }

    private void Advance(float seconds, Vector3 drift)
    {
        Swarm.Move(seconds);
        float duration = MathF.Max(Duration, ShortestDuration);
        while (IsEmitting && seconds > 0)
        {
            float from = _time;
            _time = MathF.Min(from + seconds, duration);
            seconds = _time < duration ? 0 : seconds - (duration - from);
            Emit(from, _time, seconds, drift);
            if (_time >= duration)
            {
                (_time, IsEmitting) = (0, Loops);
            }
        }
    }

    /// <summary>Each particle has the age and the birthplace of its own moment within the frame, so that slow frames make no clumps.</summary>
    private void Emit(float from, float to, float secondsSince, Vector3 drift)
    {
        foreach (var burst in Bursts)
        {
            for (int i = 0; burst.Time >= from && burst.Time < to && i < burst.Count; i++)
            {
                Swarm.Add(secondsSince + to - burst.Time, drift);
            }
        }

        for (_owed += Rate * MathF.Max(0, to - MathF.Max(0, from)); _owed >= 1 && Rate > 0;)
        {
            Swarm.Add(secondsSince + --_owed / Rate, drift);
        }
    }

    private void ForEach(bool withChildren, Action<ParticleEmitter> action)
    {
        using var _ = Systems(withChildren, out var systems);
        systems.ForEach(action);
    }

    private ListPool<ParticleEmitter>.Lease Systems(bool withChildren, out List<ParticleEmitter> systems)
    {
        var lease = ListPool<ParticleEmitter>.Rent(out systems);
        systems.Add(this);
        foreach (var child in withChildren ? Transform.Children : [])
        {
            child.Node.GetComponentsInChildren(systems);
        }

        return lease;
    }
}
