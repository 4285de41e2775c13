namespace Client.Framework;

/// <summary>The registered managers by class. An absent one is null, with an error line once the client runs.</summary>
public static class ManagerUtil
{
    public static LuaManager? LuaManager => Get<LuaManager>(ManagerName.LUA);

    public static TimerManager? TimerManager => Get<TimerManager>(ManagerName.TIMER);

    public static NetworkManager? NetworkManager => Get<NetworkManager>(ManagerName.NETWORK);

    public static GameStateManager? GameStateManager => Get<GameStateManager>(ManagerName.GAME_STATE);

    private static T? Get<T>(string key) where T : class => AppFacade.Instance.GetManager<T>(key);
}
