/*
 * Moves the client between the login scene and character selection. All public methods but
 * LoadMetaDataDone look at the current scene first, since a change may be needless or refused, and
 * then reach Enter by way of EnterBehindLoadingPanel; LoadMetaDataDone calls Enter directly.
 * Without a scene manager no scene changes.
 */
namespace Client.Flow;

/// <summary>The ways into the login scene and onto the characters' stage. Each changes the scene and then the section.</summary>
internal static class LoginFlow
{
    private static AppFacade Facade => AppFacade.Instance;

    public static void LoadMetaDataDone()
    {
        if (GameToolUtil.GameToolMode)
        {
            Util.CallLuaMethod("Game", "OnInitOK");
        }
        else if (ManagerUtil.MySceneManager is { } scenes)
        {
            Enter<LoginScene>(scenes, GameStateSection.LoginMenuSection);
        }
    }

    public static void LoginSuccess()
    {
        switch (ManagerUtil.MySceneManager)
        {
            case { CurScene: SelectCharacterScene }:
                Facade.SendNotificationToLua("PushSelectCharacter");
                break;
            // Taken from any other scene, or from none. Without a scene manager neither case
            // matches and nothing happens.
            case { } scenes:
                EnterBehindLoadingPanel<SelectCharacterScene>(scenes, GameStateSection.SelChaMenuSection);
                break;
        }
    }

    public static void ReturnToLogin()
    {
        // Stops without a manager or when the login scene stands already. A CurScene of null
        // passes, because null is not a LoginScene.
        if (ManagerUtil.MySceneManager is not { CurScene: not LoginScene } scenes)
        {
            return;
        }

        if (scenes.CurScene is { IsMap: true })
        {
            Facade.SendNotificationToLua("PopMainCourses", true);
        }

        EnterBehindLoadingPanel<LoginScene>(scenes, GameStateSection.LoginMenuSection);
    }

    public static void ReturnToSelectCharacter()
    {
        if (ManagerUtil.MySceneManager is { CurScene.SceneType: SceneType.HUB } scenes)
        {
            EnterBehindLoadingPanel<SelectCharacterScene>(scenes, GameStateSection.SelChaMenuSection);
        }
        else
        {
            LogManager.LogError("curScene is not HubScene. Failed to go to the select character scene.");
        }
    }

    private static void EnterBehindLoadingPanel<T>(MySceneManager scenes, int section) where T : BasicScene, new()
    {
        // The change is only handed over here. It runs when the receiver of the notification calls
        // onShown, so callers cannot count on the new scene upon return.
        Action<Node> onShown = _ => Enter<T>(scenes, section);
        Facade.SendNotification(NotiConst.LOADING, onShown, "PushLoadingPanel");
    }

    private static void Enter<T>(MySceneManager scenes, int section) where T : BasicScene, new()
    {
        scenes.ChangeScene<T>(needToLoadRes: false, sceneData: null, needToUnloadUnuseAsset: false);
        Facade.SendNotification(NotiConst.GAME_MAIN, section, "ChangeGameState");
    }
}
