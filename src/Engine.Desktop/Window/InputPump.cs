using Engine.Interaction;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Reports the mouse and the keyboard to the engine. The system turns a finger on a touch screen into the mouse.</summary>
internal sealed class InputPump(NativeWindow window, X11Queue? queue)
{
    private readonly Keyboard _keyboard = new();
    private Vector2 _pointer;
    private bool _held;
    private bool _rightHeld;
    private bool _closeRequested;

    public bool TakeCloseRequest() => Interlocked.Exchange(ref _closeRequested, false);

    public void Poll()
    {
        do
        {
            PollOnce();
        }
        while (queue?.PutBack() == true);
    }

    private void PollOnce()
    {
        var pending = queue is null ? [] : queue.Peek();
        Raylib.PollInputEvents();
        _closeRequested |= Raylib.WindowShouldClose();
        _keyboard.Begin();
        foreach (var happening in pending)
        {
            if (happening.IsKey)
            {
                _keyboard.ReportNextPress();
            }
            else
            {
                ReportMouse(happening.Pointer, happening.Held);
            }
        }

        _keyboard.ReportRest();
        ReportMouse(Raylib.GetMousePosition(), Raylib.IsMouseButtonDown(MouseButton.Left));
        if ((Raylib.IsMouseButtonDown(MouseButton.Right) || queue is { RightClicked: true }) != _rightHeld)
        {
            InputFeed.SetKey(Key.RightMouse, _rightHeld = !_rightHeld);
        }

        var notches = queue is not null && queue.Wheel != Vector2.Zero ? queue.Wheel : Raylib.GetMouseWheelMoveV();
        if (notches != Vector2.Zero)
        {
            InputFeed.TurnWheel(notches);
        }
    }

    private void ReportMouse(Vector2 pointer, bool held)
    {
        if (pointer != _pointer || held != _held)
        {
            if (held && !_held)
            {
                _keyboard.NoteClick();
            }

            (_pointer, _held) = (pointer, held);
            InputFeed.MovePointer(window.ToScreen(pointer));
            InputFeed.SetButton(held);
        }
    }
}
