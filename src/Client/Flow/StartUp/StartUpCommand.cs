/*
 * Chooses a step of the client's life by the notification's type. Init fills the facade from
 * StartUpLists, Dispose clears the proxies and removes the view, and Revert or InitGUI adds the
 * view. Revert registers nothing, so it relies on what Init has set up.
 */
namespace Client.Flow;

/// <summary>Registers everything once, and resets the models when the player returns to the login.</summary>
public sealed class StartUpCommand : SimpleCommand
{
    // What they hold was loaded once, at start-up.
    private static readonly string[] KeptOverLogout = [MaterialProxy.NAME, ShaderProxy.NAME];

    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "Init":
                Init();
                break;
            case "Dispose":
                Dispose();
                break;
            case "Revert" or "InitGUI":
                InitGUI();
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }

    private void Init()
    {
        if (!Util.CheckEnvironment())
        {
            // A failed check leaves the facade without the proxies, commands and managers of the
            // lists.
            return;
        }

        Layers.SetContacts();
        // Proxies come first and managers last, so that a manager's creation hook can already use
        // the models and send notifications to the commands.
        StartUpLists.Register(StartUpLists.Proxies, Facade);
        StartUpLists.Register(StartUpLists.Commands, Facade);
        StartUpLists.Register(StartUpLists.Managers, Facade);
        DeveloperTools.Offer();
    }

    private void Dispose()
    {
        Facade.ClearAllProxy(KeptOverLogout);
        RemoveGUI();
    }

    private void InitGUI()
    {
        if (AppConst.SHOW_APP_VIEW)
        {
            Facade.GameMainGO?.AddComponent<AppView>();
        }
    }

    private void RemoveGUI()
    {
        if (AppConst.SHOW_APP_VIEW)
        {
            Facade.AppView?.Destroy();
        }
    }
}
