using Engine.Content;

namespace Engine.Pooling;

/// <summary>
/// A named pool, on its group node. It dies with that node, so with the scene, and then forgets its instances.
/// </summary>
public sealed class Pool : Component
{
    private readonly Dictionary<string, TemplatePool> _byTemplateName = [];
    private readonly PoolRegistry _registry;

    internal Pool(string poolName, PoolRegistry registry) => (PoolName, _registry) = (poolName, registry);

    public string PoolName { get; }

    public IReadOnlyCollection<TemplatePool> TemplatePools => _byTemplateName.Values;

    /// <summary>Templates go by name: one that was loaded anew keeps using the pool, and the nodes, of the first.</summary>
    public TemplatePool? FindTemplatePool(string templateName) => _byTemplateName.GetValueOrDefault(templateName);

    /// <summary>The settings count only when the template has no pool here yet.</summary>
    public TemplatePool GetOrAddTemplatePool(Template template, PoolSettings? settings = null)
    {
        if (FindTemplatePool(template.Name) is { } known)
        {
            known.ReplaceIfDestroyed(template);
            return known;
        }

        var added = _byTemplateName[template.Name] = new TemplatePool(this, _registry, template, settings ?? PoolSettings.Default);
        added.BeginPreload();
        return added;
    }

    /// <summary>An idle instance or a new one, without a parent. Its spawn hooks have run when the call returns.</summary>
    public Node Spawn(Template template, Vector3 position, Quaternion rotation) => GetOrAddTemplatePool(template).Spawn(position, rotation);

    /// <summary>
    /// Takes it back now or after scaled seconds; it keeps its parent. A new request replaces a pending one.
    /// </summary>
    public void Despawn(Node instance, float delay = 0)
    {
        if (Find(instance) is not { InUse: true } found)
        {
            Log.Warning($"{instance.Name} cannot be despawned: it is not in use from the pool {PoolName}.");
        }
        else if (delay > 0)
        {
            _registry.DespawnLater(found, delay);
        }
        else
        {
            found.Home.Despawn(found);
        }
    }

    /// <summary>Spawned from this pool and not yet given back.</summary>
    public bool IsActive(Node? instance) => Find(instance) is { InUse: true };

    /// <summary>The template pool that made the instance, in use or idle.</summary>
    public TemplatePool? TemplatePoolOf(Node? instance) => Find(instance)?.Home;

    public Template? TemplateOf(Node? instance) => TemplatePoolOf(instance)?.Template;

    /// <summary>Destroys all idle instances and drops the template pools that have no instance left.</summary>
    public void DestroyIdleInstances()
    {
        foreach (var (name, templatePool) in _byTemplateName)
        {
            templatePool.DestroyIdle(int.MaxValue);
            if (templatePool.InstanceCount == 0)
            {
                _byTemplateName.Remove(name);
            }
        }
    }

    internal void CollectTemplatePools(List<TemplatePool> results)
    {
        foreach (var templatePool in _byTemplateName.Values)
        {
            results.Add(templatePool);
        }
    }

    internal void DestroyWithInstances()
    {
        Close(destroyInstances: true);
        Node.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Close(destroyInstances: false);
    }

    private void Close(bool destroyInstances)
    {
        foreach (var templatePool in _byTemplateName.Values)
        {
            templatePool.ForgetAll(destroyInstances);
        }

        _byTemplateName.Clear();
        if (_registry.ByName.GetValueOrDefault(PoolName) == this)
        {
            _registry.ByName.Remove(PoolName);
        }
    }

    private PooledInstance? Find(Node? node) =>
        node.IsAlive() && _registry.Instances.TryGetValue(node, out var instance) && instance.Home.Pool == this ? instance : null;
}
