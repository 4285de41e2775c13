namespace StaticData;

/// <summary>An office in a faction, by <see cref="officer"/>.</summary>
public sealed class FactionOperationMetaData
{
    public int officer;
    public int permission;
    public string? gangPositionName;
}
