namespace Client.Ui;

/// <summary>Opens the panels that compiled code draws on during play. They have no script module, and nothing closes them.</summary>
public sealed class DefaultViewCommand : SimpleCommand
{
    private static readonly (string Group, string Panel)[] Views =
    [
        ("EntityHealthBar", "EntityHealthBarPanel"),
        ("Damage", "DamagePanel"),
        ("SkillEffect", "SkillEffectPanel"),
    ];

    public override void Execute(INotification notification)
    {
        if (notification.Type == "PushDefaultViews")
        {
            PushDefaulViews();
        }
        else
        {
            LogManager.LogAlertDebug("Invalid commandType: " + notification.Type, nameof(DefaultViewCommand));
        }
    }

    private static void PushDefaulViews()
    {
        if (ManagerUtil.PanelManager is not { } panels)
        {
            return;
        }

        foreach (var (group, panel) in Views)
        {
            panels.CreatePanel(group, panel, isForLua: false);
        }
    }
}
