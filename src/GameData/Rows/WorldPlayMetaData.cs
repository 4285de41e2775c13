namespace StaticData;

/// <summary>An activity on the world map. Only scripts read it.</summary>
public sealed class WorldPlayMetaData
{
    public int ID;
    public string? name;
    public string? icon;
    public int fuctionID;
    public List<int>? mapId;
    public int type;
    public List<string>? marqueeID;
}
