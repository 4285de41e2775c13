namespace Framwork.Patterns;

/// <summary>One request between parts of the client. The name chooses who gets it, the type what they do.</summary>
public interface INotification
{
    string Name { get; }

    object? Body { get; set; }

    string? Type { get; set; }

    string ToString();
}

public class Notification(string name, object? body = null, string? type = null) : INotification
{
    public virtual string Name => name;

    public virtual object? Body { get; set; } = body;

    public virtual string? Type { get; set; } = type;

    public override string ToString() => $"Notification Name: {Name}\nBody:{Body ?? "null"}\nType:{Type ?? "null"}";
}
