namespace Client.Entities;

/// <summary>The slots in which a player wears items: the column "equipType" of the item table.</summary>
public enum EquipType
{
    HAT = 11,
    CLOTHES = 12,
    TROUSERS = 13,
    WEAPON = 14,
    WRISTER = 15,
    NECKLACE = 16,
    RING = 17,
    SHOE = 18,
    WU_HUN = 201,
    MOUNT = 301,
    MEDAL = 1001,
    DRAGON = 1201,
    WING = 1301,
    WEDDING_RING = 1401,
    FASHION = 1601,
}
