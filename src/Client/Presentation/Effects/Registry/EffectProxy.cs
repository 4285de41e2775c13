/*
 * Keeps three registries by name: effect templates, single effects, and lists of buff effect data
 * that wait for a load. The first two share the generic Add and Remove, and their look-ups pass
 * through Alive, so a destroyed object reads as null and its name can be taken again. A refused
 * Add is logged and not thrown, so the caller can learn of it only by looking the name up.
 */
using Engine.Content;

namespace Client.Presentation;

/// <summary>Effect templates and single effects by name. It owns neither, and a destroyed one counts as absent.</summary>
public sealed class EffectProxy() : BaseProxy(NAME)
{
    public new const string NAME = "EffectProxy";

    private readonly Dictionary<string, Template?> _templates = [];
    private readonly Dictionary<string, Node?> _singles = [];
    private readonly Dictionary<string, List<BuffEffectData>> _waitingBuffEffects = [];

    public Template? GetEffectPrefab(string name) => _templates.GetValueOrDefault(name).Alive();

    public void AddEffectPrefab(string? name, Template? template) => Add(_templates, name, template, "Prefab({0}) is already existed.");

    public void RemoveEffectPrefab(string name) => Remove(_templates, name, "Prefab({0}) is not existed.");

    public void ClearEffectPrefab() => _templates.Clear();

    /// <summary>It may be lying in its pool.</summary>
    public Node? GetEffectGO(string name) => _singles.GetValueOrDefault(name).Alive();

    public bool ContainsEffectGO(string name) => GetEffectGO(name) is not null;

    public void AddEffectGO(string? name, Node? go) => Add(_singles, name, go, "Node({0}) is already existed.");

    public void RemoveEffectGO(string name) => Remove(_singles, name, "Node({0}) is not existed.");

    public void ClearEffectGO() => _singles.Clear();

    /// <summary>A new list is not stored until it is handed to <see cref="ModifyLoadingBuffEffectDatas"/>.</summary>
    public List<BuffEffectData> GetLoadingBuffEffectDatas(string name) => _waitingBuffEffects.GetValueOrDefault(name) ?? [];

    /// <summary>
    /// Replaces whatever list the name had. A list that is already stored is handed out itself by
    /// the getter, so additions to it count even before this call.
    /// </summary>
    public void ModifyLoadingBuffEffectDatas(string name, List<BuffEffectData> waiting) => _waitingBuffEffects[name] = waiting;

    public void RemoveLoadingBuffEffectDatas(string name)
    {
        if (!_waitingBuffEffects.Remove(name))
        {
            LogManager.LogError("The loadingBuffEffectDatas is not existed. buffEffectName:" + name);
        }
    }

    /// <summary>The waiting lists stay, since their loads are still under way.</summary>
    public override void OnClear()
    {
        // Only the names are forgotten: no effect is destroyed or given back to its pool here.
        ClearEffectPrefab();
        ClearEffectGO();
    }

    private static void Add<T>(Dictionary<string, T?> registry, string? name, T? entry, string taken) where T : EngineObject
    {
        if (string.IsNullOrEmpty(name))
        {
            LogManager.LogError("effectName is null or empty.");
        }
        else if (registry.GetValueOrDefault(name).IsAlive())
        {
            LogManager.LogError(string.Format(taken, name));
        }
        else
        {
            // The indexer is needed because the name may still hold a destroyed entry, on which
            // Dictionary.Add would throw. A null entry is stored as well, and reads as absent.
            registry[name] = entry;
        }
    }

    private static void Remove<T>(Dictionary<string, T?> registry, string name, string absent) where T : EngineObject
    {
        // A destroyed entry is taken out too, but is logged just like a name that was never there.
        if (!registry.Remove(name, out var entry) || !entry.IsAlive())
        {
            LogManager.LogError(string.Format(absent, name));
        }
    }
}
