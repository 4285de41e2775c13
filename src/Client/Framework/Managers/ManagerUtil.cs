namespace Client.Framework;

/// <summary>The registered managers by class. An absent one is null, with an error line once the client runs.</summary>
public static class ManagerUtil
{
    public static LuaManager? LuaManager => Get<LuaManager>(ManagerName.LUA);

    public static TimerManager? TimerManager => Get<TimerManager>(ManagerName.TIMER);

    private static T? Get<T>(string key) where T : class => AppFacade.Instance.GetManager<T>(key);
}
