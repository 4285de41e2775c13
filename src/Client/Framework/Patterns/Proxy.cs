namespace Framwork.Patterns;

public interface IProxy
{
    string ProxyName { get; }

    object? Data { get; set; }

    void OnRegister();

    void OnRemove();

    /// <summary>The player returns to the login: forget what belongs to the session.</summary>
    void OnClear();
}

/// <summary>A named model. A concrete one passes its class name, which is also its constant <c>NAME</c>.</summary>
public class Proxy(string? proxyName = null, object? data = null) : IProxy
{
    public const string NAME = "Proxy";

    public virtual string ProxyName { get; } = proxyName ?? NAME;

    public virtual object? Data { get; set; } = data;

    public virtual void OnRegister()
    {
    }

    public virtual void OnRemove()
    {
    }

    public virtual void OnClear()
    {
    }
}
