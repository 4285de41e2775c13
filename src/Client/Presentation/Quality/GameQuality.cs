namespace Client.Presentation;

/// <summary>The graphics quality levels. They travel as plain numbers: in preferences, to scripts and to components.</summary>
public enum GameQuality
{
    /// <summary>Not chosen yet.</summary>
    NONE,
    LOW,
    MEDIUM,
    HIGH,
}
