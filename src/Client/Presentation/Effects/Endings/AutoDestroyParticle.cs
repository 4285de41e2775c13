using Engine.Effects;

namespace Client.Presentation;

/// <summary>Ends an effect when the last particle of its root's system can have died.</summary>
public sealed class AutoDestroyParticle : TimedEffect
{
    private ParticleEmitter _particleSystem = null!;
    private float? _lifeTime;

    /// <summary>The seconds left of this run; the next spawn has the usual time again.</summary>
    [Transient]
    public float LifeTime
    {
        get => CurLifeTime;
        set => CurLifeTime = value;
    }

    // As of the first spawn: its users change the system's numbers afterwards.
    private protected override float RunTime => _lifeTime ??= _particleSystem.Duration + _particleSystem.StartLifetime.Constant;

    /// <summary>Ends the effect in the next frame.</summary>
    public void Stop()
    {
        if (RequireInit())
        {
            _particleSystem.StopEmitting();
            CurLifeTime = 0;
        }
    }

    private protected override void Silence() => _particleSystem.Stop();

    protected override void OnCreate()
    {
        _particleSystem = GetComponent<ParticleEmitter>()!;
        string? fault = _particleSystem switch
        {
            null => "_particleSystem is null. ",
            { Loops: true } => "The particle system loops. ",
            _ when Topmost(Node) is var root && root != Node => $"The root {root.Name} may have only one AutoDestroyParticle. ",
            _ => null,
        };
        if (fault is not null)
        {
            LogManager.LogError(fault + Name);
            Destroy();
        }
    }

    // Not by look-up, which no longer finds one that has just removed itself.
    private static Node Topmost(Node node)
    {
        foreach (var component in node.Parent is { } parent ? parent.Components : [])
        {
            if (component is AutoDestroyParticle)
            {
                return Topmost(component.Node);
            }
        }

        return node;
    }
}
