using System.Runtime.InteropServices;

namespace Engine.Interaction;

/// <summary>What the devices say in this frame. Positions are pixels of the render size, from the bottom left.</summary>
public static class Input
{
    public static Vector2 PointerPosition => State.Pointer;

    /// <summary>The left mouse button, or finger 0.</summary>
    public static bool ButtonHeld => State.StageOf(0) is TouchStage.Began or TouchStage.Held;

    public static bool ButtonPressed => State.StageOf(0) is TouchStage.Began;

    public static bool ButtonReleased => State.StageOf(0) is TouchStage.Ended;

    /// <summary>Every finger on the screen, and those that have left it in this frame.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(State.Touches);

    public static int TouchCount => State.Touches.Count;

    /// <summary>Notches turned in this frame; y is positive away from the user.</summary>
    public static Vector2 Wheel => State.Wheel;

    /// <summary>This frame's key presses, repeats and typed texts, in their order.</summary>
    public static ReadOnlySpan<Keystroke> Keystrokes => CollectionsMarshal.AsSpan(State.Keystrokes);

    /// <summary>The unfinished text of an input method.</summary>
    public static string Composition => State.Composition;

    private static InputState State => Services.Get<InputState>();

    /// <summary>In the frame in which it goes down it counts as held, though it may be up again.</summary>
    public static bool IsHeld(Key key) => (State.HeldKeys.Contains(key) && !State.ToolsHaveKeys) || WasPressed(key);

    /// <summary>It went down in this frame; repeats do not count.</summary>
    public static bool WasPressed(Key key) => State.PressedKeys.Contains(key);

    /// <summary>-1, 0 or 1 for "Horizontal" and "Vertical", from the arrows and W, A, S, D.</summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Either(Key.Right, Key.D) - Either(Key.Left, Key.A),
        "Vertical" => Either(Key.Up, Key.W) - Either(Key.Down, Key.S),
        _ => throw new ArgumentException($"There is no axis \"{name}\".", nameof(name)),
    };

    private static int Either(Key first, Key second) => (IsHeld(first) || IsHeld(second)) && !Focus.IsTyping ? 1 : 0;
}
