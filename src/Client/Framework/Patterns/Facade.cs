/*
 * Passes calls on to the parts that do the work and holds little logic itself. Notifications go to
 * the controller, or through ScriptNotifier to the scripts, and proxies go to the model.
 * Registering a proxy also makes its message codes known to MsgCodeMap, so proxies should enter
 * here and not through the model directly. The controller and the model are fetched once, in the
 * constructor.
 */
using System.Diagnostics.CodeAnalysis;
using Net.Message;

namespace Framwork.Patterns;

/// <summary>The one door to commands, proxies, managers and the scripts' notifications.</summary>
public partial class Facade : IFacade
{
    private IController _controller;
    private IModel _model;

    protected Facade() => InitFacade();

    /// <summary>Always the application's facade, whoever asks first.</summary>
    public static Facade Instance => AppFacade.Instance;

    /// <summary>
    /// Both short forms end in the overload with three arguments, which is not virtual; there a
    /// missing body or type is null.
    /// </summary>
    public virtual void SendNotification(string name) => SendNotification(name, null, null);

    public virtual void SendNotification(string name, object? body) => SendNotification(name, body, null);

    public void SendNotification(string name, object? body, string? type) => _controller.ExecuteCommand(new Notification(name, body, type));

    public void SendNotificationToLua(string name) => Services.Get<ScriptNotifier>().Send(name);

    /// <summary>
    /// A null body still counts as an argument: the script gets two, the second of them nil, where
    /// the overload without a body gives it one.
    /// </summary>
    public void SendNotificationToLua(string name, object? body) => Services.Get<ScriptNotifier>().Send(name, body);

    public void SendNotificationToLua(string name, object? body, string? type) => Services.Get<ScriptNotifier>().Send(name, body, type);

    /// <summary>Does nothing: dispatch is the controller's.</summary>
    public virtual void NotifyObservers(INotification notification)
    {
    }

    public virtual void RegisterCommand(string name, Type commandType) => _controller.RegisterCommand(name, commandType);

    public virtual void RemoveCommand(string name) => _controller.RemoveCommand(name);

    public virtual bool HasCommand(string name) => _controller.HasCommand(name);

    public void ClearAllCommand() => _controller.ClearAllCommand();

    /// <summary>
    /// Goes through the virtual RegisterCommand name by name, so an override of that method sees
    /// each of them.
    /// </summary>
    public void RegisterMultiCommand(Type commandType, params string[] names) =>
        Array.ForEach(names, name => RegisterCommand(name, commandType));

    public void RemoveMultiCommand(params string[] names) => Array.ForEach(names, RemoveCommand);

    public virtual void RegisterProxy(IProxy proxy)
    {
        // The model comes first, so OnRegister of a newly accepted proxy has finished before its
        // codes reach the map.
        _model.RegisterProxy(proxy);
        // A BaseProxy has filled its code table in its own constructor, so the table can be read
        // here. The two transport proxies are accepted without a table; another kind is still
        // registered, but with an alert.
        if (proxy is BaseProxy networked)
        {
            MsgCodeMap.Instance.RegisterMsgCode(networked);
        }
        else if (proxy is not (NetProxy or UDPNetProxy))
        {
            LogManager.LogAlert($"proxy({proxy.ProxyName}) is not 'BaseProxy'", Model.AlertTag);
        }
    }

    public virtual IProxy? RetrieveProxy(string proxyName)
    {
        // A miss is logged by the model and again here. HasProxy asks without a log entry.
        var proxy = _model.RetrieveProxy(proxyName);
        if (proxy is null)
        {
            LogManager.LogError("proxy is null. proxyName:" + proxyName);
        }

        return proxy;
    }

    public virtual IProxy? RemoveProxy(string proxyName) => _model.RemoveProxy(proxyName);

    public virtual bool HasProxy(string proxyName) => _model.HasProxy(proxyName);

    /// <inheritdoc cref="IModel.ClearAllProxy"/>
    public void ClearAllProxy(IReadOnlyCollection<string> keep) => _model.ClearAllProxy(keep);

    [MemberNotNull(nameof(_controller), nameof(_model))]
    protected virtual void InitFacade()
    {
        // Assigned only where still null, so an override may set its own controller or model
        // before it calls this one.
        _controller ??= Controller.Instance;
        _model ??= Model.Instance;
    }
}
