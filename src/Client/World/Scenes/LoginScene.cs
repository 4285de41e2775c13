namespace Client.World;

/// <summary>Starts the scripts' login the first time, and resets the game whenever the player comes back.</summary>
public sealed class LoginScene : BasicScene
{
    public override SceneType SceneType => SceneType.LOGIN;

    public override void SceneLoaded()
    {
        AppFacade.Instance.SendNotification(NotiConst.MEMORY, null, "ClearMemory");
        switch (ManagerUtil.MySceneManager)
        {
            case { PreScene: null }:
                Util.CallLuaMethod("Game", "OnInitOK");
                break;
            case { PreScene: SelectCharacterScene or { IsMap: true } }:
                ResetGame(revertBody: true);
                PopLoadingPanel();
                break;
        }
    }
}
