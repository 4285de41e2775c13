/*
 * Shows a pooled effect at a position and takes it back after Seconds of scaled time. Show spawns
 * from the given template or loads one first, Spawn starts the timer, and Hide ends it.
 */
using Engine.Content;
using Engine.Pooling;

namespace Client.Players;

/// <summary>One of the entities' effects that a timer gives back to the pool.</summary>
internal sealed record BriefEffect(string Name, float Seconds, string WhenGone, string Tag = "")
{
    private const string Pool = "Fx";

    /// <summary>Without a template at hand it is loaded by name.</summary>
    public void Show(Template? template, Vector3 position)
    {
        if (template.Alive() is not null)
        {
            Spawn(template, position);
        }
        else
        {
            ResUtil.LoadPrefab(ResConst.EFFECT_CATEGORY, "FX_Entity", Name, loaded => Spawn(loaded as Template, position));
        }
    }

    private void Spawn(Template? template, Vector3 position)
    {
        if (template is not null && ObjectPoolUtil.Spawn(template, position, Quaternion.Identity, Pool) is { } effect)
        {
            // The node may go back to the pool and be spawned again before the timer fires. The
            // serial taken here then differs from the node's own, and Hide leaves the newer use
            // alone.
            int serial = Pools.SpawnSerial(effect);
            TimerUtil.OnceFollowingScale(Seconds, (_, _) => Hide(effect, serial), effect);
        }
    }

    private void Hide(Node effect, int serial)
    {
        if (effect.Alive() is null)
        {
            LogManager.LogAlertDebug(WhenGone, Tag);
        }
        else if (effect.ActiveSelf && Pools.SpawnSerial(effect) == serial)
        {
            ObjectPoolUtil.Despawn(effect, Pool, returnToPool: true);
        }
    }
}
