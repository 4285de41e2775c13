namespace Framwork.Patterns;

public interface ICommand
{
    void Execute(INotification notification);
}

/// <summary>The base of every command. One is made for each notification and forgotten afterwards.</summary>
public class SimpleCommand : Notifier, ICommand
{
    public virtual void Execute(INotification notification)
    {
    }

    /// <summary>The usual answer to a type that the command does not know.</summary>
    protected static void LogInvalidType(INotification notification) => LogManager.LogError("Invalid CommandType: " + notification.Type);
}
