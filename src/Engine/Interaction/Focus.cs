namespace Engine.Interaction;

/// <summary>The node that gets the keyboard's events.</summary>
public static class Focus
{
    /// <summary>Setting it tells the old node, then the new one. A node that becomes inactive loses it.</summary>
    public static Node? Current
    {
        get => Services.Get<FocusKeeper>().Current;
        set => Services.Get<FocusKeeper>().Give(value);
    }

    /// <summary>A text field has the focus, so keys are letters and no commands.</summary>
    public static bool IsTyping => Current?.GetComponent<Ui.InputField>() is { Enabled: true };

    /// <summary>As Tab does: to the next widget that is not covered, and round again after the last.</summary>
    public static void Advance(bool backwards = false)
    {
        using var _ = ListPool<Node>.Rent(out var stops);
        Services.Find<ISurface>()?.ListTabStops(stops);
        if (stops.Count > 0)
        {
            int index = Current is { } current ? stops.IndexOf(current) : -1;
            Current = stops[backwards ? (index <= 0 ? stops.Count : index) - 1 : (index + 1) % stops.Count];
        }
    }
}

/// <summary>A focused component that reads keystrokes itself.</summary>
internal interface IKeyListener
{
    /// <summary>False leaves the keystroke to become a move, submit or cancel event.</summary>
    bool OnKeystroke(Keystroke stroke);
}

internal sealed class FocusKeeper
{
    private readonly UiEvent _event = new();
    private Node? _current;

    public Node? Current => _current.Alive() is { ActiveInHierarchy: true } node ? node : null;

    private bool IsReachable => Current is { } node && Services.Find<ISurface>()?.IsCovered(node) != true;

    public bool Holds(Node node) => _current == node;

    public void Give(Node? node)
    {
        var old = _current;
        if (node != old)
        {
            _current = node;
            old.Tell(UiEventKind.Deselect, _event);
            if (_current == node)
            {
                node.Tell(UiEventKind.Select, _event);
            }
        }
    }

    public void RouteKeys()
    {
        _current = Current;
        _event.Position = Input.PointerPosition;
        _current.Tell(UiEventKind.UpdateSelected, _event);
        foreach (var stroke in Input.Keystrokes)
        {
            if (stroke.Key == Key.Tab)
            {
                Focus.Advance(backwards: stroke.Shift);
            }
            else if (IsReachable && Current!.GetComponent<IKeyListener>()?.OnKeystroke(stroke) != true)
            {
                Route(stroke.Key);
            }
        }
    }

    private void Route(Key key)
    {
        _event.Direction = key switch
        {
            Key.Left => -Vector2.UnitX,
            Key.Right => Vector2.UnitX,
            Key.Up => Vector2.UnitY,
            Key.Down => -Vector2.UnitY,
            _ => Vector2.Zero,
        };

        if (_event.Direction != Vector2.Zero)
        {
            Current.Tell(UiEventKind.Move, _event);
        }
        else if (key is Key.Enter or Key.Space or Key.Escape && Input.WasPressed(key))
        {
            Current.Tell(key == Key.Escape ? UiEventKind.Cancel : UiEventKind.Submit, _event);
        }
    }
}
