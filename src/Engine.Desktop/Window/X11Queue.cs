using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>A key that went down, or a change of the left mouse button.</summary>
internal readonly record struct Happening(bool IsKey, bool Held, Vector2 Pointer);

/// <summary>
/// Looks at the window's events before the window library takes them. That library keeps only a button's last state,
/// so a tap that begins and ends within one slow frame would be lost, and so would its place among the keys.
/// </summary>
internal sealed unsafe partial class X11Queue(nint display)
{
    public const string Library = "libX11.so.6";

    private const int KeyPress = 2;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int PointerMotion = 6;
    private const int PointerEntered = 7;

    private readonly List<Happening> _seen = [];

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

    public ReadOnlySpan<Happening> Peek()
    {
        _seen.Clear();
        var self = this;
        InputEvent unused;
        XCheckIfEvent(display, &unused, &Note, (nint)Unsafe.AsPointer(ref self));
        return CollectionsMarshal.AsSpan(_seen);
    }

    // Says no to every event, so all stay in the queue.
    [UnmanagedCallersOnly]
    private static int Note(nint display, InputEvent* next, nint self)
    {
        var queue = Unsafe.AsRef<X11Queue>((void*)self);
        if (next->Kind == KeyPress || (next->Kind is ButtonPress or ButtonRelease && next->Button == 1))
        {
            queue._seen.Add(new(next->Kind == KeyPress, next->Kind == ButtonPress, new Vector2(next->X, next->Y)));
        }
        else if (next->Kind is PointerMotion or PointerEntered)
        {
            queue.Window = next->Window;
        }

        return 0;
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial int XCheckIfEvent(nint display, InputEvent* found, delegate* unmanaged<nint, InputEvent*, nint, int> test, nint argument);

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
