/*
 * Carries input from the game to ImGui and tells the game what the tools have claimed.
 * ImmediateGui calls Feed before a frame's controls run and Claim after they are rendered, so a
 * claim rests on the controls just shown. The clipboard works the other way round: ImGui's native
 * code calls Paste and Copy through pointers set once by ShareClipboard.
 */
using System.Runtime.InteropServices;
using Engine.Interaction;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>Shares the pointer, the keyboard and the clipboard between the game and ImGui.</summary>
internal static unsafe class GuiInput
{
    /// <summary>
    /// Keys missing here reach ImGui only through the text of their stroke.
    /// </summary>
    private static readonly Dictionary<Key, ImGuiKey> Keys = new()
    {
        [Key.Escape] = ImGuiKey.Escape,
        [Key.Enter] = ImGuiKey.Enter,
        [Key.Tab] = ImGuiKey.Tab,
        [Key.Backspace] = ImGuiKey.Backspace,
        [Key.Delete] = ImGuiKey.Delete,
        [Key.Left] = ImGuiKey.LeftArrow,
        [Key.Right] = ImGuiKey.RightArrow,
        [Key.Up] = ImGuiKey.UpArrow,
        [Key.Down] = ImGuiKey.DownArrow,
        [Key.Home] = ImGuiKey.Home,
        [Key.End] = ImGuiKey.End,
        [Key.A] = ImGuiKey.A,
        [Key.C] = ImGuiKey.C,
        [Key.V] = ImGuiKey.V,
        [Key.X] = ImGuiKey.X,
        [Key.Z] = ImGuiKey.Z,
    };

    // ImGui reads a pasted text after the call that asked for it has returned.
    private static nint _pasted;

    public static void ShareClipboard(ImGuiIOPtr io)
    {
        io.GetClipboardTextFn = (nint)(delegate* unmanaged<nint, nint>)&Paste;
        io.SetClipboardTextFn = (nint)(delegate* unmanaged<nint, nint, void>)&Copy;
    }

    /// <summary>What the tools have, the game does not get.</summary>
    public static void Claim(bool pointer, bool keys) => (Surface.IsUnderTools, Services.Get<InputState>().ToolsHaveKeys) = (pointer, keys);

    public static void Feed(ImGuiIOPtr io)
    {
        var state = Services.Get<InputState>();
        // The game counts pixels from the bottom, ImGui from the top.
        io.AddMousePosEvent(Input.PointerPosition.X, Screen.Height - Input.PointerPosition.Y);
        io.AddMouseButtonEvent(0, Input.ButtonHeld);
        io.AddMouseWheelEvent(Input.Wheel.X, Input.Wheel.Y);
        foreach (var stroke in state.ToolKeystrokes)
        {
            // Each stroke brings its own modifiers, so a quick Ctrl+C still counts as one when
            // Ctrl is already up by the time of this frame.
            io.AddKeyEvent(ImGuiKey.ImGuiMod_Shift, stroke.Shift);
            io.AddKeyEvent(ImGuiKey.ImGuiMod_Ctrl, stroke.Control);
            io.AddInputCharactersUTF8(stroke.Text);
            if (Keys.TryGetValue(stroke.Key, out var key))
            {
                // A stroke has no release of its own, so down and up are sent together; otherwise
                // ImGui would take the key as held.
                io.AddKeyEvent(key, true);
                io.AddKeyEvent(key, false);
            }
        }

        // Puts back what is really held, after the strokes have overwritten it.
        io.AddKeyEvent(ImGuiKey.ImGuiMod_Shift, state.HeldKeys.Contains(Key.Shift));
        io.AddKeyEvent(ImGuiKey.ImGuiMod_Ctrl, state.HeldKeys.Contains(Key.Control));
    }

    [UnmanagedCallersOnly]
    private static nint Paste(nint context)
    {
        // The previous paste is freed only when the next is asked for. At first this is zero,
        // which the call ignores.
        Marshal.FreeCoTaskMem(_pasted);
        return _pasted = Marshal.StringToCoTaskMemUTF8(Clipboard.Text);
    }

    [UnmanagedCallersOnly]
    private static void Copy(nint context, nint text) => Clipboard.Text = Marshal.PtrToStringUTF8(text) ?? "";
}
