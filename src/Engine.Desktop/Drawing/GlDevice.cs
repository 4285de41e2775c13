/*
 * Takes each camera's draw list to the window or to the camera's target, on one of two ways. Where
 * no effects and no scaling are needed, the scene is drawn straight to its destination. Otherwise
 * it goes into a scratch picture that is remembered in _unfinished, and Finish later applies the
 * effects and puts it in place. All calls that draw on top or read pixels run Finish first, as
 * does EndFrame, so the cameras' order is kept. A frame runs from BeginFrame through the Draw
 * calls to EndFrame.
 */
using Engine.Desktop.OpenGl;
using Engine.Platform;

namespace Engine.Desktop;

/// <summary>
/// Draws with OpenGL. A camera with effects, or with fewer pixels than the window, draws into a picture of the render size first;
/// overlay cameras draw straight into the window, at its own resolution.
/// </summary>
internal sealed class GlDevice : IGraphicsDevice, IDisposable
{
    private readonly ViewBlock _view = new();
    private readonly ScratchPictures _scratch = new();
    private readonly Material _cover = Passes.Load("Cover");
    private readonly Presenter _presenter;
    private readonly Painter _painter;
    private readonly Passes _passes;
    private readonly OutlinePass _outlines;
    private readonly ScenePass _scene;
    private readonly PostChain _post;
    private readonly ScreenReader _reader;
    /// <summary>
    /// Set by each Draw, even one that draws nothing, and used by DrawNow, which thus lands where
    /// the latest camera drew.
    /// </summary>
    private Area _lastDestination;
    /// <summary>
    /// Holds one picture at most, because Draw finishes the last one before it can store another.
    /// </summary>
    private Unfinished? _unfinished;

    /// <summary>
    /// The order matters: each part is handed others that must exist already. An OpenGL context
    /// must be current, since the renderer's name is asked for.
    /// </summary>
    public GlDevice(Action swapBuffers)
    {
        _presenter = new Presenter(swapBuffers, HasGraphicsCard);
        _painter = new Painter(_presenter, Clock, HasGraphicsCard);
        _passes = new Passes(_painter);
        _outlines = new OutlinePass(_painter, _view, _scratch);
        _scene = new ScenePass(_painter, _passes, _outlines, _presenter, _view, Clock, HasGraphicsCard);
        _post = new PostChain(_painter, _passes, _scratch);
        _reader = new ScreenReader(_painter, _scratch);
    }

    public static GraphicsFacts Facts => new()
    {
        Name = Gl.Text(GlCode.RendererName),
        Vendor = Gl.Text(GlCode.Vendor),
        Version = $"OpenGL {Gl.Text(GlCode.Version)}",
        RenderTargetCount = 8,
        HasVolumeTextures = true,
        HasInstancing = true,
    };

    public DriverClock Clock { get; } = new();

    /// <summary>The window's size in pixels; the host keeps it up to date.</summary>
    public Vector2 Window { get; set; }

    /// <summary>
    /// False if the renderer's name contains that of a software renderer; the comparison heeds
    /// upper and lower case.
    /// </summary>
    private static bool HasGraphicsCard => !Array.Exists(["llvmpipe", "softpipe", "Software"], Gl.Text(GlCode.RendererName).Contains);

    private Rect WholeWindow => new(0, 0, Window.X, Window.Y);

    private Rect ScreenInWindow => Letterbox.Fit(Screen.Size, Window);

    public void BeginFrame()
    {
        _scratch.Sweep();
        _painter.Store.Sweep();
        using var _ = Clock.Measure();
        _painter.Reset();
        // Without a camera that clears the whole window, what lies outside the cameras, such as
        // the bars, would keep old pixels.
        if (!AnyCameraFillsWindow())
        {
            _painter.Aim(new Area(0, WholeWindow));
            _painter.Clear(Color.Black);
        }
    }

    /// <summary>The frame reaches the window during the next one, or at <see cref="ShowLastFrame"/>.</summary>
    public void EndFrame()
    {
        // Stands before the clock is started because Finish measures itself; inside the stretch
        // below, its time would be added twice.
        Finish();
        using var _ = Clock.Measure();
        _presenter.EndFrame();
    }

    public void ShowLastFrame()
    {
        using var _ = Clock.Measure();
        _presenter.ShowLast();
    }

    public void DrawOutlines(DrawList casters, RenderTexture into)
    {
        // Done before the clock starts, so this preparation counts as the engine's own work.
        _painter.Store.Prepare(casters, into.Size);
        using var _ = Clock.Measure();
        _outlines.Draw(casters, into);
    }

