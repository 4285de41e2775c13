namespace StaticData;

/// <summary>The text of a device notification.</summary>
public sealed class TuiSongMetaData
{
    public int id;
    public string? name;
    public int functionID;
    public List<int>? mapId;
    public string? content;
}
