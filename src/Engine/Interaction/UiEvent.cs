namespace Engine.Interaction;

public enum UiEventKind
{
    Enter,
    Exit,
    Down,
    Up,
    Click,

    /// <summary>A press that may become a drag.</summary>
    PotentialDrag,
    BeginDrag,
    Drag,
    EndDrag,

    /// <summary>Something was dragged here and let go.</summary>
    Drop,
    Scroll,

    /// <summary>Every frame, to the node that has the focus.</summary>
    UpdateSelected,
    Select,
    Deselect,

    /// <summary>An arrow key, to the node that has the focus; likewise Enter as submit and Escape as cancel.</summary>
    Move,
    Submit,
    Cancel,
}

/// <summary>What a handler learns of an event. One record serves a whole press: copy what you want to keep.</summary>
public sealed class UiEvent
{
    /// <summary>The finger; 0 for the mouse.</summary>
    public int PointerId { get; internal set; }

    /// <summary>Pixels from the bottom left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>How far the pointer has moved in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Wheel notches of a scroll, or the arrow of a move.</summary>
    public Vector2 Direction { get; internal set; }

    /// <summary>2 for the second press of a double click.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>The topmost node under the pointer.</summary>
    public Node? Hit { get; internal set; }

    /// <summary>The node that took the press.</summary>
    public Node? Pressed { get; internal set; }

    /// <summary>The node that gets this press' drag events.</summary>
    public Node? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>A handler of the potential drag sets it to have the drag begin with the first pixel.</summary>
    public bool DragAtOnce { get; set; }
}
