namespace Engine.Effects;

/// <summary>The root of an effect that is made of several emitters: plays and stops them as one, and knows when all are through.</summary>
public sealed class EffectPack : Component
{
    private readonly List<ParticleEmitter> _emitters = [];

    public bool IsPlaying => _emitters.Exists(static emitter => emitter.IsAlive(withChildren: false));

    /// <summary>From the beginning; particles that are still there live on.</summary>
    public void Play()
    {
        Stop();
        _emitters.ForEach(static emitter => emitter.Play(withChildren: false));
    }

    /// <summary>It plays on until the last particle has died.</summary>
    public void Stop() => _emitters.ForEach(static emitter => emitter.StopEmitting(withChildren: false));

    protected override void OnCreate()
    {
        base.OnCreate();
        Node.GetComponentsInChildren(_emitters, includeInactive: true);
    }
}
