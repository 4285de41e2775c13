namespace Client.Ai;

/// <summary>Who steers the local player's character.</summary>
public enum PlayerAIState
{
    NONE = 0,
    MANUAL = 1,
    AUTO = 2,
}

/// <summary>The modes of auto-play.</summary>
public enum MasterAIType
{
    NONE = 0,
    WILD = 1,
    SINGLE_COPY = 2,
    TEAM_COPY = 3,
    QUEST = 4,
    TEAM = 5,
    TRACK_TARGET = 6,
    FACTION = 7,
    ESCORT = 8,
    KING_WAR = 9,
    COUNTRY_WAR = 10,
    FACTION_BATTLE = 11,
    COLLECTION_GARDEN = 12,
    ICE_FIRE_WAR = 13,
}

public static class MasterAITypeExtensions
{
    /// <summary>These modes are resumed through "StartAutoBattle", which picks the mode from the map again.</summary>
    public static bool IsAutoBattle(this MasterAIType mode) =>
        mode is MasterAIType.WILD or MasterAIType.SINGLE_COPY or MasterAIType.TEAM_COPY or MasterAIType.FACTION
            or (>= MasterAIType.KING_WAR and <= MasterAIType.ICE_FIRE_WAR);
}
