/*
 * Flips IsOn on a click or a submit; the setter ignores an equal value, and otherwise shows the
 * state before it tells the listeners, which it does only once the control is created.
 */
using Engine.Interaction;

namespace Engine.Ui;

/// <summary>A check box; it shows its chosen sprite while on. A click on its label counts too.</summary>
public sealed class Toggle : Control
{
    public bool IsOn
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                ShowState();
                if (IsCreated)
                {
                    Changed.Raise(value);
                }
            }
        }
    }

    public WidgetEvent<bool> Changed { get; set; } = new();

    private protected override bool ShowsChosen => IsOn;

    protected override void OnCreate()
    {
        base.OnCreate();
        Face ??= Node.GetComponentInChildren<Image>();
        Label?.Touchable = true;
    }

    private protected override bool AlsoWants(UiEventKind kind) => kind is UiEventKind.Click or UiEventKind.Submit;

    /// <summary>
    /// Any other kind gives false, and XOR with false leaves the value, so nothing is raised.
    /// </summary>
    private protected override void Handle(UiEventKind kind, UiEvent uiEvent) => IsOn ^= AlsoWants(kind);
}
