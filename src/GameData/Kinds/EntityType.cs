namespace GameData;

/// <summary>What a character is. Object ids carry the values 1 to 6; the others only tag things on the client.</summary>
public enum EntityType
{
    NONE = -1,
    STATIC_OBJECT = 0,
    NPC = 1,
    MONSTER = 2,
    PET = 3,
    PLAYER = 4,
    MIRROR_PLAYER = 5,
    TELEPORTATION = 6,
    WU_HUN = 100,
    MASTER = 101,
    MOUNT = 102,
    WING = 103,
    GATHER = 1001,
    WEAPON = 1002,
}
