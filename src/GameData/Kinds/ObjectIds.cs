namespace GameData;

/// <summary>An object id holds a serial number in bits 0 to 13 and the kind in bits 14 to 17. No test looks at the bits above.</summary>
public static class ObjectIds
{
    public const int KindShift = 14;
    public const int KindMask = 0x3C000;
    public const int SerialMask = 0x3FFF;

    public static EntityType KindOf(int id) => (EntityType)((id & KindMask) >> KindShift);

    public static bool IsNpc(int id) => KindOf(id) == EntityType.NPC;

    /// <summary>Carts and gatherables are of this kind too.</summary>
    public static bool IsMonster(int id) => KindOf(id) == EntityType.MONSTER;

    public static bool IsPlayer(int id) => KindOf(id) == EntityType.PLAYER;

    public static bool IsMirror(int id) => KindOf(id) == EntityType.MIRROR_PLAYER;

    public static bool IsPlayerOrMirror(int id) => IsPlayer(id) || IsMirror(id);

    /// <summary>Keeps the low 14 bits of the serial number and the low four of the kind.</summary>
    public static int Of(EntityType kind, int serial) => (serial & SerialMask) | (((int)kind << KindShift) & KindMask);

    /// <summary>For ids that must never repeat: what does not fit below the kind goes on above it.</summary>
    public static int Unique(EntityType kind, int serial) => Of(kind, serial) | (serial >> KindShift << 18);
}
