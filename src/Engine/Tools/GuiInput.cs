using Engine.Interaction;
using ImGuiNET;

namespace Engine.Tools;

internal static class GuiInput
{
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

    public static void Feed(ImGuiIOPtr io)
    {
        io.AddMousePosEvent(Input.PointerPosition.X, Screen.Height - Input.PointerPosition.Y);
        io.AddMouseButtonEvent(0, Input.ButtonHeld);
        io.AddMouseWheelEvent(Input.Wheel.X, Input.Wheel.Y);
        foreach (var stroke in Input.Keystrokes)
        {
            io.AddKeyEvent(ImGuiKey.ModShift, stroke.Shift);
            io.AddKeyEvent(ImGuiKey.ModCtrl, stroke.Control);
            io.AddInputCharactersUTF8(stroke.Text);
            if (Keys.TryGetValue(stroke.Key, out var key))
            {
                io.AddKeyEvent(key, true);
                io.AddKeyEvent(key, false);
            }
        }

        io.AddKeyEvent(ImGuiKey.ModShift, Input.IsHeld(Key.Shift));
        io.AddKeyEvent(ImGuiKey.ModCtrl, Input.IsHeld(Key.Control));
    }
}
