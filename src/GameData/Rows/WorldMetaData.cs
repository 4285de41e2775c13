namespace StaticData;

/// <summary>A place on the world map. Only scripts read it.</summary>
public sealed class WorldMetaData
{
    public int mapID;
    public string? iconName;
    public int minLevel;
    public string? Icon;
    public int xPos;
    public int yPos;
}
