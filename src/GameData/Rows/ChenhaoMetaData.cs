namespace StaticData;

/// <summary>A title that a player wears, by <see cref="titleID"/>.</summary>
public sealed class ChenhaoMetaData
{
    public int titleID;
    public string? titleName;
    public Dictionary<int, int>? titleAttributes;
    public string? titleResource;
    public string? titleEffect;
    public string? titleOrigin;
    public string? titleValidTime;
}
