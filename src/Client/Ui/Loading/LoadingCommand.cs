namespace Client.Ui;

/// <summary>Shows and closes the loading screen.</summary>
public sealed class LoadingCommand : SimpleCommand
{
    private const string Panel = "Loading";

    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "PushLoadingPanel":
                PushLoadingPanel(notification.Body);
                break;
            case "PopLoadingPanel":
                SendNotification(NotiConst.PANEL, Panel, "ClosePanel");
                break;
            default:
                LogManager.LogAlertDebug("Invalid commandType: " + notification.Type, nameof(LoadingCommand));
                break;
        }
    }

    /// <summary>The body is the sender's continuation. It does not run when the screen stands already.</summary>
    private static void PushLoadingPanel(object? body) => ManagerUtil.PanelManager?.CreatePanel(Panel, panel =>
    {
        if (PanelManager.HasArrived(panel))
        {
            panel.AddComponent<LoadingPanel>();
            (body as Action<Node>)?.Invoke(panel);
        }
    });
}
