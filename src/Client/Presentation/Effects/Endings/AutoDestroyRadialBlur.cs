using Engine.Effects;
using Engine.Pooling;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Gives its node back to the pool "Fx" when the blur or the pack on it has played out, or is hidden.</summary>
public sealed class AutoDestroyRadialBlur : Component, IPoolListener
{
    private bool _alreadyDespawned = true;
    private RadialBlur? _blur;
    private EffectPack? _packEffect;

    private bool IsPlaying => Node.ActiveInHierarchy && (_blur is { IsPlaying: true } || _packEffect is { IsPlaying: true });

    void IPoolListener.OnSpawn() => _alreadyDespawned = false;

    void IPoolListener.OnDespawn() => _alreadyDespawned = true;

    protected override void OnCreate()
    {
        (_blur, _packEffect) = (GetComponent<RadialBlur>(), GetComponent<EffectPack>());

        // Added to an effect that is out already, it has missed the spawn hook.
        _alreadyDespawned = ManagerUtil.ObjectPoolManager?.IsSpawnedByPool(Node, EffectPool.Name) != true;
    }

    protected override void OnFrame() => Check();

    protected override void OnDisable() => Check();

    private void Check()
    {
        if (!_alreadyDespawned && !IsPlaying && !Node.IsDying)
        {
            _alreadyDespawned = true;
            EffectPool.GiveBack(Node);
        }
    }
}
