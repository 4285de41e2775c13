using System.Runtime.InteropServices;
using Engine.Interaction;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The system's window with its OpenGL context. A process has one at a time.</summary>
internal sealed class NativeWindow : IClipboard
{
    private bool _isOpen;

    public NativeWindow(WindowOptions options)
    {
        var wanted = new Vector2(options.Width, options.Height);
        void Open(Vector2 display)
        {
            var size = display.X < wanted.X || display.Y < wanted.Y ? Letterbox.Fit(wanted, display).Size : wanted;
            Raylib.InitWindow((int)size.X, (int)size.Y, options.Title);
        }

        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (options.WaitsForMonitor ? ConfigFlags.VSyncHint : 0));
        if (OperatingSystem.IsLinux())
        {
            KeepFreedMemory();
            X11Queue.WithDisplay(Open);
        }
        else
        {
            Open(wanted);
        }

        _isOpen = Raylib.IsWindowReady();
        if (!_isOpen)
        {
            throw new PlatformNotSupportedException("The window could not be opened: it needs OpenGL 3.3.");
        }

        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(Math.Min(options.Width, 480), Math.Min(options.Height, 270));
    }

    /// <summary>In pixels.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    public bool IsMinimised => Raylib.IsWindowMinimized();

    /// <summary>A borderless window over the whole monitor: its mode stays as it is.</summary>
    public bool IsFullScreen
    {
        get;
        set
        {
            if (value != field)
            {
                field = value;
                Raylib.ToggleBorderlessWindowed();
            }

            KeepOnTop(value && Raylib.IsWindowFocused());
        }
    }

    public unsafe string Text
    {
        get => Marshal.PtrToStringUTF8((nint)Raylib.GetClipboardText()) ?? "";
        set => Raylib.SetClipboardText(value);
    }

    private static Vector2 PointerArea => Vector2.Max(Vector2.One, new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()));

    /// <summary>From the system's pointer coordinates to the screen's pixels.</summary>
    public Vector2 ToScreen(Vector2 pointer) => Letterbox.ToScreen(pointer + new Vector2(0.5f), PointerArea);

    /// <summary>Where the pointer must be for a place on the screen.</summary>
    public Vector2 ToPointer(Vector2 place) => Letterbox.ToWindow(place, PointerArea);

    public void SetIcon(Texture icon) => NativePictures.Use(icon, Raylib.SetWindowIcon);

    public void Show() => Raylib.SwapScreenBuffer();

    public void Close()
    {
        if (_isOpen)
        {
            _isOpen = false;
            Raylib.CloseWindow();
        }
    }

    // The library leaves a full screen above all other windows, which would hide the program that the user switches to.
    private static void KeepOnTop(bool wanted)
    {
        bool isOnTop = Raylib.IsWindowState(ConfigFlags.TopmostWindow);
        if (wanted && !isOnTop)
        {
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        }
        else if (isOnTop && !wanted)
        {
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        }
    }

    // A software renderer allocates and frees large blocks in every frame, and glibc would hand each back to the system.
    private static unsafe void KeepFreedMemory()
    {
        const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;
        if (NativeLibrary.TryLoad("libc.so.6", out nint library) && NativeLibrary.TryGetExport(library, "mallopt", out nint address))
        {
            var set = (delegate* unmanaged<int, int, int>)address;
            set(TrimThreshold, 1 << 30);
            set(MapThreshold, 1 << 30);
            set(TopPad, 64 << 20);
        }
    }
}
