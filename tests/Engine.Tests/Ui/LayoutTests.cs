/*
 * Checks where rectangles, canvases and cameras put things, against numbers worked out by hand.
 * Two tests build a Desk from a template and read its rectangles back in local and screen
 * coordinates; the third sets a canvas before a turned camera on a bare host. A change to a
 * rectangle is read at once, whereas a new window size or a new canvas first gets a Step.
 */
using Engine.Content;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class LayoutTests
{
    /// <summary>
    /// The rows fit a layout of 1280 by 720 points, where match 0 scales by width and 1 by height.
    /// Left is 1280 - 72 - 400 = 808 and bottom 360 - 4 - 238 = 118, as a positive offset goes
    /// down. At 1920 by 1080 both grow by 1.5, to 1212 and 177.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 0, 808, 118, 1)]
    [InlineData(1920, 1080, 0, 1212, 177, 1.5f)]
    [InlineData(1280, 800, 0, 808, 158, 1)]
    [InlineData(1600, 720, 1, 1128, 118, 1)]
    public void Numbers_in_points_land_where_the_mock_up_has_them(int width, int height, float match, float left, float bottom, float scale)
    {
        using var desk = new Desk("""
            Page:
              Points:
              children:
                Window: { UiRect: { anchor: Right, offset: [-72, 4], size: [400, 476] } }
            """);
        desk.Root.AddComponent<Scaler>().Match = match;
        Screen.WindowSize = (width, height);
        desk.Host.Step();

        var window = desk.Get<UiRect>("Page/Window");
        var corner = window.LocalToScreen(window.Rect.Min);
        var projected = desk.Get<Camera>("Camera").WorldToScreen(window.Transform.TransformPoint(new(window.Rect.Max, 0)));
        Assert.True(Vector2.Distance(new(left, bottom), corner) < 0.01f, $"{corner}");
        Assert.True(Vector2.Distance(corner + new Vector2(400, 476) * scale, projected.AsVector2()) < 0.01f, $"{projected}");
        Assert.True(window.ScreenToLocal(corner, desk.Get<Camera>("Camera"), out var local));
        Assert.True(Vector2.Distance(window.Rect.Min, local) < 0.01f);
    }

    [Fact]
    public void A_rectangle_follows_its_parent_at_once_and_keeps_in_step_with_its_transform_in_copies_too()
    {
        using var desk = new Desk("""
            Box:
              active: false
              UiRect: { size: [200, 100] }
              children:
                Inner: { UiRect: { anchor: Fill, inset: [10, 20, 30, 0] } }
                Corner: { UiRect: { anchor: TopLeft, size: 10 } }
            """);
        desk.Get<UiRect>("Box").Size = new(400, 100);
        // 400 - 10 - 30 = 360 wide and 100 - 20 - 0 = 80 high, although the box is inactive and no
        // frame has run since.
        Assert.Equal(new(360, 80), desk.Get<UiRect>("Box/Inner").Rect.Size);
        Assert.Equal(new(-200, 50, 0), desk["Box/Corner"].Transform.Position);

        desk["Box/Corner"].Transform.LocalPosition = new(0, 0, 3);
        var copy = desk["Box"].Instantiate(desk.Root).FindChild("Corner")!;
        // Position counts from the anchor with y upwards: the parent's middle is 200 right of its
        // top left corner and 50 below.
        Assert.Equal(new(200, -50), copy.GetComponent<UiRect>()!.Position);
        Assert.Equal(new(0, 0, 3), copy.Transform.LocalPosition);
    }

    [Fact]
    public void A_canvas_whose_camera_is_elsewhere_covers_that_cameras_picture()
    {
        using var host = new HeadlessHost();
        var camera = new Node().AddComponent<Camera>();
        camera.Transform.SetPositionAndRotation(new(5, 2, 1), Quaternion.Euler(20, 70, 0));
        var canvas = new Node().Add(new Canvas { Camera = camera, Distance = 2 });
        host.Step();

        // The canvas' upper right corner must meet that of the picture, at a depth equal to
        // Distance.
        var corner = camera.WorldToScreen(canvas.Transform.TransformPoint(new(UiRect.Of(canvas.Node).Rect.Max, 0)));
        Assert.True(Vector3.Distance(new(1280, 720, 2), corner) < 0.05f, $"{corner}");
    }
}
