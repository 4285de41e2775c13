using System.Runtime.InteropServices;
using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>A mouse button that went down or up, or (with button 0) a key that went down while Control was or was not.</summary>
internal readonly record struct Happening(int Button, bool Held = false, Vector2 Pointer = default, bool Control = false);

/// <summary>
/// Notes the window's events on their way into the queue from which the window library takes them. That library keeps only
/// a button's last state, so a tap that begins and ends within one slow frame would be lost, and so would its place among the keys.
/// It also keeps only the wheel's last notch, and drops the keys that its small queue has no room for.
/// </summary>
internal sealed unsafe partial class X11Queue
{
    public const string Library = "libX11.so.6";

    private const int KeyPress = 2;
    private const int KeyRelease = 3;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int PointerMotion = 6;
    private const int PointerEntered = 7;
    private const int FocusOut = 10;
    private const int ControlMask = 4;
    private const int MostKeysAtOnce = 16;

    private readonly List<Happening> _seen = [];
    private readonly Queue<InputEvent> _heldBack = new();
    private readonly Stack<InputEvent> _putBack = new();
    private readonly HashSet<int> _down = [];
    private readonly nint[] _decoders = new nint[FocusOut + 1];
    private readonly Decoder _decoder;
    private int _keys;

    private X11Queue(nint display)
    {
        Display = display;
        _decoder = Decode;
        for (int kind = KeyPress; kind <= FocusOut; kind++)
        {
            _decoders[kind] = XESetWireToEvent(display, kind, Marshal.GetFunctionPointerForDelegate(_decoder));
        }
    }

    // Xlib calls it once for every event that it reads. An event that gets a no stays out of the queue.
    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate int Decoder(nint display, InputEvent* decoded, byte* wire);

    /// <summary>Null on other window systems.</summary>
    public static X11Queue? OfCurrentWindow() =>
        OperatingSystem.IsLinux() && Environment.Is64BitProcess && GlLibrary.TryFind("glXGetCurrentDisplay") is not 0 and var find
        && ((delegate* unmanaged<nint>)find)() is not 0 and var display
            ? new X11Queue(display)
            : null;

    /// <summary>
    /// The window library would crash without a display, so it is tried first. That connection lasts until
    /// <paramref name="open"/>, which gets the display's size, has made its own, since a server may start afresh when its last client leaves.
    /// </summary>
    public static void WithDisplay(Action<Vector2> open)
    {
        nint display = NativeLibrary.TryLoad(Library, out _) ? XOpenDisplay(0) : 0;
        if (display == 0)
        {
            throw new PlatformNotSupportedException("There is no display to open a window on.");
        }

        int screen = XDefaultScreen(display);
        open(new(XDisplayWidth(display, screen), XDisplayHeight(display, screen)));
        XCloseDisplay(display);
    }

    public nint Display { get; }

    /// <summary>The system's number for the window, known once the pointer has been over it; 0 before.</summary>
    public nint Window { get; private set; }

    /// <summary>Events have come that the library has not taken yet.</summary>
    public bool IsWaiting => XQLength(Display) > 0;

    /// <summary>What the library has taken since the last <see cref="Forget"/>, in order.</summary>
    public ReadOnlySpan<Happening> Seen => CollectionsMarshal.AsSpan(_seen);

    public void Forget()
    {
        _seen.Clear();
        _keys = 0;
    }

    /// <summary>Queues what followed the last key that the library had room for. False if there was nothing.</summary>
    public bool PutBack()
    {
        while (_keys < MostKeysAtOnce && _heldBack.TryDequeue(out var surplus))
        {
            Note(surplus);
            _putBack.Push(surplus);
        }

        // Each goes to the front.
        bool any = _putBack.Count > 0;
        while (_putBack.TryPop(out var last))
        {
            XPutBackEvent(Display, &last);
        }

        return any;
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial int XDefaultScreen(nint display);

    [LibraryImport(Library)]
    private static partial int XDisplayWidth(nint display, int screen);

    [LibraryImport(Library)]
    private static partial int XDisplayHeight(nint display, int screen);

    [LibraryImport(Library)]
    private static partial nint XESetWireToEvent(nint display, int kind, nint decoder);

    [LibraryImport(Library)]
    private static partial int XQLength(nint display);

    [LibraryImport(Library)]
    private static partial int XPutBackEvent(nint display, InputEvent* surplus);

    private int Decode(nint display, InputEvent* decoded, byte* wire)
    {
        // The highest bit marks what another program has sent.
        int isWanted = ((delegate* unmanaged[Cdecl]<nint, InputEvent*, byte*, int>)_decoders[*wire & 0x7F])(display, decoded, wire);
        if (isWanted != 0 && (_keys == MostKeysAtOnce || _heldBack.Count > 0))
        {
            _heldBack.Enqueue(*decoded);
            return 0;
        }

        Note(*decoded);
        return isWanted;
    }

    private void Note(in InputEvent next)
    {
        switch (next.Kind)
        {
            case KeyPress:
                _keys++;
                if (_down.Add(next.Button))
                {
                    _seen.Add(new(0, Control: (next.Modifiers & ControlMask) != 0));
                }

                break;
            case KeyRelease:
                _down.Remove(next.Button);
                break;
            case FocusOut:
                _down.Clear();
                break;
            case ButtonPress or ButtonRelease:
                _seen.Add(new(next.Button, next.Kind == ButtonPress, new Vector2(next.X, next.Y)));
                break;
            case PointerMotion or PointerEntered:
                Window = next.Window;
                break;
        }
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

        [FieldOffset(80)]
        public int Modifiers;

        // Or the key's code.
        [FieldOffset(84)]
        public int Button;
    }
}
