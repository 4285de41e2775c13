/*
 * Swaps the live world for a still picture and back. ShowSceneMask turns on the blur and starts
 * Capture, which hides the interface, reads the screen at the end of a frame, shows the picture
 * and only then turns the main camera off. Unfreezing stops a capture that still runs, turns the
 * camera on and hides the image. The texture is kept between uses and destroyed with the panel.
 */
using Engine.Rendering;
using Engine.Ui;

namespace Client.World;

/// <summary>Freezes the world as a blurred picture on its raw image, so that no world is drawn behind a full-screen panel.</summary>
public sealed class SceneMaskPanel : View
{
    private const int SampledPixels = 3;

    private static readonly string[] Notifications = ["ShowSceneMask"];

    private RawImage? _maskImage;
    private Texture? _picture;
    private Routine? _capture;
    private bool _frozen;

    public override void OnNotification(INotification notification)
    {
        if (Notifications.Contains(notification.Name))
        {
            ShowSceneMask(notification.Body);
        }
        else
        {
            LogManager.LogError($"Invaid notification: {notification.Name}!.");
        }
    }

    public void Init()
    {
        _maskImage = GetComponent<RawImage>();
        if (_maskImage is null)
        {
            LogManager.LogError("_maskImage is null. transform:" + Name);
        }

        Show(null);
    }

    /// <summary>True freezes the picture, false brings the live world back.</summary>
    public void ShowSceneMask(object? param)
    {
        if (param is not bool frozen)
        {
            LogManager.LogError("param is not bool.");
        }
        else if (ManagerUtil.CameraManager is { MainCamera: { } camera, MainCameraBlurEffect: { } blur })
        {
            // The blur goes on before the capture, so that the frame that is read already has it.
            blur.Enabled = _frozen = frozen;
            if (frozen)
            {
                Freeze(camera);
            }
            else
            {
                // A capture still waiting would otherwise show its picture and turn the camera off
                // after the live world is back.
                _capture?.Stop();
                camera.Enabled = true;
                Show(null);
            }
        }
    }

    /// <summary>Reads the screen, without the interface, until it is not black.</summary>
    public IEnumerator<Wait> Capture()
    {
        // Without an interface camera no picture is taken, and the main camera stays on.
        if (ManagerUtil.PanelManager?.GuiCamera is not { } guiCamera)
        {
            yield break;
        }

        ShowInterface(guiCamera, false);
        try
        {
            do
            {
                // Waits before the first reading too, so that the frame read was drawn without the
                // interface.
                yield return Wait.EndOfFrame;
            }
            while (LooksBlack(ReadScreen()));

            Show(_picture);
            // Turned off last, because the readings above need the world to be drawn.
            ManagerUtil.CameraManager?.MainCamera?.Enabled = false;
        }
        finally
        {
            // In a finally block, so that the interface returns even if a reading throws.
            ShowInterface(guiCamera, true);
        }
    }

    protected override void OnCreate()
    {
        RegisterNotification(this, Notifications);
        Init();
    }

    protected override void OnDestroy()
    {
        RemoveNotification(this, Notifications);
        // A panel that goes while frozen must turn the main camera on again, and does so before
        // its texture is destroyed.
        if (_frozen && !Application.IsQuitting)
        {
            ShowSceneMask(false);
        }

        _picture?.Destroy();
    }

    private static void ShowInterface(Camera guiCamera, bool shown)
    {
        guiCamera.Enabled = shown;
        AppFacade.Instance.AppView?.Enabled = shown;
    }

    /// <summary>
    /// One sampled pixel that is not black is enough to accept the picture. If half of it is black,
    /// all three samples are black about once in eight times, which costs only another frame.
    /// </summary>
    private static bool LooksBlack(Texture picture) => Enumerable.Range(0, SampledPixels)
        .All(_ => picture.GetPixel(Rng.Range(0, picture.Width), Rng.Range(0, picture.Height)) == Color.Black);

    // While the picture is shown nothing draws the world, so a second capture would wait for ever.
    private void Freeze(Camera camera)
    {
        bool shown = _maskImage is { Enabled: true } && !camera.Enabled;
        if (!shown && _capture is not { IsDone: false })
        {
            _capture = StartRoutine(Capture());
        }
    }

    // One texture serves until the window changes its size.
    private Texture ReadScreen()
    {
        if (!_picture.IsAlive() || _picture.Size != Screen.Size)
        {
            _picture?.Destroy();
            _picture = new Texture(Screen.Width, Screen.Height, TextureFormat.Rgb24) { Name = "SceneMaskT2D" };
        }

        _picture.ReadScreen(new Rect(0, 0, Screen.Width, Screen.Height));
        _picture.Upload();
        return _picture;
    }

    private void Show(Texture? picture)
    {
        // Null only hides the image; the texture stays in _picture for the next capture.
        _maskImage?.Texture = picture;
        _maskImage?.Enabled = picture is not null;
    }
}
