namespace Client.Flow;

/// <summary>Tells the scripts, once a section, that a server does not answer or that the link is gone.</summary>
public sealed class LoginStateHandler(GameStateManager states) : BaseStateHandler
{
    public const int INTERVAL_TIME = 20000;

    private long _startTime;

    private bool HasFailed => states.getCurStateSection() switch
    {
        GameStateSection.LoginMenuSection => false,
        GameStateSection.LoginSection or GameStateSection.GatewaySection => Now - _startTime >= INTERVAL_TIME,
        _ => !IsConnected,
    };

    public override void OnEnter()
    {
        LogManager.LogDebug("角色进入了登录状态");
        hasPopupConfirmMenu = false;
        _startTime = Now;
    }

    public override void OnLeave() => LogManager.LogDebug("角色离开了登录状态");

    public override void OnChangeSection(int section, object? userData) => _startTime = Now;

    public override void OnUpdate()
    {
        if (!hasPopupConfirmMenu && HasFailed)
        {
            // Set first: the scripts may answer with a change of section, which must begin with a clear flag.
            hasPopupConfirmMenu = true;
            Facade.SendNotificationToLua("Login", null, "ConnectServerFailed");
        }
    }
}
