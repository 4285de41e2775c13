namespace Client.World;

// What kind of map this is. Without a row of the copy table each answer is false, with an error.
public sealed partial class MapProxy
{
    public bool IsMainCity => Is(MapType.MAIN_CITY, "IsMainCity failed. _copyMetaData is null.");

    public bool IsFaction => Is(MapType.FACTION, "_copyMetaData is null.");

    public bool IsProfession => Is(MapType.PROFESSION, "IsProfession failed. _copyMetaData is null.");

    public bool IsWild => Is(MapType.WILD, "IsWild failed. _copyMetaData is null.");

    public bool IsCopy => Is(MapType.COPY, "IsCopy failed. _copyMetaData is null.");

    /// <summary>The player is alone here, and the client drives the monsters.</summary>
    public bool IsSingleCopy => CopyRow("IsSingleCopy failed. _copyMetaData is null. ")?.IsSingleCopy == true;

    public bool IsTeamCopy => CopyRow("IsTeamCopy failed. _copyMetaData is null. ")?.IsTeamCopy == true;

    public bool IsCountryWarCopy => Is(CopyType.COUNTRY_WAR, "IsCountryWarCopy failed. _copyMetaData is null. ");

    public bool IsKingWarCopy => Is(CopyType.PVP, "IsKingWarCopy failed. _copyMetaData is null. ");

    public bool IsFactionBattleCopy => Is(CopyType.FACTION_BATTLE, "IsFactionBattleCopy failed. _copyMetaData is null. ");

    public bool IsCollectionGardenCopy => Is(CopyType.COLLECTION_GARDEN, "IsCollectionGardenCopy failed. _copyMetaData is null. ");

    public bool IsIceFireWarCopy => Is(CopyType.ICE_FIRE_WAR, "IsIceFireWarCopy failed. _copyMetaData is null. ");

    public bool IsGuideCopy => CopyMetaID == MapConst.GUIDE_COPY_ID;

    /// <summary><see cref="CurCopyType"/> by its name.</summary>
    public CopyType CopyKind => (CopyType)CurCopyType;

    private bool Is(MapType type, string error) => CopyRow(error)?.mapType == (int)type;

    private bool Is(CopyType type, string error) => CopyRow(error) is { mapType: (int)MapType.COPY } row && row.copyType == (int)type;
}
