/*
 * Numbers the fighting values explicitly, so lines can be reordered without changing what a stored
 * number means.
 */
namespace GameData;

/// <summary>The fighting values of a character. Rates and percentages are in ten-thousandths.</summary>
public enum AttributeType
{
    /// <summary>
    /// Being 0, this is also the default of the type: an unset attribute reads as CUR_HP, not as
    /// none.
    /// </summary>
    CUR_HP = 0,
    MAX_HP = 1,
    ATTACK = 2,
    DEFENCE = 3,
    ACCURACY = 4,
    EVADE = 5,
    CRIT = 6,
    TENACITY = 7,
    MOVE_SPEED = 8,
    ATTACK_FREQ = 9,
    SHAPE_SCALE = 10,
    ANGRY = 11,
    ANGRY_MAX = 12,
    STAMINA = 13,
    STAMINA_MAX = 14,
    STAMINA_RECOVER = 15,
    HIT_RATE = 16,
    CRIT_RATE = 17,
    CRIT_DAMAGE = 18,
    PIERCE = 19,
    HOLY_DAMAGE = 20,
    MONSTER_DAMAGE_REDUCTION = 21,
    PLAYER_DAMAGE_REDUCTION = 22,
    MONSTER_DAMAGE_INCREASE = 23,
    PLAYER_DAMAGE_INCREASE = 24,
}
