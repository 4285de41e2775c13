/*
 * Checks the camera registry of CameraManager and the conversions of CameraUtil between world,
 * screen, interface and minimap. Cameras are registered under a name, and the manager's properties
 * then look up the camera and its effects and keep them until their node is destroyed. The
 * conversions rely on those registered cameras, so the tests register one before they convert.
 */
using Client.Presentation;
using Client.World;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class CameraTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(typeof(MapProxy), typeof(CameraManager));

    public CameraTests() => new Node("Render Camera", new Node("CutsceneCamera")).AddComponent<Camera>();

    private static CameraManager Cameras => ManagerUtil.CameraManager!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void A_name_keeps_its_living_camera_and_the_caches_refill_after_its_end()
    {
        Faults.Expect("IsCopy failed");
        var (first, second) = (new Node().AddComponent<Camera>(), new Node().AddComponent<Camera>());
        var (firstGlow, secondGlow) = (first.Node.AddComponent<GlowEffect>(), second.Node.AddComponent<GlowEffect>());
        Cameras.AddCamera("HubCamera", first);
        // The name is taken by a living camera, so this second registration changes nothing. It is
        // accepted further down, once the first node is destroyed, and the glow effect must then
        // change along with the camera.
        Cameras.AddCamera("HubCamera", second);
        Assert.Equal((first, firstGlow), (Cameras.MainCamera, Cameras.GlowEffect));

        first.Node.DestroyImmediate();
        Assert.Null(Cameras.MainCameraTF);
        Cameras.AddCamera("HubCamera", second);
        Assert.Equal((second, secondGlow), (Cameras.MainCamera, Cameras.GlowEffect));
        Assert.Null(Cameras.CameraDepthMode);
        Faults.AssertSingle("_cameraDepthMode is null.");
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 720)]
    public void The_screens_corner_has_the_same_interface_position_at_any_size(int width, int height)
    {
        Faults.Expect("IsCopy failed");
        Screen.WindowSize = (width, height);
        // With no main camera registered yet, the conversion answers zero.
        Assert.Equal(Vector3.Zero, CameraUtil.GetPositionInMainCamera(1, 2, 3));
        var camera = new Node().AddComponent<Camera>();
        Cameras.AddCamera("HubCamera", camera);

        // The interface has its origin in the middle and measures 1920 by 1080 whatever the
        // window, so the upper right corner is at (960, 540).
        var corner = CameraUtil.GetPositionInMainCamera(camera.ScreenToWorld(new Vector3(width, height, 10)));
        Assert.InRange(Vector3.Distance(new Vector3(960, 540, 0), corner), 0, 0.01f);
    }

    [Fact]
    public void The_capture_camera_registers_itself_draws_nothing_and_maps_the_world_onto_the_minimap()
    {
        var camera = new Node("Map").Add(new Camera { Orthographic = true, OrthographicSize = 54 });
        // The camera looks straight down and is turned by 90 degrees, so world X points up on the
        // map. It sees 54 units from the middle to the edge, which is 540 interface units: 10
        // units along X become 100 upwards.
        camera.Transform.SetPositionAndRotation(new Vector3(0, 50, 0), Quaternion.Euler(90, 90, 0));
        camera.Node.AddComponent<CaptureMap>();

        _client.Host.Step();
        Assert.Equal((0, "[Cameras]/Map"), (camera.CullingMask, camera.Node.Path));
        Assert.Equal(-270, CameraUtil.GetCaptureMapCameraRotateAngleY(), 0.01f);
        Assert.InRange(Vector2.Distance(new Vector2(0, 100), CameraUtil.GetPositionInCaptureMap(10, 0, 0)), 0, 0.01f);
        // The point (640, 720) is the middle of the upper edge at 1280 by 720, hence 54 units
        // along X.
        Assert.InRange(Vector3.Distance(new Vector3(54, 50, 0), CameraUtil.GetWorldPositionFromCaptureMap(640, 720)), 0, 0.01f);
        Assert.Equal("Render Camera", Cameras.CutsceneCamera!.Name);
        Assert.Empty(_client.Host.Problems);
    }
}
