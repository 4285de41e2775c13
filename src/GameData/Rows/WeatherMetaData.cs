namespace StaticData;

/// <summary>The weather of a copy, by the copy's id.</summary>
public sealed class WeatherMetaData
{
    public int ID;
    public int type;
    public string? cloudy;
    public List<int>? playbackTime;
    public int Duration;
}
