/*
 * Gives a class the three ways to send a notification and passes each call on to the facade, which
 * is looked up once, while the object is constructed; a subclass such as a command can therefore
 * send at any time.
 */
namespace Framwork.Patterns;

public interface INotifier
{
    void SendNotification(string name);

    void SendNotification(string name, object? body);

    void SendNotification(string name, object? body, string? type);
}

/// <summary>Sends through the facade that stood when it was made.</summary>
public class Notifier : INotifier
{
    public Facade Facade { get; } = Facade.Instance;

    public virtual void SendNotification(string name) => Facade.SendNotification(name);

    public virtual void SendNotification(string name, object? body) => Facade.SendNotification(name, body);

    public virtual void SendNotification(string name, object? body, string? type) => Facade.SendNotification(name, body, type);
}
