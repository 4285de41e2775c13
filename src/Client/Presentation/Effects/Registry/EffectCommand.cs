/*
 * Carries out effect notifications. Those about stored templates and single effects have their
 * body checked and go on to the EffectProxy, which keeps them by name. SpawnEffect finds a
 * template, takes an effect from the pool "Fx", then sets its time, its parent and its
 * registration. Without a proxy nothing is spawned or stored.
 */
using Engine.Content;
using Engine.Pooling;

namespace Client.Presentation;

public sealed class EffectCommand : SimpleCommand
{
    private const float ShortestTime = 0.01f;

    public override void Execute(INotification notification)
    {
        switch (notification.Type, notification.Body)
        {
            case ("ClearEffect", _):
                ProxyUtil.EffectProxy?.OnClear();
                break;
            case ("AddEffectPrefab", object?[] and [var name, var template]):
                ProxyUtil.EffectProxy?.AddEffectPrefab(name as string, template as Template);
                break;
            case ("AddEffectGO", object?[] and [var name, var go]):
                ProxyUtil.EffectProxy?.AddEffectGO(name as string, go as Node);
                break;
            // Reached only when the two-element patterns above have failed, so an array that
            // arrives here has some other length.
            case ("AddEffectPrefab" or "AddEffectGO", var body):
                LogManager.LogError(body is object[]? "'args.Length' is not 2." : "'param' is not 'object[]'.");
                break;
            case ("SpawnEffect", var body):
                SpawnEffect(body as SpawnEffectParam);
                break;

            // Nothing here sends these yet.
            case ("ClearEffectPrefab", _):
                ProxyUtil.EffectProxy?.ClearEffectPrefab();
                break;
            case ("ClearEffectGO", _):
                ProxyUtil.EffectProxy?.ClearEffectGO();
                break;
            case ("RemoveEffectPrefab", string name):
                ProxyUtil.EffectProxy?.RemoveEffectPrefab(name);
                break;
            case ("RemoveEffectGO", string name):
                ProxyUtil.EffectProxy?.RemoveEffectGO(name);
                break;
            case ("RemoveEffectPrefab" or "RemoveEffectGO", _):
                LogManager.LogError("'param' is not 'string'.");
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "EffectCommand.Execute");
                break;
        }
    }

    private static void SpawnEffect(SpawnEffectParam? param)
    {
        if (param?.Name is not { Length: > 0 } name)
        {
            LogManager.LogError(param is null ? "effectParam is null." : "effectName is null or empty.");
            return;
        }

        if (ProxyUtil.EffectProxy is not { } effects)
        {
            return;
        }

        // A living template in the parameter wins over the registered one; a destroyed one counts
        // as missing in either place.
        if ((param.EffectPrefab.Alive() ?? effects.GetEffectPrefab(name)) is not { } template)
        {
            LogManager.LogError("effectPrefab is null. effectName:" + name);
            return;
        }

        if (ObjectPoolUtil.Spawn(template, param.Pos, param.Rot, EffectPool.Name) is not { } effect)
        {
            return;
        }

        // A Time of 0.01 or less leaves the effect's own ending alone. A longer one, say 3,
        // replaces the time that the spawn has set, for this run only.
        if (param.Time > ShortestTime)
        {
            EndingOf(effect)?.LifeTime = param.Time;
        }

        if (param.Parent.Alive() is { } parent)
        {
            // Pos and Rot, already used for the spawn, now count as relative to the parent, so
            // they are written after it is set.
            effect.Transform.SetParent(parent);
            (effect.Transform.LocalPosition, effect.Transform.LocalRotation) = (param.Pos, param.Rot);
        }

        // The first living effect keeps the name. A later one is still spawned, but cannot be
        // found through the proxy.
        if (param.IsSingle && !effects.ContainsEffectGO(name))
        {
            effects.AddEffectGO(name, effect);
        }
    }

    private static AutoDestroyParticle? EndingOf(Node effect)
    {
        if (effect.GetComponent<AutoDestroyParticle>() is null && effect.AddComponent<AutoDestroyParticle>() is IPoolListener added and Component { IsDoomed: false })
        {
            // It came too late for the spawn, without which it would never count down.
            added.OnSpawn();
        }

        // Looked up afresh, because a component just added may have removed itself, for instance
        // when the particle system is missing or loops. The result is then null and the caller
        // sets no time.
        return effect.GetComponent<AutoDestroyParticle>();
    }
}
