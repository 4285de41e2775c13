namespace GameData;

/// <summary>What kind of map a row of the copy table describes.</summary>
public static class CopyKinds
{
    /// <summary>In a single copy the client drives the monsters; the server only creates and kills them.</summary>
    public static bool IsSingle(int copyType) => (CopyType)copyType is CopyType.BATTLE_GUIDE or CopyType.STORY
        or CopyType.ATTRIBUTE_MATERIAL or CopyType.MOUNT_MATERIAL or CopyType.PERSONAL_MONEY or CopyType.CLIMB_TOWER
        or CopyType.VIP_EQUIP or CopyType.ARENA or CopyType.WING_MATERIAL or CopyType.FESTIVAL_SINGLE;

    extension(CopyMetaData copy)
    {
        public MapType MapKind => (MapType)copy.mapType;

        public CopyType CopyKind => (CopyType)copy.copyType;

        public bool IsSingleCopy => IsSingle(copy.copyType);

        public bool IsTeamCopy => copy.MapKind == MapType.COPY && copy.teamNum > 0;
    }
}
