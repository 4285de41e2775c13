namespace Client.Presentation;

/// <summary>What is turned down, and for how long, when a sound of one bus plays.</summary>
public sealed class DuckingSetting
{
    public AudioBusEnum bus;

    /// <summary>While a duck runs, one of a smaller priority is ignored.</summary>
    public int priority;
    public float sustainTime;
    public DuckingPlaylistInfo? duckingPlaylistInfo;
    public List<DuckingBusInfo> duckingBusInfos = [];

    public string busName => bus.BusName();
}

public sealed class DuckingPlaylistInfo
{
    public bool enable;
    public float volume = 1;
    public float attackTime;
    public float releaseTime;
}

public sealed class DuckingBusInfo
{
    public AudioBusEnum bus;
    public float volume = 1;
    public float attackTime;
    public float releaseTime;

    public string busName => bus.BusName();
}
