namespace Client.Ui;

/// <summary>The body of "AddHealthBar". A sender fills what its kind of character has; each bar keeps a copy of its own.</summary>
public struct HealthBarInfo
{
    public EntityType entityType;
    public Entity? entity;
    public string? targetName;

    /// <summary>A player's title text, or the line under an NPC's name.</summary>
    public string? targetTitleName;

    /// <summary>The title's template as "group/name".</summary>
    public string? targetTitleResource;

    public int targetPkValue;
    public bool isTargetRedName;
    public string? targetPkFactionFlag;

    /// <summary>The player's country, from 101 up.</summary>
    public int raceType;

    /// <summary>The whole line: the faction and the player's position in it.</summary>
    public string? factionName;

    /// <summary>Of a monster's name, as rich text takes it. Red if there is none.</summary>
    public string? nameColor;

    public void Clear() => this = new HealthBarInfo
    {
        entityType = EntityType.NONE,
        targetName = "",
        targetTitleName = "",
        targetTitleResource = "",
        targetPkFactionFlag = "",
        factionName = "",
    };
}
