/*
 * Checks the camera's conversions between world, screen and ray, the order in which cameras, hooks
 * and the fade reach the device, and the effects and lights that a camera is given. Studio
 * supplies a camera at the origin and a device that records the last frame. A test arranges nodes,
 * lets Host.Step or Host.Run draw where a frame is needed, and compares the recorded calls or the
 * values worked out for the camera. AfterRender lets a test act in the middle of a frame.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class CameraTests : Studio
{
    [Fact]
    public void The_screen_counts_from_the_bottom_left_of_the_pixel_rectangle()
    {
        // At 90 degrees the picture reaches 4 metres up at depth 4, so y = 4 meets the top edge at
        // 720, and x = 2 lies 2 / 4 * 360 = 180 pixels right of the middle.
        Camera.FieldOfView = 90;
        AssertNear(new Vector3(640 + 180, 720, 4), Camera.WorldToScreen(new Vector3(2, 4, 4)));
        Assert.True(Camera.WorldToScreen(-Vector3.Forward).Z < 0);

        // This rectangle is twice as wide as high, so at depth 4 it reaches 8 metres sideways and
        // (-8, -4) falls on its lower left corner.
        Camera.PixelRect = new Rect(100, 50, 200, 100);
        AssertNear(new Vector3(100, 50, 4), Camera.WorldToScreen(new Vector3(-8, -4, 4)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Screen_points_rays_and_the_matrices_agree_wherever_it_stands(bool orthographic)
    {
        Camera.Orthographic = orthographic;
        // The scale of 2 must not enter the view: the point is built from position and rotation
        // alone, and its depth is still expected to be 9.
        Camera.Transform.SetLocalPose(new Vector3(3, 8, -5), Quaternion.Euler(35, 120, 10), new Vector3(2));
        var point = Camera.Transform.Position + Camera.Transform.Rotation * new Vector3(2, -1, 9);

        var onScreen = Camera.WorldToScreen(point);
        var clip = Vector4.Transform(point, Camera.View * Camera.Projection);
        var ray = Camera.ScreenPointToRay(onScreen.AsVector2());

        AssertNear(point, Camera.ScreenToWorld(onScreen));
        AssertNear(onScreen, new Vector3((clip.AsVector2() / clip.W + Vector2.One) / 2 * Screen.Size, 9), within: 0.01f);
        AssertNear(point, ray.Origin + ray.Direction * Vector3.Distance(ray.Origin, point));
    }

    [Theory]
    [InlineData(1280, 720, 960, 180)]
    [InlineData(1280, 1000, 960, 320)]
    [InlineData(2000, 720, 1320, 180)]
    public void With_a_smaller_render_size_a_tap_in_any_window_still_hits_what_is_drawn_under_it(int width, int height, int tapX, int tapY)
    {
        // Three quarters of the way across and up: (960, 540) of 1280 by 720 becomes (720, 405) of
        // 960 by 540.
        var thing = Camera.ScreenToWorld(new Vector3(960, 540, 10));
        Screen.SetResolution(960, 540);
        // The new size takes hold with the next frame, so the step has to come before the
        // conversions.
        Assert.Equal(1280, Screen.Width);
        Host.Step();

        // Taps count from the window's top. At 1280 by 1000 there are bars of 140 above and below,
        // so 320 - 140 = 180; at 2000 by 720 there are bars of 360 at the sides, so 1320 - 360 =
        // 960.
        var tap = Letterbox.ToScreen(new Vector2(tapX, tapY), new Vector2(width, height));
        AssertNear(new Vector3(720, 405, 10), Camera.WorldToScreen(thing));
        AssertNear(thing, Camera.ScreenToWorld(new Vector3(tap, 10)));
    }

    [Fact]
    public void Cameras_draw_by_depth_each_followed_by_its_hook_and_the_fade_covers_them_all()
    {
        var skipped = new Node("Skipped").Add(new Camera { Depth = 5 });
        new Node("Equal").AddComponent<Camera>();
        new Node("Below").Add(new Camera { Depth = -1 }).Node.Add(new AfterRender(() =>
        {
            // Switched off while the frame is under way, the camera must still drop out of that
            // same frame.
            skipped.Enabled = false;
            DrawNow();
        }));
        ScreenFade.Add().Amount = 0.5f;
        Host.Step();

        Assert.Equal(["Below", "now", "Camera", "Equal", "cover 0.5"], Device.Calls);
        Assert.Throws<InvalidOperationException>(DrawNow);

        static void DrawNow() => Drawing.DrawNow(Shapes.Quad(), Matrix4x4.Identity, Material.Fallback);
    }

    [Fact]
    public void A_fade_runs_in_a_frozen_game_and_the_one_that_it_replaces_never_completes()
    {
        List<string> done = [];
        Time.Scale = 0;
        ScreenFade.Add().FadeTo(1, 1, () => done.Add("first"));
        Host.Run(0.5f);
        // The second fade sets out from the 0.5 that the first had reached, so half of its second
        // later 0.25 is left.
        ScreenFade.Add().FadeTo(0, 1, () => done.Add("second"));
        Host.Run(0.5f);
        Assert.Equal(0.25f, ScreenFade.Current!.Amount, 0.001f);

        Host.Run(1);
        Assert.Equal(["second"], done);
        Assert.Equal(["Camera"], Device.Calls);
    }

    [Fact]
    public void Each_effect_follows_its_own_switch()
    {
        var mood = new Mood { Bloom = new(1, 0.5f) };
        var node = Camera.Node;
        var (glow, blur, layer) = (node.Add(new GlowEffect { Intensity = 2 }), node.AddComponent<BlurEffect>(), node.AddComponent<PostLayer>());
        node.AddComponent<PostVolume>().ColorGrading.ColorFilter = Color.Black;
        Quality.Current.Apply(QualityPreset.Lowest);
        Assert.Equal(new PictureEffects { Bloom = Vector3.One, BloomWidth = 1, Blur = blur.Size, ColorFilter = Color.Black }, PictureEffects.Of(Camera, mood));

        // The mood still has its bloom and the volume its black filter, yet nothing may show once
        // these three are off.
        glow.Enabled = blur.Enabled = layer.Enabled = false;
        Assert.True(PictureEffects.Of(Camera, mood).IsNone);
    }

    [Fact]
    public void A_radial_blur_shows_until_its_end_time_and_plays_until_its_lifetime()
    {
        var blur = new Node().Add(new RadialBlur { EndTime = 0.5f, Center = Ball("Centre", Camera.ScreenToWorld(new Vector3(320, 540, 5))).Transform });
        Host.Run(0.2f);
        AssertNear(new Vector3(0.25f, 0.75f, 0), Shown()!.Value with { Z = 0 });

        // Now 0.6 seconds in, past the end time but within the lifetime, so the blur is hidden
        // while it still plays.
        Host.Run(0.4f);
        Assert.Equal((null, true), (Shown(), blur.IsPlaying));
        Host.Run(0.5f);
        Assert.False(blur.IsPlaying);

        blur.Restart();
        Host.Step();
        Assert.NotNull(Shown());

        Vector3? Shown() => PictureEffects.Of(Camera, new Mood()).RadialBlur;
    }

    [Fact]
    public void A_model_on_an_image_has_its_own_light_whichever_came_first_and_a_texture_that_goes_back()
    {
        const int Models = 1 << 31;
        var lamp = new Node().Add(new Light { CullingMask = Models });
        new Node().Add(new Light()).Node.Add(new Atmosphere { Mood = new Mood { Sun = new(Vector3.Up, Vector3.One) } });
        var picture = RenderTexture.GetTemporary(200, 400);
        var booth = new Node().Add(new Camera { CullingMask = Models, Target = picture });
        Camera.CullingMask = ~Models;

        AssertNear(Vector3.Up, Lighting.For(Camera).Sun.Towards);
        AssertNear(-lamp.Transform.Forward, Lighting.For(booth).Sun.Towards);
        Assert.Equal((0.5f, 0, 1), (booth.Aspect, Lighting.For(booth).ShadowRange, RenderTexture.TemporaryCount));

        RenderTexture.ReleaseTemporary(picture);
        // A second release must not put the picture into the pool twice, or the two requests below
        // would both receive it.
        RenderTexture.ReleaseTemporary(picture);
        Assert.Equal(0, RenderTexture.TemporaryCount);
        Assert.Same(picture, RenderTexture.GetTemporary(200, 400));
        Assert.NotSame(picture, RenderTexture.GetTemporary(200, 400));
    }

    private sealed class AfterRender(Action hook) : Component, IAfterRenderListener
    {
        public void OnAfterRender(Camera camera) => hook();
    }
}
