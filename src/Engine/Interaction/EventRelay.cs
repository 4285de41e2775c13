namespace Engine.Interaction;

/// <summary>
/// Hands a node's interface events to handlers: one assignable handler per event, and any number for clicks.
/// An event without a handler passes on to the parents, so that a relay inside a scroll view does not stop the scrolling.
/// </summary>
public class EventRelay : Component, IUiListener
{
    private readonly Action<Node, UiEvent>?[] _handlers = new Action<Node, UiEvent>?[(int)UiEventKind.Cancel + 1];

    public event Action<Node, UiEvent>? Clicked;

    [Transient]
    public Action<Node, UiEvent>? this[UiEventKind kind]
    {
        get => _handlers[(int)kind];
        set => _handlers[(int)kind] = value;
    }

    bool IUiListener.Wants(UiEventKind kind) => HandlerOf(kind) is not null || (kind == UiEventKind.Click && Clicked is not null);

    void IUiListener.OnUiEvent(UiEventKind kind, UiEvent uiEvent)
    {
        Raise(HandlerOf(kind), uiEvent);
        if (kind == UiEventKind.Click)
        {
            Raise(Clicked, uiEvent);
        }
    }

    protected virtual Action<Node, UiEvent>? HandlerOf(UiEventKind kind) => this[kind];

    private void Raise(Action<Node, UiEvent>? handlers, UiEvent uiEvent)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            Guard.Run(this, Node, uiEvent, handler);
        }
    }
}
