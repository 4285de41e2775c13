namespace StaticData;

/// <summary>The look of a transfer point. Only scripts read it.</summary>
public sealed class TransferMetaData
{
    public int ID;
    public string? transferResName;
}
