using Engine.Interaction;

namespace Engine.Ui;

public sealed class Button : Control
{
    public WidgetEvent Clicked { get; set; } = new();

    /// <summary>Shows the chosen look: the open tab, the picked entry of a list.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    }

    private protected override bool ShowsChosen => IsChosen;

    private protected override bool SinksWhenPressed => true;

    /// <summary>As if the player had clicked; nothing when the player could not.</summary>
    public void Click()
    {
        if (Interactable && IsActiveAndEnabled)
        {
            Clicked.Raise();
        }
    }

    private protected override bool AlsoWants(UiEventKind kind) => kind is UiEventKind.Click or UiEventKind.Submit;

    private protected override void Handle(UiEventKind kind, UiEvent uiEvent)
    {
        if (AlsoWants(kind))
        {
            Click();
        }
    }
}
