/*
 * Compares damage flags, either for an identical set or for containing all the flags asked for.
 */
namespace Client.Combat;

public static class MagicWeaponDamageSystem
{
    [Flags]
    public enum DamageType
    {
        NONE = 0,
        NORMAL = 1,
        BOSS = 2,
        FINAL_SKILL = 4,
    }

    public static bool IsDamageType(DamageType checkType, DamageType compareType) => checkType == compareType;

    /// <summary>
    /// NORMAL with BOSS is 3, and 3 &amp; 2 gives 2, so it belongs to BOSS.
    /// </summary>
    public static bool BelongDamageType(DamageType checkType, DamageType compareType) => (checkType & compareType) == compareType;
}
