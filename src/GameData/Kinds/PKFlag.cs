namespace GameData;

/// <summary>What, besides the PK mode, decides who may fight a player.</summary>
[Flags]
public enum PKFlag
{
    NONE = 0,
    PROTECTED = 1,
    FACTION_WAR = 2,
    PERSONAL_WAR = 4,
    ESCORT_PROTECT = 8,
    ESCORT = 16,
}
