namespace Client.Flow;

/// <summary>The behaviour of one state; this class itself serves the state before the first change.</summary>
public class BaseStateHandler
{
    protected const string NoInternet = "无法连接到互联网呢，请您检查是否打开了无线网络或数据流量后再试一下。 ";

    /// <summary>The one prompt or notice of this section has been shown.</summary>
    protected bool hasPopupConfirmMenu { get; set; }

    protected static AppFacade Facade => AppFacade.Instance;

    /// <summary>The handlers' times are milliseconds of the server clock.</summary>
    protected static long Now => ServerDateTime.GetTimeMillis();

    protected NetProxy? Link => field ??= ProxyUtil.NetProxy;

    protected bool IsConnected => Link is { Connected: true };

    public virtual void OnEnter()
    {
    }

    public virtual void OnLeave()
    {
    }

    public virtual void OnUpdate()
    {
    }

    /// <summary>In place of <see cref="OnEnter"/> after a reconnect, with what was current when the link was lost.</summary>
    public virtual void OnReconnected(int section, object? userData)
    {
    }

    public virtual void OnChangeSection(int section, object? userData)
    {
    }

    /// <summary>The scripts show a prompt that leads back to the login.</summary>
    public static void PopupForOverTime(string prompt) => Facade.SendNotificationToLua(NotiConst.PROMPT, prompt, "ReloginConfirm");

    protected static string Localised(string text) => MetaDataManager.Instance.LanguageFormat(text);

    protected void OfferRelogin(string text)
    {
        hasPopupConfirmMenu = true;
        PopupForOverTime(Localised(text));
    }
}
