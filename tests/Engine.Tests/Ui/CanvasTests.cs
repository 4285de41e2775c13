/*
 * Builds small interfaces from text and checks what is drawn, in which order, and what a touch at
 * a point hits. Each test makes a Desk of its own and disposes it at the end. Drawing is read from
 * desk.Drawn, which runs from back to front, or from a widget's mesh, and touches are asked of
 * Surface.Hit. BuildCounter sits on a label to show whether it was built again.
 */
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class CanvasTests
{
    /// <summary>
    /// Neither panel has an offset, so they lie on top of each other and sortingOrder decides which
    /// is in front.
    /// </summary>
    private const string TwoPanels = """
        Upper: { Canvas: { overrideSorting: true, sortingOrder: 20 }, Raycaster: {}, Image: { color: red } }
        Lower: { Canvas: { overrideSorting: true, sortingOrder: 10 }, Raycaster: {}, Image: { color: blue } }
        """;

    /// <summary>
    /// A way added here needs its own arm in the switch below, whose last arm treats any other text
    /// as "canvas".
    /// </summary>
    public static TheoryData<string> WaysToHide => ["layer", "scale", "inactive", "raycaster", "group", "order", "canvas"];

    [Fact]
    public void An_effect_of_order_15_covers_panel_10_and_is_covered_by_panel_20()
    {
        using var desk = new Desk(TwoPanels);
        var effect = new Node("Effect", desk.Root).AddComponent<MeshRenderer>();
        (effect.Mesh, effect.SortingOrder) = (Shapes.Sphere(), 15);
        desk.Host.Step();

        // Colours are packed with red in the lowest byte, so this reads blue panel, sphere, red
        // panel. The sphere has no quads and shows as 0.
        Assert.Equal([0xFFFF0000, 0, 0xFF0000FF], desk.Drawn.Select(item => item.Quads?.Vertices[0].Color ?? 0));
    }

    [Theory]
    [MemberData(nameof(WaysToHide))]
    public void What_is_hidden_or_lacks_a_raycaster_lets_touches_through(string way)
    {
        using var desk = new Desk(TwoPanels);
        var upper = desk["Upper"];
        Assert.Equal(upper, Surface.Hit(desk.At("Lower")));

        Action hide = way switch
        {
            "layer" => () => upper.Layer = Desk.HiddenLayer,
            "scale" => () => upper.Transform.LocalScale = Vector3.Zero,
            "inactive" => () => upper.SetActive(false),
            "raycaster" => desk.Get<Raycaster>("Upper").DestroyImmediate,
            "group" => () => upper.Add(new Group { Touchable = false }),
            "order" => () => desk.Get<Canvas>("Upper").SortingOrder = 5,
            _ => () => desk.Get<Canvas>("Upper").Enabled = false,
        };
        hide();

        Assert.Equal(desk["Lower"], Surface.Hit(desk.At("Lower")));
        desk.Get<Camera>("Camera").Enabled = false;
        Assert.Null(Surface.Hit(desk.At("Lower")));
    }

    [Fact]
    public void Groups_multiply_their_alpha_and_a_clip_cuts_drawing_and_touches()
    {
        using var desk = new Desk("""
            Window:
              UiRect: { size: 100 }
              Group: { alpha: 0.5 }
              Clip:
              children:
                Wide: { UiRect: { size: [400, 50] }, Group: { alpha: 0.5 }, Image: {} }
                Away: { UiRect: { offset: [0, 300] }, Image: {} }
            """);

        var item = Assert.Single(desk.Drawn);
        // 0.5 × 0.5 leaves an alpha of 0.25, or 64 of 255. Six indices are one quad: Away lies 300
        // off, while the window reaches only 50 from its centre.
        Assert.Equal((6, 64u), (item.IndexCount, item.Quads!.Vertices[0].Color >> 24));
        Assert.True(Vector2.Distance(new(590, 310), item.Clip!.Value.Min) < 0.01f);
        Assert.NotNull(Surface.Hit(desk.At("Window", 40)));
        Assert.Null(Surface.Hit(desk.At("Window", 60)));
    }

    [Fact]
    public void A_label_that_grows_or_shrinks_is_the_only_one_built_and_keeps_its_place_in_the_order()
    {
        using var desk = new Desk("""
            A: { Text: { value: a, color: red } }
            B: { Text: { value: b, color: blue } }
            """);
        var neighbour = desk["B"].AddComponent<BuildCounter>();
        foreach (string value in (string[])["longer", "x", "much longer"])
        {
            desk.Get<Text>("A").Value = value;
            desk.Host.Step();

            var colors = desk.Drawn.SelectMany(Desk.VerticesOf);
            Assert.Equal(1, neighbour.Builds);
            // Each letter gives 4 vertices, so "longer" makes 24 red ones, followed by the 4 blue
            // ones of B. Vertices of colour 0 are left out.
            Assert.Equal(
                [.. Enumerable.Repeat(0xFF0000FF, 4 * value.Length), .. Enumerable.Repeat(0xFFFF0000, 4)],
                colors.Select(vertex => vertex.Color).Where(color => color != 0));
        }
    }

    /// <summary>
    /// The whole bar covers 200 × 100 = 20000. The border is 16 / 2 = 8 units wide, so a quarter
    /// from the left, 50 units, reaches two of three columns: 6 quads. In the round fill 0.375 is
    /// three eighths, each covering 2500.
    /// </summary>
    [Theory]
    [InlineData(ImageFill.None, 1, 9, 20000)]
    [InlineData(ImageFill.FromLeft, 0.25f, 6, 5000)]
    [InlineData(ImageFill.FromTop, 0, 0, 0)]
    [InlineData(ImageFill.Clockwise, 0.375f, 3, 7500)]
    [InlineData(ImageFill.Anticlockwise, 1, 8, 20000)]
    public void An_image_covers_as_much_as_it_is_filled(ImageFill fill, float amount, int quads, float area)
    {
        using var desk = new Desk("Bar: { UiRect: { size: [200, 100] }, Image: {} }");
        var image = desk.Get<Image>("Bar");
        (image.Fill, image.FillAmount) = (fill, amount);
        image.Sprite = new Sprite(new Texture(64, 64)) { Border = new(16, 16, 16, 16), PixelsPerUnit = 2 };
        desk.Host.Step();

        var stream = new List<Vertex>();
        image.Mesh.ReadStream(stream);
        Assert.Equal(quads, image.Mesh.QuadCount);
        // Half the cross product is a triangle's signed area, so one wound the wrong way would
        // lessen the sum.
        float covered = stream.Chunk(3).Sum(t => Vector3.Cross(t[2].Position - t[0].Position, t[1].Position - t[0].Position).Z / 2);
        Assert.Equal(area, covered, 0.5f);
    }

    private sealed class BuildCounter : MeshModifier
    {
        public int Builds { get; private set; }

        public override void ModifyMesh(UiMesh mesh) => Builds++;
    }
}
