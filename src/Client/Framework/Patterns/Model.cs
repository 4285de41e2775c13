/*
 * Keeps the proxies by name and calls their hooks: OnRegister when one is accepted, OnClear when
 * it is reset, OnRemove after it has left. One lock guards the table. OnRegister and OnClear run
 * inside it: the same thread may enter again, but a hook that waits for another thread which needs
 * the registry would hang.
 */
namespace Framwork.Patterns;

public interface IModel
{
    void RegisterProxy(IProxy proxy);

    IProxy? RetrieveProxy(string proxyName);

    IProxy? RemoveProxy(string proxyName);

    /// <summary>Resets every proxy whose name is not in <paramref name="keep"/>. All stay registered.</summary>
    void ClearAllProxy(IReadOnlyCollection<string> keep);

    bool HasProxy(string proxyName);
}

/// <summary>The proxies by name, in the order of their registration.</summary>
public class Model : IModel
{
    internal const string AlertTag = "NetworkManager:RegisterProxy";

    private readonly Lock _gate = new();
    private readonly OrderedDictionary<string, IProxy> _proxies = [];

    /// <summary>
    /// InitModel is virtual and runs before the constructor body of a subclass.
    /// </summary>
    public Model() => InitModel();

    public static IModel Instance => Services.Get<Model>();

    public virtual void RegisterProxy(IProxy proxy)
    {
        lock (_gate)
        {
            // The first proxy of a name stays. A second one is neither stored nor told through
            // OnRegister; only the alert shows it.
            if (_proxies.TryAdd(proxy.ProxyName, proxy))
            {
                proxy.OnRegister();
            }
            else
            {
                LogManager.LogAlert($"{proxy.ProxyName} has already been registered.", AlertTag);
            }
        }
    }

    public virtual IProxy? RetrieveProxy(string proxyName)
    {
        lock (_gate)
        {
            if (!_proxies.TryGetValue(proxyName, out var proxy))
            {
                LogManager.LogError($"Can not find the proxy: {proxyName}.");
            }

            return proxy;
        }
    }

    public virtual bool HasProxy(string proxyName)
    {
        lock (_gate)
        {
            return _proxies.ContainsKey(proxyName);
        }
    }

    public virtual IProxy? RemoveProxy(string proxyName)
    {
        IProxy? proxy;
        lock (_gate)
        {
            _proxies.Remove(proxyName, out proxy);
        }

        // Outside the lock and after the removal, so the name is already free and the hook may
        // register a successor under it. An unknown name calls no hook and returns null.
        proxy?.OnRemove();
        return proxy;
    }

    public virtual void ClearAllProxy(IReadOnlyCollection<string> keep)
    {
        // Held through all the resets, so other threads wait for the registry meanwhile. An
        // exception from one OnClear leaves the proxies after it without their reset.
        lock (_gate)
        {
            // A copy, because a proxy may use the registry while it clears itself.
            foreach (var proxy in _proxies.Values.Where(proxy => !keep.Contains(proxy.ProxyName)).ToArray())
            {
                proxy.OnClear();
            }
        }
    }

    protected virtual void InitModel()
    {
    }
}
