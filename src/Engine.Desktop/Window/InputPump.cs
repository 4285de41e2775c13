/*
 * Turns what Raylib and, where there is one, the X11 queue have gathered into calls on InputFeed
 * and the keyboard's merger. Each round of Poll first takes events, then reports the queue's
 * happenings in order, and last the state that Raylib holds now. The remembered pointer and
 * buttons let both sources go through the same methods without reporting a state twice.
 */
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

    /// <summary>
    /// Reads and clears in one step, so a request is handed out once.
    /// </summary>
    public bool TakeCloseRequest() => Interlocked.Exchange(ref _closeRequested, false);

    public void Poll()
    {
        do
        {
            TakeEvents();
            Report();
        }
        while (queue?.PutBack() == true);
    }

    // Some may come while the library takes the others.
    private void TakeEvents()
    {
        do
        {
            Raylib.PollInputEvents();
            // Gathered with "or", so a request outlasts further polls until TakeCloseRequest
            // fetches it.
            _closeRequested |= Raylib.WindowShouldClose();
            _keyboard.Take();
        }
        while (queue is { IsWaiting: true });
    }

    private void Report()
    {
        // These come before the current state, or a click pressed and released between two polls
        // would be lost: the button is up both times, and comparing finds no change.
        foreach (var happening in queue is null ? [] : queue.Seen)
        {
            ReportHappening(happening);
        }

        queue?.Forget();
        _keyboard.Merger.ReportRest();
        ReportMouse(Raylib.GetMousePosition(), Raylib.IsMouseButtonDown(MouseButton.Left));
        ReportRightButton(Raylib.IsMouseButtonDown(MouseButton.Right));
        // With a queue the wheel arrives as buttons 4 to 7, and reading it here as well would turn
        // it twice.
        if (queue is null && Raylib.GetMouseWheelMoveV() is var notches && notches != Vector2.Zero)
        {
            InputFeed.TurnWheel(notches);
        }
    }

    private void ReportHappening(Happening happening)
    {
        switch (happening)
        {
            case { Button: 0 }:
                _keyboard.Merger.ReportNextPress(happening.Control);
                break;
            case { Button: 1 }:
                ReportMouse(happening.Pointer, happening.Held);
                break;
            case { Button: 3 }:
                ReportRightButton(happening.Held);
                break;
            // Only the press counts, so the release of the same notch adds nothing. Button 5 gives
            // (0, -1).
            case { Button: >= 4 and <= 7, Held: true }:
                InputFeed.TurnWheel(happening.Button switch { 4 => Vector2.UnitY, 5 => -Vector2.UnitY, 6 => Vector2.UnitX, _ => -Vector2.UnitX });
                break;
        }
    }

    private void ReportRightButton(bool held)
    {
        if (held != _rightHeld)
        {
            InputFeed.SetKey(Key.RightMouse, _rightHeld = held);
        }
    }

    private void ReportMouse(Vector2 pointer, bool held)
    {
        if (pointer != _pointer || held != _held)
        {
            if (held && !_held)
            {
                _keyboard.Merger.NoteClick();
            }

            (_pointer, _held) = (pointer, held);
            // The pointer moves before the button changes, so that a press lands at its own place
            // and not at the previous one.
            InputFeed.MovePointer(window.ToScreen(pointer));
            InputFeed.SetButton(held);
        }
    }
}
