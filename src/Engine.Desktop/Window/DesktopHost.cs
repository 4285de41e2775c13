using Engine.Interaction;
using Engine.Platform;
using Engine.Tools;

namespace Engine.Desktop;

/// <summary>Runs the engine in a window, on the real clock unless it is given another.</summary>
public sealed class DesktopHost : Host
{
    private const int PausedFrameRate = 10;

    private readonly NativeWindow _window;
    private readonly GlDevice _device;
    private readonly InputPump _input;
    private readonly X11Cursor? _cursor;
    private readonly FramePacer _pacer = new();
    private readonly float? _aspect;
    private Action<Texture>? _wantsPicture;

    /// <exception cref="PlatformNotSupportedException">There is no display, or no OpenGL 3.3.</exception>
    public DesktopHost(WindowOptions options, TimeProvider? clock = null) : base(clock ?? TimeProvider.System)
    {
        _aspect = options.Aspect;
        _window = new NativeWindow(options);
        var queue = X11Queue.OfCurrentWindow();
        _input = new InputPump(_window, queue);
        _cursor = queue is null ? null : new X11Cursor(queue);
        _device = new GlDevice(_window.Show);
        Services.Set<IGraphicsDevice>(_device);
        Services.Set<IClipboard>(_window);
        Device.Current.Graphics = GlDevice.Facts;
        if (options.HasSound)
        {
            SoundDevice.Open();
        }

        ImmediateGui.Install();
        FollowWindow();
    }

    /// <summary>The time that OpenGL has taken so far, drawing and showing; the rest of a frame is the engine's and the game's.</summary>
    public TimeSpan DriverTime => _device.Clock.Total;

    public void SetIcon(Texture icon) => _window.SetIcon(icon);

    /// <summary>
    /// The system draws it, so it does not lag with the frames; only under X11, elsewhere the arrow stays.
    /// <paramref name="tip"/> is in the sprite's units from its top left.
    /// </summary>
    public void SetCursor(Sprite picture, Vector2 tip) => _cursor?.Wanted = (picture, tip);

    /// <summary>Runs frames until somebody calls <see cref="Application.Quit"/>.</summary>
    public void Run()
    {
        while (!Application.QuitRequested)
        {
            int rate = Application.IsPaused ? PausedFrameRate : Time.TargetFrameRate;
            if (_pacer.HasTimeToSpare(rate))
            {
                _device.ShowLastFrame();
            }

            Step(_pacer.WaitForFrame(rate, _input));
        }
    }

    /// <summary>One frame of that length, at once. Without a graphics card it shows only during the next.</summary>
    public void Step(float seconds)
    {
        _input.Poll();
        FollowWindow();
        RunFrame(seconds);
        if (_wantsPicture is { } take)
        {
            _wantsPicture = null;
            Guard.Raise(take, _device.ReadWindow());
        }

        _device.EndFrame();
    }

    /// <summary>Where the system's pointer must be in the window for a place on the screen.</summary>
    public Vector2 ToPointer(Vector2 place) => _window.ToPointer(place);

    /// <summary>Hands over the window's picture when the next frame, or the running one, is complete.</summary>
    public void TakePicture(Action<Texture> take) => _wantsPicture += take;

    /// <summary>Writes that picture to a PNG file, and says whether that went well.</summary>
    public void SaveScreenshot(string path, Action<bool>? done = null) => TakePicture(picture =>
    {
        bool isSaved = NativePictures.Save(picture, path);
        done?.Invoke(isSaved);
    });

    protected override void OnEnded() => _window.Close();

    private void FollowWindow()
    {
        if (_input.TakeCloseRequest())
        {
            Application.RequestClose();
        }

        _cursor?.Apply();
        Application.IsPaused = _window.IsMinimised;
        _window.IsFullScreen = Screen.FullScreen;
        if (_window.Size is { X: > 0, Y: > 0 } size)
        {
            var picture = _aspect is { } aspect ? Letterbox.Fit(new Vector2(aspect, 1), size).Size : size;
            _device.Window = size;
            Screen.WindowSize = ((int)picture.X, (int)picture.Y);
        }
    }
}
