namespace GameData;

/// <summary>A player's PK mode: which other players their blows hurt.</summary>
public enum PKState
{
    PEACE = 0,
    GOODEVIL = 1,
    TEAM = 2,
    FACTION = 3,
    CAMP = 4,
    ALL = 5,
}
