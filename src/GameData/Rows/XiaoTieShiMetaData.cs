namespace StaticData;

/// <summary>A tip of the loading panel. Ids run from 1 without gaps.</summary>
public sealed class XiaoTieShiMetaData
{
    public int ID;
    public string? Prompt;
}
