namespace Engine.Interaction;

/// <summary>
/// Where a host or a test reports what the devices did. Reports take effect in order, from the next frame's input phase on;
/// a click that is quicker than a frame is spread over two, and of keys a frame gets one press. Positions are pixels of the render size, from the bottom left.
/// </summary>
public static class InputFeed
{
    public static void MovePointer(Vector2 position) => Add(new(InputReportKind.PointerMove, Position: position));

    /// <summary>The left mouse button. Reporting the state that it already has does nothing.</summary>
    public static void SetButton(bool held) => Add(new(InputReportKind.Button, held));

    /// <summary>A finger of a touch screen, whenever it lands, moves or lifts.</summary>
    public static void SetTouch(int id, Vector2 position, bool held) => Add(new(InputReportKind.Touch, held, id, position));

    /// <summary>Notches; y is positive away from the user.</summary>
    public static void TurnWheel(Vector2 notches) => Add(new(InputReportKind.Wheel, Position: notches));

    /// <summary>Reporting a held key as held again is the keyboard's auto-repeat.</summary>
    public static void SetKey(Key key, bool held) => Add(new(InputReportKind.Key, held, (int)key));

    /// <summary>Finished characters, from the keyboard or an input method.</summary>
    public static void Type(string text) => Add(new(InputReportKind.Text, Text: text));

    /// <summary>The unfinished text of an input method; empty when there is none.</summary>
    public static void Compose(string text) => Add(new(InputReportKind.Composition, Text: text));

    public static void Click(Vector2 position)
    {
        MovePointer(position);
        SetButton(true);
        SetButton(false);
    }

    /// <summary>Presses the keys in order and lets go of them: <c>Strike(Key.Control, Key.V)</c>.</summary>
    public static void Strike(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
        {
            SetKey(key, true);
        }

        foreach (var key in keys)
        {
            SetKey(key, false);
        }
    }

    private static void Add(InputReport report) => Services.Get<InputState>().Reports.Enqueue(report);
}
