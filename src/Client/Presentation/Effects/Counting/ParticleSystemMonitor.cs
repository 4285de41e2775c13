using Engine.Effects;

namespace Client.Presentation;

/// <summary>On the root of every effect: has its particle systems counted. Those that are hidden at its creation never count.</summary>
public sealed class ParticleSystemMonitor : Component
{
    private List<ParticleEmitter> _particleSystems = [];

    public int ParticleSystemCount => _particleSystems.Count;

    protected override void OnCreate()
    {
        _particleSystems = Node.GetComponentsInChildren<ParticleEmitter>();
        Announce(static (manager, system) => manager.AddParticleSystem(new(system)));
    }

    protected override void OnEnable() => Announce(static (manager, system) => manager.ActiveParticleSystem(system));

    protected override void OnDisable() => Announce(static (manager, system) => manager.DeactiveParticleSystem(system));

    protected override void OnDestroy() => Announce(static (manager, system) => manager.RemoveParticleSystem(system.InstanceId));

    private void Announce(Action<ParticleSystemManager, ParticleEmitter> tell)
    {
        if (ManagerUtil.ParticleSystemManager is not { } manager)
        {
            return;
        }

        for (int i = 0; i < _particleSystems.Count; i++)
        {
            if (_particleSystems[i].IsDestroyed)
            {
                // Nobody else would ever take it out of the counts.
                manager.RemoveParticleSystem(_particleSystems[i].InstanceId);
                LogManager.LogError($"particleSystem is null. i:{i} transform:{Name}");
            }
            else
            {
                tell(manager, _particleSystems[i]);
            }
        }
    }
}
