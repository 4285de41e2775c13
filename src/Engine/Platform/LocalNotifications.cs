using System.Text.Json;
using Engine.Content;

namespace Engine.Platform;

/// <summary>A button on a notification. Choosing it calls <paramref name="Handler"/>, the name of a node.</summary>
public sealed record NotificationAction(string Identifier, string Title, string Handler, bool Foreground = true);

/// <summary>A reminder that the device shows later.</summary>
public sealed record LocalNotification(int Id, long DelayMilliseconds, string Title, string Message)
{
    public Color Background { get; init; }

    public bool Sound { get; init; } = true;

    public bool Vibrate { get; init; } = true;

    public bool Lights { get; init; } = true;

    public string BigIcon { get; init; } = "";

    /// <summary>Null for the device's usual sound.</summary>
    public string? SoundName { get; init; }

    public string Channel { get; init; } = "default";

    public IReadOnlyList<NotificationAction> Actions { get; init; } = [];
}

public sealed record ScheduledNotification(DateTimeOffset Due, LocalNotification Notification);

/// <summary>
/// The device's reminders. A desktop has no service that shows them once the program has ended, so this class only keeps them,
/// in the preferences; a host that has one puts a subclass in its place through <see cref="Services.Set"/>.
/// </summary>
public class LocalNotifications
{
    private const string Preference = "LocalNotifications";

    public static LocalNotifications Current => Services.Get<LocalNotifications>();

    /// <summary>Also those of earlier runs, until they are cleared.</summary>
    public IReadOnlyList<ScheduledNotification> Scheduled
    {
        get
        {
            try
            {
                return Json.Read<ScheduledNotification[]>(Preferences.GetText(Preference, "[]")) ?? [];
            }
            catch (JsonException)
            {
                return [];
            }
        }
    }

    /// <summary>Returns its id.</summary>
    public virtual int Schedule(LocalNotification notification)
    {
        var due = Time.Clock.GetUtcNow().AddMilliseconds(notification.DelayMilliseconds);
        Preferences.SetText(Preference, Json.Write(Scheduled.Append(new(due, notification)).ToArray()));
        return notification.Id;
    }

    public virtual void ClearAll() => Preferences.Remove(Preference);
}
