namespace Client.Ui;

/// <summary>Shows the built-in message box, which works before any script runs. Its buttons do not close it: their actions do.</summary>
public sealed class PromptCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "Confirm":
                Confirm(notification.Body);
                break;

            // Nothing here sends these yet.
            case "QuitConfirm":
                break;
            default:
                LogManager.LogError("invalid notification type:" + notification.Type);
                break;
        }
    }

    /// <summary>The body is the message, the action of OK and, for a question, the action of cancel.</summary>
    private static void Confirm(object? body)
    {
        if (ManagerUtil.PanelManager is not { } panels)
        {
            return;
        }

        if (panels.ContainsPanel(nameof(PromptPanel)))
        {
            LogManager.LogError("The prompt panel is already existed.");
        }
        else if (body is object?[] args && FaultOf(args) is { } fault)
        {
            LogManager.LogError(fault);
        }
        else if (body is object[] and [string content, Action ok, .. var rest])
        {
            panels.CreatePanel("Prompt", panel => Fill(panel, content, ok, rest is [Action cancel] ? cancel : null), hasRaycaster: true);
        }
    }

    private static string? FaultOf(object?[] args) => args switch
    {
        { Length: not (2 or 3) } => "Confirm failed. invalid args.Length:" + args.Length,
        [not string, ..] => "Confirm failed. content is null. ",
        [_, not Action, ..] => "Confirm failed. ok is null. ",
        [_, _, not Action] => "Confirm failed. cancel is null. ",
        _ => null,
    };

    private static void Fill(Node panel, string content, Action ok, Action? cancel)
    {
        if (PanelManager.HasArrived(panel))
        {
            var prompt = panel.AddComponent<PromptPanel>();
            panel.AddComponent<LuaBehaviour>();
            prompt.SetContent(content);
            prompt.SetFunc(ok, cancel);
        }
    }
}
