namespace Engine;

/// <summary>
/// The picture's size. Projection, pointer positions and read-back all use the render size, in pixels from the bottom left;
/// the window shows that picture scaled to fit.
/// </summary>
public static class Screen
{
    public static int Width => Current.Size.Width;

    public static int Height => Current.Size.Height;

    public static Vector2 Size => new(Width, Height);

    /// <summary>Set by the host, or by a test. The render size follows it until a resolution is set.</summary>
    public static (int Width, int Height) WindowSize
    {
        get => Current.Window;
        set
        {
            if (value != Current.Window)
            {
                Current.Window = value;
                Guard.Raise(Current.WindowResized);
            }
        }
    }

    public static event Action? WindowResized
    {
        add => Current.WindowResized += value;
        remove => Current.WindowResized -= value;
    }

    /// <summary>The host makes the window follow.</summary>
    public static bool FullScreen
    {
        get => Current.FullScreen;
        set => Current.FullScreen = value;
    }

    private static State Current => Services.Get<State>();

    /// <summary>Sets the render size from the next frame on; the window keeps its own.</summary>
    public static void SetResolution(int width, int height) =>
        Frame.Post(() => Current.Resolution = (Math.Max(1, width), Math.Max(1, height)));

    private sealed class State
    {
        public (int Width, int Height) Window = (1280, 720);
        public (int Width, int Height)? Resolution;
        public Action? WindowResized;
        public bool FullScreen;

        public (int Width, int Height) Size => Resolution ?? Window;
    }
}
