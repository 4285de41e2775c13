namespace Engine.Effects;

/// <summary>The root of an effect that is made of several emitters: plays and stops them as one, and knows when all are through.</summary>
public sealed class EffectPack : Component
{
    private List<ParticleEmitter>? _emitters;

    public bool IsPlaying => Emitters.Exists(static emitter => emitter.IsRunning(withChildren: false));

    private List<ParticleEmitter> Emitters => _emitters ??= Node.GetComponentsInChildren<ParticleEmitter>(includeInactive: true);

    /// <summary>From the beginning; particles that are still there live on.</summary>
    public void Play()
    {
        Stop();
        Emitters.ForEach(static emitter => emitter.Play(withChildren: false));
    }

    /// <summary>It plays on until the last particle has died.</summary>
    public void Stop() => Emitters.ForEach(static emitter => emitter.StopEmitting(withChildren: false));
}
