namespace GameData;

/// <summary>The column "Type" of the monster table.</summary>
public enum MonsterType
{
    NONE,
    NORMAL_MONSTER,
    ELITE_MONSTER,
    BOSS,
    QUEST_GATHER,
    ESCORT,
    COMMON_GATHER,
    FLAG_GATHER,
    MECHANISM_MONSTER,
    SELF_DESTRUCT_MONSTER,
}

/// <summary>The column "npcType" of the NPC table.</summary>
public enum NpcType
{
    NONE,
    QUEST,
    FUNCTION,
    TRANSFER,
    DIVISION,
    WORSHIP,
    DECORATE,
}
