namespace Engine.Interaction;

internal enum InputReportKind
{
    PointerMove,
    Button,
    Touch,
    Wheel,
    Key,
    Text,
    Composition,
}

internal readonly record struct InputReport(
    InputReportKind Kind, bool Held = false, int Id = 0, Vector2 Position = default, string Text = "");

/// <summary>Turns the queue of device reports into one state a frame.</summary>
internal sealed class InputState
{
    public InputState() => Frame.On(FramePhase.Input, Sample);

    /// <summary>The frame's state is complete: the moment for pointer and gesture events.</summary>
    public event Action? Sampled;

    public Queue<InputReport> Reports { get; } = new();

    public List<Touch> Touches { get; } = [];

    public List<Keystroke> Keystrokes { get; } = [];

    /// <summary>Somebody types into a developer tool: keystrokes then go to <see cref="ToolKeystrokes"/>, and the game sees no key.</summary>
    public bool ToolsHaveKeys { get; set; }

    public List<Keystroke> ToolKeystrokes { get; } = [];

    public HashSet<Key> HeldKeys { get; } = [];

    public HashSet<Key> PressedKeys { get; } = [];

    public Vector2 Pointer { get; private set; } = new(-1, -1);

    public Vector2 Wheel { get; private set; }

    public string Composition { get; private set; } = "";

    private List<Keystroke> Recipient => ToolsHaveKeys ? ToolKeystrokes : Keystrokes;

    public TouchStage? StageOf(int id) => IndexOf(id) is >= 0 and var index ? Touches[index].Stage : null;

    private void Sample()
    {
        Touches.RemoveAll(static touch => touch.Stage == TouchStage.Ended);
        for (int i = 0; i < Touches.Count; i++)
        {
            Touches[i] = Touches[i] with { Stage = TouchStage.Held, Delta = default };
        }

        Keystrokes.Clear();
        ToolKeystrokes.Clear();
        PressedKeys.Clear();
        Wheel = default;
        while (Reports.TryPeek(out var report) && Take(report))
        {
            Reports.Dequeue();
        }

        Guard.Raise(Sampled);
    }

    /// <summary>False when the report must wait for the next frame.</summary>
    private bool Take(InputReport report)
    {
        switch (report.Kind)
        {
            case InputReportKind.PointerMove:
                return TakeTouch(0, report.Position, StageOf(0) is TouchStage.Began or TouchStage.Held);
            case InputReportKind.Button:
                return TakeTouch(0, Pointer, report.Held);
            case InputReportKind.Touch:
                return TakeTouch(report.Id, report.Position, report.Held);
            case InputReportKind.Wheel:
                Wheel += report.Position;
                break;
            case InputReportKind.Key:
                return TakeKey((Key)report.Id, report.Held);
            case InputReportKind.Text:
                Recipient.Add(new(Key.None, report.Text));
                Composition = "";
                break;
            default:
                Composition = report.Text;
                break;
        }

        return true;
    }

    private bool TakeTouch(int id, Vector2 position, bool held)
    {
        int index = IndexOf(id);
        if (index >= 0)
        {
            // A press or a release is seen for a whole frame, at the place where it happened.
            var touch = Touches[index];
            if (touch.Stage != TouchStage.Held)
            {
                return position == touch.Position && held == (touch.Stage == TouchStage.Began);
            }

            Touches[index] = new(id, position, touch.Delta + position - touch.Position, held ? TouchStage.Held : TouchStage.Ended);
        }
        else if (held)
        {
            // What was typed before a press still belongs to the widget that had the focus then.
            if (Recipient.Count > 0)
            {
                return false;
            }

            Touches.Add(new(id, position, default, TouchStage.Began));
        }

        if (id == 0)
        {
            Pointer = position;
        }

        return true;
    }

    private bool TakeKey(Key key, bool held)
    {
        if (!held)
        {
            HeldKeys.Remove(key);
            return true;
        }

        // Each press finds the game as the one before has left it. Letters need not wait for one another.
        if (PressedKeys.Count > 0 && !HeldKeys.Contains(key) && !Focus.IsTyping)
        {
            return false;
        }

        if (HeldKeys.Add(key) && !ToolsHaveKeys)
        {
            PressedKeys.Add(key);
        }

        if (key is not (Key.None or Key.Shift or Key.Control or Key.Alt))
        {
            Recipient.Add(new(key, "", HeldKeys.Contains(Key.Shift), HeldKeys.Contains(Key.Control)));
        }

        return true;
    }

    private int IndexOf(int id)
    {
        int index = Touches.Count - 1;
        while (index >= 0 && Touches[index].Id != id)
        {
            index--;
        }

        return index;
    }
}
