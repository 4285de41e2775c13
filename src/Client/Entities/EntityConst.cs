/*
 * Holds the values shared by code that shows characters and their hits.
 */
namespace Client.Entities;

public static class EntityConst
{
    /// <summary>Seconds for which a struck character flashes.</summary>
    public const float ENTITY_DAMAGED_TIME = 0.2f;

    public const string HEALTH_BAR_PARENT = "HealthBarParent";

    public static readonly Color PLAYER_DAMAGED_COLOR = new(0.9137255f, 0.33333334f, 0.33333334f, 1);
    /// <summary>
    /// Must stay below PLAYER_DAMAGED_COLOR: static initialisers run in textual order.
    /// </summary>
    public static readonly Color MONSTER_DAMAGED_COLOR = PLAYER_DAMAGED_COLOR;
}
