/*
 * Turns notifications into calls on the panel manager, chosen by the notification's type.
 * "CreatePanel" takes a script table that is read by slot number, "ClosePanel" a name as a string.
 * Without a panel manager a valid request is dropped silently.
 */
namespace Client.Ui;

/// <summary>The road from notifications to the panel manager.</summary>
public sealed class PanelCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "CreatePanel":
                CreatePanel(notification.Body);
                break;
            case "ClosePanel":
                ManagerUtil.PanelManager?.ClosePanel(notification.Body as string);
                break;
            default:
                LogManager.LogError("Invalid command type: " + notification.Type);
                break;
        }
    }

    private static void CreatePanel(object? body)
    {
        if (body is not LuaTable table)
        {
            LogManager.LogError("CreatePanel failed. luaTable is null.");
        }
        else if (table[2] is not string panelName || table[6] is not bool isForLua)
        {
            LogManager.LogError("CreatePanel failed. The table needs panelName at 2 and isForLua at 6.");
        }
        else
        {
            // Only slots 2 and 6 are mandatory. A group or function that is missing or of another
            // type arrives as null, without an error.
            ManagerUtil.PanelManager?.CreatePanel(table[1] as string, panelName, table[3], table[4] as LuaFunction, table[5], isForLua);
        }
    }
}
