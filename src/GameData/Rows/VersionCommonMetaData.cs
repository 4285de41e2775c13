namespace StaticData;

/// <summary>A text that start-up shows before any other table can be read.</summary>
public sealed class VersionCommonMetaData
{
    public int ID;
    public string? Language;
    public string? Key;
    public string? Prompt;
}
