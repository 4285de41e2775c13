namespace Client.World;

/// <summary>
/// What one kind of scene does at the stations of a change, which come in the order of the members below.
/// <see cref="MySceneManager"/> makes a new object for every change.
/// </summary>
public abstract class BasicScene
{
    public abstract SceneType SceneType { get; }

    /// <summary>A hub or a battle: a map in which the player has a character.</summary>
    internal bool IsMap => SceneType is SceneType.HUB or SceneType.BATTLE;

    /// <summary>Appends what is to be preloaded. Only in a change with preloading, like the next.</summary>
    public virtual void GetPreloadRes(List<ResID> resIDList, SceneData? sceneData)
    {
    }

    public virtual void GetAdditiveScene(List<string> additiveSceneList, SceneData? sceneData)
    {
    }

    /// <summary>The scene file's nodes exist.</summary>
    public virtual void SceneLoaded()
    {
    }

    /// <summary>One result a frame, in the order in which the loads ended. A load that failed brings no object.</summary>
    public virtual void InstantiateRes(Res res)
    {
    }

    public virtual void FinishToChangeScene()
    {
    }

    /// <summary>The next change begins; nothing has been unloaded yet.</summary>
    public virtual void Dispose()
    {
    }

    /// <summary>Makes models and scripts forget the session. The body goes to the scripts with "GameRevert".</summary>
    private protected static void ResetGame(bool? revertBody)
    {
        var facade = AppFacade.Instance;
        facade.SendNotification(NotiConst.START_UP, null, "Dispose");
        facade.SendNotificationToLua(NotiConst.GAME_MAIN, null, "GameDispose");
        facade.SendNotification(NotiConst.START_UP, null, "Revert");
        facade.SendNotificationToLua(NotiConst.GAME_MAIN, revertBody, "GameRevert");
    }

    private protected static void PopLoadingPanel() => AppFacade.Instance.SendNotification(NotiConst.LOADING, null, "PopLoadingPanel");
}