    public void Draw(DrawList list)
    {
        Finish();
        var camera = list.Camera!;
        var light = Lighting.For(camera);
        var effects = PictureEffects.Of(camera, light.Mood);
        var destination = _lastDestination = DestinationOf(camera);
        bool over = camera.Clear == ClearMode.DepthOnly;
        // Nothing would become visible, so only the view is set. A camera that clears its
        // background is drawn even with an empty list, as its background must still appear.
        if ((over && list.Count == 0) || destination.Pixels is not { Width: > 0, Height: > 0 })
        {
            _view.Set(list.ViewProjection, camera, light);
        }
        else if (camera.IsOverlay || (effects.IsNone && destination.Pixels.Size == camera.PixelRect.Size))
        {
            _scene.Draw(list, light, effects, destination, over ? null : camera.Background);
        }
        else
        {
            var picture = _scratch.Get("scene", camera.PixelRect.Size);
            // A camera that draws over others must not bring its own background along, so its
            // picture starts from Color.Clear. With bloom the background keeps its colour but gets
            // alpha 0.
            var background = over ? Color.Clear : effects.HasBloom ? camera.Background.WithAlpha(0) : camera.Background;
            _scene.Draw(list, light, effects, _painter.AreaOf(picture, withDepth: true), background);
            _painter.Flush();
            // The destination is stored along with the picture, since the next Draw changes
            // _lastDestination.
            _unfinished = new(picture, effects, destination, over, KeepsAlpha: camera.Target is not null);
        }
    }

    /// <summary>
    /// Needs an earlier Draw, whose destination it uses. Features and target are set anew, as
    /// Finish may have left the painter with others.
    /// </summary>
    public void DrawNow(in DrawItem item)
    {
        Finish();
        _painter.Features = ShaderFeatures.None;
        _painter.Aim(_lastDestination);
        _painter.Draw(item);
    }

    public void Cover(Color color)
    {
        Finish();
        _cover.Color = color;
        _painter.Features = ShaderFeatures.None;
        // Covers the screen's part of the window only; the bars beside it stay untouched.
        _painter.Aim(new Area(0, ScreenInWindow));
        _passes.Cover(_cover);
    }

    // For the way in which a map's camera draws at the present quality.
    public void Compile(Shader shader, uint keywordMask) =>
        _painter.Compile(shader, keywordMask, _scene.FeaturesFor(Quality.Current.ShadowMapSize > 0, Quality.Current.Bloom));

    public void ReadScreen(Rect area, Texture into)
    {
        // The area is given in screen units but read from the window's pixels, and the texture
        // receives it at the area's own size.
        Finish();
        _reader.Read(InWindow(area), area.Size, into);
    }

    /// <summary>The whole window, bars included, at its own resolution.</summary>
    public Texture ReadWindow()
    {
        Finish();
        var picture = new Texture((int)Window.X, (int)Window.Y, TextureFormat.Rgb24);
        _reader.Read(WholeWindow, Window, picture);
        return picture;
    }

    /// <summary>
    /// The scene pass was given the view and the painter, so it goes before them.
    /// </summary>
    public void Dispose() => Array.ForEach<IDisposable>([_scene, _view, _painter], part => part.Dispose());

    // A software renderer makes the main thread wait here until the picture is filled. So this comes as late as it can:
    // the next camera gathers its things before.
    private void Finish()
    {
        if (_unfinished is var (picture, effects, destination, over, keepsAlpha))
        {
            // Cleared before the work starts, so a picture is never applied a second time.
            _unfinished = null;
            using var _ = Clock.Measure();
            _scene.RestoreShadowMap();
            _post.Apply(picture, effects, destination, over, keepsAlpha);
        }
    }

    private bool AnyCameraFillsWindow()
    {
        for (int i = 0; i < Camera.All.Count; i++)
        {
            // Compared in whole window pixels, after rounding. If the screen's shape leaves bars,
            // a camera that fills the screen still doesn't fill the window.
            if (Camera.All[i] is { Target: null, Clear: not ClearMode.DepthOnly } camera && InWindow(camera.PixelRect) == WholeWindow)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// A camera with a target uses its pixel rectangle as it is; only one that draws to the window,
    /// framebuffer 0, is scaled and moved.
    /// </summary>
    private Area DestinationOf(Camera camera) => camera.Target is { } target
        ? _painter.AreaOf(target, withDepth: true) with { Pixels = camera.PixelRect }
        : new Area(0, InWindow(camera.PixelRect));

    private Rect InWindow(Rect onScreen)
    {
        var shown = ScreenInWindow;
        var scale = shown.Size / Screen.Size;
        // With a screen of 1280x720 shown at 1920x1080 from (0, 60), the scale is 1.5, and the
        // corners (640, 0) and (1280, 720) become (960, 60) and (1920, 1140). Rounding the
        // corners, not the size, lets neighbouring areas share an edge without a gap.
        return Rect.FromCorners(Vector2.Round(shown.Min + onScreen.Min * scale), Vector2.Round(shown.Min + onScreen.Max * scale));
    }

    /// <summary>A camera's picture that still lacks its effects, and is not in its place.</summary>
    private readonly record struct Unfinished(RenderTexture Picture, PictureEffects Effects, Area Destination, bool Over, bool KeepsAlpha);
}
