namespace Client.World;

internal static class Stun
{
    private const int BuffEffectType = 2;

    /// <summary>Whether the local player can set out. A stunned one is told why not.</summary>
    public static bool LeavesFree(MasterProxy master, string errorWithoutRecord)
    {
        if (master.BasicInfo is not { } player)
        {
            LogManager.LogError(errorWithoutRecord);
            return false;
        }

        bool isStunned = player.ContainsBuffEffectType(BuffEffectType);
        if (isStunned)
        {
            AppFacade.Instance.SendNotificationToLua(NotiConst.PROMPT, MetaDataManager.Instance.LanguageFormat("晕眩中"), "Tip");
        }

        return !isStunned;
    }
}
