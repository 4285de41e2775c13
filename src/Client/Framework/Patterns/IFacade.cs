/*
 * Gathers in one contract what callers may ask of the facade: sending, which comes from INotifier,
 * and the registries of commands, proxies and managers, each with ways to add, look up, remove and
 * clear.
 */
namespace Framwork.Patterns;

public interface IFacade : INotifier
{
    void RegisterProxy(IProxy proxy);

    IProxy? RetrieveProxy(string proxyName);

    IProxy? RemoveProxy(string proxyName);

    void ClearAllProxy(IReadOnlyCollection<string> keep);

    bool HasProxy(string proxyName);

    void RegisterCommand(string name, Type commandType);

    void RemoveCommand(string name);

    bool HasCommand(string name);

    void ClearAllCommand();

    void NotifyObservers(INotification notification);

    void AddManager(string key, object manager);

    T AddManager<T>(string key) where T : Component, new();

    T? GetManager<T>(string key) where T : class;

    void RemoveManager(string key);

    void ClearAllManager();
}
