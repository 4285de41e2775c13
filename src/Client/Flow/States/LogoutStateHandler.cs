/*
 * On each update, picks a message by the current logout section and hands it to OfferRelogin,
 * until hasPopupConfirmMenu is set; entering the state clears that flag.
 */
namespace Client.Flow;

/// <summary>Says why the session has ended, unless the player ended it.</summary>
public sealed class LogoutStateHandler(GameStateManager states) : BaseStateHandler
{
    public override void OnEnter()
    {
        LogManager.LogDebug("角色进入了退出状态");
        hasPopupConfirmMenu = false;
    }

    public override void OnLeave() => LogManager.LogDebug("角色离开了退出状态");

    public override void OnUpdate()
    {
        if (hasPopupConfirmMenu)
        {
            return;
        }

        // A section without a case offers nothing. The section is read afresh on each update, so a
        // later change to one of these three still brings up its message.
        switch (states.getCurStateSection())
        {
            case GameStateSection.ReplacedLogoutSection:
                OfferRelogin("您的账号已在其他地方登陆，请重新登陆试试哟。");
                break;
            case GameStateSection.KickedOutLogoutSection:
                OfferRelogin("与游戏断开连接，请重新登陆哟。");
                break;
            case GameStateSection.connectFailedSection:
                LogManager.LogDebug("logout state pop up");
                OfferRelogin(NoInternet);
                break;
        }
    }
}
