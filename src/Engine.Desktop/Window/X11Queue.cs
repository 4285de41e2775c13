using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>A key that went down, or a change of the left mouse button.</summary>
internal readonly record struct Happening(bool IsKey, bool Held, Vector2 Pointer);

/// <summary>
/// Looks at the window's events before the window library takes them. That library keeps only a button's last state,
/// so a tap that begins and ends within one slow frame would be lost, and so would its place among the keys.
/// It also keeps only the wheel's last notch, and drops the keys that its small queue has no room for.
/// </summary>
internal sealed unsafe partial class X11Queue(nint display)
{
    public const string Library = "libX11.so.6";

    private const int KeyPress = 2;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int PointerMotion = 6;
    private const int PointerEntered = 7;
    private const int MostKeysAtOnce = 16;

    private readonly List<Happening> _seen = [];
    private readonly Stack<InputEvent> _heldBack = new();
    private int _keys;

    /// <summary>Null on other window systems.</summary>
    public static X11Queue? OfCurrentWindow() =>
        OperatingSystem.IsLinux() && Environment.Is64BitProcess && GlLibrary.TryFind("glXGetCurrentDisplay") is not 0 and var find
        && ((delegate* unmanaged<nint>)find)() is not 0 and var display
            ? new X11Queue(display)
            : null;

    /// <summary>
    /// The window library would crash without a display, so it is tried first. That connection lasts until
    /// <paramref name="open"/> has made its own, since a server may start afresh when its last client leaves.
    /// </summary>
    public static void WithDisplay(Action open)
    {
        nint display = NativeLibrary.TryLoad(Library, out _) ? XOpenDisplay(0) : 0;
        if (display == 0)
        {
            throw new PlatformNotSupportedException("There is no display to open a window on.");
        }

        open();
        XCloseDisplay(display);
    }

    public nint Display => display;

    /// <summary>The system's number for the window, known once the pointer has been over it; 0 before.</summary>
    public nint Window { get; private set; }

    /// <summary>The notches among the events last seen.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>The right button has gone down, though it may be up again.</summary>
    public bool RightClicked { get; private set; }

    /// <summary>What the library will get next. Whatever follows the last key that it has room for waits for <see cref="PutBack"/>.</summary>
    public ReadOnlySpan<Happening> Peek()
    {
        var self = this;
        while (true)
        {
            _seen.Clear();
            (_keys, Wheel, RightClicked) = (0, Vector2.Zero, false);
            InputEvent surplus;
            if (XCheckIfEvent(display, &surplus, &Note, (nint)Unsafe.AsPointer(ref self)) == 0)
            {
                return CollectionsMarshal.AsSpan(_seen);
            }

            _heldBack.Push(surplus);
        }
    }

    /// <summary>Whether any events were held back; they are the first in the queue again.</summary>
    public bool PutBack()
    {
        bool any = _heldBack.Count > 0;
        while (_heldBack.TryPop(out var surplus))
        {
            XPutBackEvent(display, &surplus);
        }

        return any;
    }

    // An event that gets a yes leaves the queue.
    [UnmanagedCallersOnly]
    private static int Note(nint display, InputEvent* next, nint self) => Unsafe.AsRef<X11Queue>((void*)self).IsSurplus(*next) ? 1 : 0;

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial int XCheckIfEvent(nint display, InputEvent* found, delegate* unmanaged<nint, InputEvent*, nint, int> test, nint argument);

    [LibraryImport(Library)]
    private static partial int XPutBackEvent(nint display, InputEvent* surplus);

    private bool IsSurplus(in InputEvent next)
    {
        switch (next)
        {
            case { Kind: >= KeyPress and <= PointerMotion } when _keys == MostKeysAtOnce:
                return true;
            case { Kind: KeyPress } or { Kind: ButtonPress or ButtonRelease, Button: 1 }:
                _keys += next.Kind == KeyPress ? 1 : 0;
                _seen.Add(new(next.Kind == KeyPress, next.Kind == ButtonPress, new Vector2(next.X, next.Y)));
                break;
            case { Kind: ButtonPress, Button: 3 }:
                RightClicked = true;
                break;
            case { Kind: ButtonPress }:
                Wheel += next.Button switch { 4 => Vector2.UnitY, 5 => -Vector2.UnitY, 6 => Vector2.UnitX, 7 => -Vector2.UnitX, _ => default };
                break;
            case { Kind: PointerMotion or PointerEntered }:
                Window = next.Window;
                break;
        }

        return false;
    }

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct InputEvent
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(64)]
        public int X;

        [FieldOffset(68)]
        public int Y;

        [FieldOffset(84)]
        public int Button;
    }
}
