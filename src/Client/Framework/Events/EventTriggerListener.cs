/*
 * Holds one optional callback for each kind of interface event on a node. When an event arrives,
 * HandlerOf looks up the field for its kind through CallbackOf and returns it as the Action that
 * EventRelay expects, or leaves the answer to the base class when the field is null. Fields are
 * read at each request, so callbacks can be set, replaced or cleared at any time.
 */
using Engine.Interaction;

namespace Client.Framework;

/// <summary>Relays the interface events of one node to callbacks. An event without a callback passes on to the parents.</summary>
public sealed class EventTriggerListener : EventRelay
{
    [Transient] public VoidDelegate? onPointerEnter;
    [Transient] public VoidDelegate? onPointerExit;
    [Transient] public VoidDelegate? onPointerDown;
    [Transient] public VoidDelegate? onPointerUp;
    [Transient] public VoidDelegate? onPointerClick;
    [Transient] public VoidDelegate? onInitializePotentialDrag;
    [Transient] public VoidDelegate? onBeginDrag;
    [Transient] public VoidDelegate? onDrag;
    [Transient] public VoidDelegate? onEndDrag;
    [Transient] public VoidDelegate? onDrop;
    [Transient] public VoidDelegate? onScroll;
    [Transient] public VoidDelegate? onUpdateSelected;
    [Transient] public VoidDelegate? onSelect;
    [Transient] public VoidDelegate? onDeselect;
    [Transient] public VoidDelegate? onMove;
    [Transient] public VoidDelegate? onSubmit;
    [Transient] public VoidDelegate? onCancel;

    /// <summary>
    /// The Action made last. It is built from callback.Invoke, so its Target is the callback
    /// itself, and a reference comparison tells whether it still fits. Using += on a field makes a
    /// new delegate, which therefore gets a new wrapper. There is one slot for all kinds, so
    /// alternating between two callbacks builds a new wrapper at each switch.
    /// </summary>
    private Action<Node, UiEvent>? _wrapper;

    public delegate void VoidDelegate(Node go, UiEvent eventData);

    public static EventTriggerListener GetListener(Node go) => go.GetOrAddComponent<EventTriggerListener>();

    protected override Action<Node, UiEvent>? HandlerOf(UiEventKind kind)
    {
        if (CallbackOf(kind) is not { } callback)
        {
            return base.HandlerOf(kind);
        }

        // Kept, because a drag asks in every frame.
        return _wrapper = ReferenceEquals(_wrapper?.Target, callback) ? _wrapper : callback.Invoke;
    }

    /// <summary>
    /// A kind missing here yields null and is treated like an event without a callback.
    /// </summary>
    private VoidDelegate? CallbackOf(UiEventKind kind) => kind switch
    {
        UiEventKind.Enter => onPointerEnter,
        UiEventKind.Exit => onPointerExit,
        UiEventKind.Down => onPointerDown,
        UiEventKind.Up => onPointerUp,
        UiEventKind.Click => onPointerClick,
        UiEventKind.PotentialDrag => onInitializePotentialDrag,
        UiEventKind.BeginDrag => onBeginDrag,
        UiEventKind.Drag => onDrag,
        UiEventKind.EndDrag => onEndDrag,
        UiEventKind.Drop => onDrop,
        UiEventKind.Scroll => onScroll,
        UiEventKind.UpdateSelected => onUpdateSelected,
        UiEventKind.Select => onSelect,
        UiEventKind.Deselect => onDeselect,
        UiEventKind.Move => onMove,
        UiEventKind.Submit => onSubmit,
        UiEventKind.Cancel => onCancel,
        _ => null,
    };
}
