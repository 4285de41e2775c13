namespace Client.Framework;

/// <summary>The content of the file "Settings". Only the language is read by compiled code; the rest is carried along.</summary>
public sealed class ClientSettings
{
    public bool IsMusic { get; set; }

    public bool IsSound { get; set; }

    public float VolumeMusic { get; set; }

    public float VolumeSound { get; set; }

    public bool IsEffect { get; set; }

    /// <summary>How many other players are shown; 0 is "not set".</summary>
    public int NumScreenPlayer { get; set; }

    public string? Language { get; set; }
}
