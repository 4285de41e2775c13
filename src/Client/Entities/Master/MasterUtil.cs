/*
 * Answers whether buffs forbid the local player something. ContainsBuffEffectType asks the
 * player's current record, while the Refuse methods ask the record they are given.
 */
namespace LuaLayer;

/// <summary>What the local player's buffs forbid.</summary>
[Exported]
public static class MasterUtil
{
    public static bool ContainsBuffEffectType(int buffEffectType)
    {
        var master = ProxyUtil.MasterProxy;
        // The pattern does not match a missing proxy, so that case gives false without a log.
        if (master is { BasicInfo: null })
        {
            LogManager.LogError("masterBasicInfo is null.");
        }

        return master?.BasicInfo?.ContainsBuffEffectType(buffEffectType) ?? false;
    }

    /// <summary>True for a stunned player, who is then told why nothing happens.</summary>
    internal static bool RefuseIfStunned(EntityBasicInfo record) => Refuse(record, BuffEffectType.GIDDINESS, "晕眩中");

    internal static bool RefuseIfSilenced(EntityBasicInfo record) => Refuse(record, BuffEffectType.SILENCE, "沉默中");

    /// <summary>
    /// Each refused call sends a tip, so ask once per attempt and not in every frame.
    /// </summary>
    private static bool Refuse(EntityBasicInfo record, BuffEffectType effect, string tipKey)
    {
        bool refused = record.ContainsBuffEffectType(effect);
        if (refused)
        {
            AppFacade.Instance.SendNotificationToLua(NotiConst.PROMPT, MetaDataManager.Instance.LanguageFormat(tipKey), "Tip");
        }

        return refused;
    }
}
