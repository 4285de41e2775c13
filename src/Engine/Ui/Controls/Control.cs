using Engine.Interaction;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// A widget that answers the pointer and the keyboard and shows its state by a sprite on its face and a colour on its label.
/// A state without a sprite or colour of its own shows the normal one.
/// </summary>
public abstract class Control : Component, IUiListener
{
    private const float HoverSeconds = 0.08f;
    private const float ReleaseSeconds = 0.12f;

    private bool _hovered;
    private bool _showsPressed;

    /// <summary>Off: it shows its disabled look and does nothing, but still covers what lies under it.</summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// <summary>The image that shows the state; the node's own unless another is given.</summary>
    public Image? Face { get; set; }

    /// <summary>The first text in or under the node unless another is given.</summary>
    public Text? Label { get; set; }

    public Sprite? Hover { get; set; }

    public Sprite? Pressed { get; set; }

    public Sprite? Disabled { get; set; }

    public Sprite? Chosen { get; set; }

    public Sprite? ChosenHover { get; set; }

    public Color? HoverText { get; set; }

    public Color? DisabledText { get; set; }

    public Color? ChosenText { get; set; }

    public UiRect Area => UiRect.Of(Node);

    public bool IsHovered => _hovered;

    public bool HasFocus => Focus.Current == Node;

    // A clicked button must not catch the next Enter.
    bool IUiListener.FocusOnPress => KeepsFocusAfterPress;

    internal virtual bool IsTabStop => Interactable;

    private protected bool IsPressed { get; private set; }

    private protected virtual bool KeepsFocusAfterPress => false;

    private protected virtual bool ShowsChosen => false;

    private protected virtual bool SinksWhenPressed => false;

    public void TakeFocus() => Focus.Current = Node;

    bool IUiListener.Wants(UiEventKind kind) =>
        kind is UiEventKind.Enter or UiEventKind.Exit or UiEventKind.Down or UiEventKind.Up or UiEventKind.Select or UiEventKind.Deselect
        || AlsoWants(kind);

    void IUiListener.OnUiEvent(UiEventKind kind, UiEvent uiEvent)
    {
        _hovered = kind == UiEventKind.Enter || (_hovered && kind != UiEventKind.Exit);
        IsPressed = kind == UiEventKind.Down || (IsPressed && kind != UiEventKind.Up);
        if (Interactable || kind == UiEventKind.Deselect)
        {
            Handle(kind, uiEvent);
        }

        ShowState();
    }

    protected override void OnCreate()
    {
        Face ??= GetComponent<Image>();
        Label ??= Node.GetComponentInChildren<Text>(includeInactive: true);
    }

    protected override void OnEnable() => ShowState();

    protected override void OnDisable()
    {
        _hovered = IsPressed = false;
        if (Services.Get<FocusKeeper>().Holds(Node))
        {
            Focus.Current = null;
        }

        ShowState();
    }

    private protected abstract bool AlsoWants(UiEventKind kind);

    private protected abstract void Handle(UiEventKind kind, UiEvent uiEvent);

    private protected virtual Color? LabelColor(bool lit) =>
        !Interactable ? DisabledText : (ShowsChosen ? ChosenText : null) ?? (lit ? HoverText : null);

    private protected void ShowState()
    {
        if (!IsCreated)
        {
            return;
        }

        bool lit = _hovered || HasFocus;
        bool pressed = Interactable && IsPressed && _hovered;
        float fadeSeconds = pressed || !IsActiveAndEnabled ? 0 : _showsPressed ? ReleaseSeconds : HoverSeconds;
        Face.Alive()?.ShowState(SpriteFor(lit, pressed), fadeSeconds);
        Label.Alive()?.ShowState(LabelColor(lit), pressed && SinksWhenPressed ? -Vector2.UnitY : Vector2.Zero);
        _showsPressed = pressed;
    }

    private protected virtual Sprite? SpriteFor(bool lit, bool pressed) => !Interactable
        ? Disabled
        : (pressed ? Pressed : null) ?? (ShowsChosen ? (lit ? ChosenHover : null) ?? Chosen : null) ?? (lit ? Hover : null);
}
