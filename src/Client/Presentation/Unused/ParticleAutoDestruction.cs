using Engine.Effects;

namespace Client.Presentation;

/// <summary>Destroys an effect that comes from no pool, once all its particle systems have stopped.</summary>
public sealed class ParticleAutoDestruction : Component
{
    private List<ParticleEmitter> _particleSystems = [];

    protected override void OnStart() => _particleSystems = Node.GetComponentsInChildren<ParticleEmitter>();

    protected override void OnFrame()
    {
        if (_particleSystems.TrueForAll(static system => system.HasStopped))
        {
            Node.Destroy();
        }
    }
}
