/*
 * Packs one hit into a DamageWaveConfig and sends it as a "show_damage" notification, where
 * onMaster picks SELF as the target type and otherwise ENEMY.
 */
namespace Client.Entities;

internal static class FloatingNumbers
{
    public static void Show(bool onMaster, float damage, bool isMiss, bool isCrit, Vector3 position) =>
        AppFacade.Instance.SendNotification("show_damage", new DamageWaveConfig
        {
            targetType = onMaster ? DamageWaveConfig.SELF : DamageWaveConfig.ENEMY,
            isMiss = isMiss,
            isCritical = isCrit,
            damage = damage,
            pos = position,
        });
}
