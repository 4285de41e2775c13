namespace Engine.Interaction;

/// <summary>Keys by what is printed on them. Letters, digits and function keys each form one unbroken run.</summary>
public enum Key
{
    None,
    Escape, Enter, Tab, Space, Backspace, Delete, Insert,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Shift, Control, Alt,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,

    /// <summary>The left button is a touch; the right one touches nothing, and so is a key.</summary>
    RightMouse,
}

/// <summary>A key that went down or repeated, or (with <see cref="Key.None"/>) text that was typed.</summary>
public readonly record struct Keystroke(Key Key, string Text = "", bool Shift = false, bool Control = false);
