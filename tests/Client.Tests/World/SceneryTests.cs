/*
 * Checks the frozen picture behind the interface, the fade at the start of a scene and the
 * lightning. The constructor builds a world camera with its blur off, an interface camera and a
 * mask image, and sets a PaintingDevice that notes which cameras drew. Mask asks for the picture
 * to be frozen or released; the tests then compare the device's notes with the state of the
 * cameras and the mask. Fade and storm are checked by the screen's blackness and the sun's
 * intensity after set times.
 */
using Client.Presentation;
using Client.World;
using Engine.Rendering;
using Engine.Ui;

namespace Client.Tests.World;

public sealed class SceneryTests : IDisposable
{
    private readonly TestClient _client = new();
    private readonly PaintingDevice _device = new();
    private readonly Camera _world = new Node("World").AddComponent<Camera>();
    private readonly Camera _interface;
    private readonly RawImage _mask;

    public SceneryTests()
    {
        // There is no map here, so the main camera is the hub's.
        Faults.Expect("IsCopy failed");
        Services.Set<IGraphicsDevice>(_device);
        var canvas = new Node("[RootCanvas]");
        _interface = new Node("GuiCamera", canvas).Add(new Camera { Depth = 1, Clear = ClearMode.DepthOnly });
        canvas.AddComponent<Canvas>().Node.AddComponent<Scaler>();
        _mask = new Node("Mask", canvas).AddComponent<RawImage>();
        _mask.Node.AddComponent<SceneMaskPanel>();
        _world.Node.Add(new BlurEffect { Enabled = false });
        new Node("Render Camera", new Node("CutsceneCamera")).Add(new Camera { Enabled = false });
        _client.With(typeof(MapProxy), typeof(PanelManager), typeof(CameraManager));
        ManagerUtil.CameraManager!.AddCamera("HubCamera", _world);
    }

    public void Dispose() => _client.Dispose();

    [Fact]
    public void The_frozen_picture_is_the_blurred_world_alone_and_three_rounds_leave_everything_as_it_was()
    {
        for (int round = 0; round < 3; round++)
        {
            Mask(true);
            // Freezing twice must not take a picture of the frozen screen, where the world is no
            // longer drawn.
            Mask(true);
            // GuiCamera is missing from the picture that was read, so the interface was kept out
            // of it; afterwards it is the only camera still drawing.
            Assert.Equal("World blurred", _device.LastRead);
            Assert.Equal("GuiCamera", _device.Drawn);
            Assert.Equal((true, Screen.Size), (_mask.Enabled, _mask.Texture!.Size));

            Mask(false);
            Assert.Equal("World GuiCamera", _device.Drawn);
            Assert.Equal((false, null), (_mask.Enabled, _mask.Texture));
            // The next round starts with a larger window, so its picture must be taken in the new
            // size.
            Screen.WindowSize = (Screen.Width + 160, Screen.Height + 90);
        }
    }

    [Fact]
    public void A_black_picture_is_read_again_until_there_is_one()
    {
        _device.IsDark = true;
        Mask(true);
        // Until a usable picture is there, the interface stays off so that it cannot get into the
        // picture, and the mask has nothing to show.
        Assert.Equal((false, false), (_mask.Enabled, _interface.Enabled));

        _device.IsDark = false;
        _client.Host.Step();
        Assert.Equal((true, true, false), (_mask.Enabled, _interface.Enabled, _world.Enabled));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_capture_that_is_called_off_or_loses_its_panel_gives_the_interface_back(bool panelDestroyed)
    {
        _device.IsDark = true;
        Mask(true);
        if (panelDestroyed)
        {
            _mask.Node.Destroy();
        }
        else
        {
            _client.Send("ShowSceneMask", null, false);
        }

        // This step runs while the screen is still dark, so no capture can succeed before the
        // cancelling or the destruction has taken effect.
        _client.Host.Step();
        _device.IsDark = false;
        _client.Host.Run(0.1f);
        Assert.Equal("World GuiCamera", _device.Drawn);
    }

    [Fact]
    public void A_scene_stays_black_for_half_a_second_and_then_clears_in_real_time()
    {
        new Node().Add(new SceneFadeInOut { fadeTime = 2 });
        _client.Host.Run(0.5f);
        Assert.Equal(1, ScreenFade.Current!.Amount);

        _client.Host.Run(0.1f);
        Time.Scale = 0;
        _client.Host.Run(0.9f);
        // 1.5 s have passed: 0.5 s of black and 1 s of the 2 s fade, which leaves half. Most of
        // that ran with Time.Scale at 0, so the fade cannot depend on scaled time.
        Assert.Equal(0.5f, ScreenFade.Current.Amount, 0.05f);
        _client.Host.Run(1.1f);
        Assert.Null(ScreenFade.Current);
    }

    [Fact]
    public void A_storm_that_ends_in_a_flash_leaves_the_sun_as_it_was()
    {
        var sun = new Node("Sun").Add(new Light { Intensity = 2 });
        sun.Node.AddComponent<MainLight>();
        var storm = new Node("Storm").Add(new Lightning { Pause = new(0.2f, 0.2f) });
        // The second round would start from a raised intensity if the first had not put the sun
        // back.
        for (int flash = 0; flash < 2; flash++)
        {
            storm.Node.SetActive(true);
            _client.Host.Run(0.15f);
            Assert.InRange(sun.Intensity, 3, 8);

            // Switching off in the middle of a flash must restore the sun at once, as no frame
            // runs before the check.
            storm.Node.SetActive(false);
            Assert.Equal(2, sun.Intensity);
        }
    }

    private void Mask(bool frozen)
    {
        _client.Send("ShowSceneMask", null, frozen);
        // Gives the capture or the release some frames to finish before the caller looks at the
        // result.
        _client.Host.Run(0.2f);
    }

    /// <summary>Its picture is the names of the cameras that drew in this frame; it is black without the world.</summary>
    private sealed class PaintingDevice : HeadlessDevice
    {
        public string Drawn { get; private set; } = "";

        public string LastRead { get; private set; } = "";

        public bool IsDark { get; set; }

        public override void BeginFrame() => Drawn = "";

        /// <summary>
        /// Adds cameras in the order they draw; Trim removes the space that would otherwise stand
        /// before the first name.
        /// </summary>
        public override void Draw(DrawList list) =>
            Drawn = $"{Drawn} {list.Camera!.Name}{(list.Camera.GetComponent<BlurEffect>() is { Enabled: true } ? " blurred" : "")}".Trim();

        public override void ReadScreen(Rect area, Texture into)
        {
            LastRead = Drawn;
            // Only a frame in which the world was drawn can give a white picture, and IsDark
            // overrules even that.
            into.Fill(IsDark || !Drawn.Contains("World") ? Color.Black : Color.White);
        }
    }
}
