/*
 * Makes copies of one template, hands them out and takes them back for reuse. Spawn takes an idle
 * instance or makes one; Despawn returns it to the idle list, and the registry calls Step for
 * gradual preloading, culling and sweeping. Nodes can be destroyed from outside, so the lists may
 * hold dead records until DropDestroyed runs, and readers check IsUsable.
 */
using Engine.Content;

namespace Engine.Pooling;

/// <summary>The instances of one template within a pool.</summary>
public sealed class TemplatePool
{
    private const int FramesBetweenSweeps = 64;

    private readonly PoolRegistry _registry;
    private readonly List<PooledInstance> _all = [];
    /// <summary>
    /// Those of _all that wait for reuse, longest idle first. Spawning takes from the end and
    /// culling from the front.
    /// </summary>
    private readonly List<PooledInstance> _idle = [];
    private int _stillToPreload;
    /// <summary>
    /// Scaled seconds for which the idle list has been above CullAbove without a break.
    /// </summary>
    private float _crowdedFor;

    internal TemplatePool(Pool pool, PoolRegistry registry, Template template, PoolSettings settings) =>
        (Pool, _registry, Template, Settings) = (pool, registry, template, settings);

    public Pool Pool { get; }

    public Template Template { get; private set; }

    public PoolSettings Settings { get; }

    public int InstanceCount => _all.Count(instance => instance.IsUsable);

    public int IdleCount => _idle.Count(instance => instance.IsUsable);

    /// <summary>Destroys one of its instances for good, in use or idle, without despawn hooks.</summary>
    public void Destroy(Node instance)
    {
        if (_registry.Instances.TryGetValue(instance, out var found) && found.Home == this)
        {
            instance.Destroy();
            DropDestroyed();
        }
    }

    internal void ReplaceIfDestroyed(Template template) => Template = Template.Alive() ?? template;

    internal void BeginPreload()
    {
        _stillToPreload = Settings.Preload;
        // With PreloadOverTime the loop is skipped, and Step makes one each frame.
        while (_stillToPreload > 0 && !Settings.PreloadOverTime)
        {
            PreloadOne();
        }
    }

    internal Node Spawn(Vector3 position, Quaternion rotation)
    {
        var instance = TakeIdle() ?? Make();
        var node = instance.Node;
        node.Transform.SetParent(null, keepWorldPose: false);
        node.Transform.SetPositionAndRotation(position, rotation);

        // Enable hooks belong to the new life already.
        instance.Serial++;
        node.SetActive(true);
        node.Enter();
        // Must precede Tell, which notes Serial and InUse at its start and stops once a hook
        // changes either.
        instance.InUse = true;
        instance.Tell(static listener => listener.OnSpawn());
        return node;
    }

    // It becomes idle last, so that a spawn from within one of its hooks gets another instance.
    internal void Despawn(PooledInstance instance)
    {
        // Cleared before the hooks, so that Pool.Despawn refuses a second request made from within
        // one.
        instance.InUse = false;
        instance.DespawnIn = null;
        instance.Tell(static listener => listener.OnDespawn());
        instance.Node.SetActive(false);
        _idle.Add(instance);
    }

    internal void Step()
    {
        if (_stillToPreload > 0 && Template.IsAlive())
        {
            PreloadOne();
        }

        // Without CullAbove the comparison with null is false, so nothing is culled.
        bool crowded = _idle.Count > Settings.CullAbove;
        _crowdedFor = crowded ? _crowdedFor + Time.Delta : 0;
        if (crowded && _crowdedFor >= Settings.CullDelay)
        {
            _crowdedFor = 0;
            // With 12 usable idle ones, CullAbove 4 and CullPerPass 5, this pass destroys 5 and
            // the next, a CullDelay later, the remaining 3. If dead records made the list look
            // crowded, the number can be zero or negative; Take then yields none, and only the
            // sweep has an effect.
            DestroyIdle(Math.Min(Settings.CullPerPass, IdleCount - Settings.CullAbove.GetValueOrDefault()));
        }
        else if (Time.FrameCount % FramesBetweenSweeps == 0)
        {
            DropDestroyed();
        }
    }

    /// <summary>Those that have been idle longest go first.</summary>
    internal void DestroyIdle(int atMost)
    {
        foreach (var instance in _idle.Where(instance => instance.IsUsable).Take(atMost))
        {
            instance.Node.Destroy();
        }

        DropDestroyed();
    }

    internal void ForgetAll(bool destroy)
    {
        foreach (var instance in _all)
        {
            // Forgotten first, so that the registry no longer knows the node when its destruction
            // begins.
            Forget(instance);
            if (destroy)
            {
                instance.Node.Destroy();
            }
        }

        _all.Clear();
        _idle.Clear();
        _stillToPreload = 0;
    }

    private void PreloadOne()
    {
        _stillToPreload--;
        var instance = Make();
        // Switched on and off again without spawn hooks; InUse stays false and Serial 0 until the
        // first real spawn.
        instance.Node.SetActive(true);
        instance.Node.Transform.SetParent(Pool.Transform, keepWorldPose: false);
        instance.Node.SetActive(false);
        _idle.Add(instance);
    }

    /// <summary>
    /// Adds the record to the registry and to _all, but not to _idle: Spawn uses it at once, and
    /// PreloadOne files it itself.
    /// </summary>
    private PooledInstance Make()
    {
        var instance = new PooledInstance(Copier.CopyTree(Template.Root), this);
        _registry.Instances.Add(instance.Node, instance);
        _all.Add(instance);
        return instance;
    }

    private PooledInstance? TakeIdle()
    {
        while (_idle is [.., var last])
        {
            // Dead records leave _idle here, but stay in _all and the registry until the next
            // DropDestroyed.
            _idle.RemoveAt(_idle.Count - 1);
            if (last.IsUsable)
            {
                return last;
            }
        }

        return null;
    }

    private void DropDestroyed()
    {
        // The registry entries go first, since they are found through _all, which is purged
        // afterwards.
        foreach (var instance in _all)
        {
            if (!instance.IsUsable)
            {
                Forget(instance);
            }
        }

        _all.RemoveAll(static instance => !instance.IsUsable);
        _idle.RemoveAll(static instance => !instance.IsUsable);
    }

    private void Forget(PooledInstance instance)
    {
        // Makes the registry's Step drop the instance from its waiting list.
        instance.DespawnIn = null;
        _registry.Instances.Remove(instance.Node);
    }
}
