/*
 * Checks how a text becomes lines, quads and glyphs in an atlas, on one label of 400 by 100 with
 * letters of size 20. Most tests set the text through Show, whose Step brings the mesh up to date,
 * and then read the mesh or the atlas; line breaks, shown size and fitted width are read without a
 * frame. Each quad has four vertices, of which number 3 is the lowest corner and number 1 the
 * highest, and Lit, Ink and the pixel test rely on that order.
 */
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class TextTests : IDisposable
{
    private readonly Desk _desk = new("Label: { UiRect: { size: [400, 100] }, Text: { size: 20 } }");

    private Text Label => _desk.Get<Text>("Label");

    public void Dispose() => _desk.Dispose();

    [Fact]
    public void Two_lines_of_two_characters_give_five_quads_and_a_stream_of_thirty()
    {
        Show("灯河\nab");
        var stream = new List<Vertex>();
        Label.Mesh.ReadStream(stream);

        // The line break counts as a character with a quad of its own: 5 quads of 6 stream
        // vertices make 30.
        Assert.Equal((5, 30), (Label.Mesh.QuadCount, stream.Count));
        // The letter a is quad 3, after the two signs and the break, so its vertices start at 3 *
        // 4 = 12 and its part of the stream at 3 * 6 = 18.
        Assert.Equal([.. ((int[])[12, 13, 14, 14, 15, 12]).Select(corner => Label.Mesh.Vertices[corner])], stream[18..24]);
        Assert.True(stream[18].Position.Y < stream[2].Position.Y);
    }

    /// <summary>
    /// A Chinese sign is 20 wide, so 65 holds three. A comma or closing bracket may not begin a
    /// line and an opening bracket may not end one, so a neighbour moves along. Words stay whole
    /// unless wider than the line, as with mmmmm. At 145 seven signs would fit, yet the break comes
    /// after five and leaves three for the last line, not one. A line keeps its trailing space or
    /// break, and a final break opens an empty line.
    /// </summary>
    [Theory]
    [InlineData("lamp on the river", 90, "lamp on |the river")]
    [InlineData("点亮河灯照出东西", 65, "点亮河|灯照出|东西")]
    [InlineData("点亮河，灯", 65, "点亮|河，灯")]
    [InlineData("点亮《河灯》", 65, "点亮|《河|灯》")]
    [InlineData("点亮lantern灯", 75, "点亮|lantern|灯")]
    [InlineData("it’s “so”", 80, "it’s “so”")]
    [InlineData("mmmmm", 60, "mmm|mm")]
    [InlineData("set the lamp on the river", 180, "set the lamp on |the river")]
    [InlineData("点亮河灯照出东西", 145, "点亮河灯照|出东西")]
    [InlineData("a\n\nb\n", 400, "a\n|\n|b\n|")]
    [InlineData("", 400, "")]
    public void Lines_break_by_the_rules_of_both_scripts(string text, float width, string lines)
    {
        Label.Area.Size = new(width, 100);
        Label.Value = text;

        Assert.Equal(lines, string.Join('|', Label.Layout.Lines.ToArray().Select(line => text[line.Start..line.End])));
    }

    [Theory]
    [InlineData("a<color=#FF0000>b<color=blue>c</color>d</color>e", "FFFFFFFF FF0000FF FFFF0000 FF0000FF FFFFFFFF")]
    [InlineData("<color=#00FF0080>a", "8000FF00")]
    [InlineData("<b>", "FFFFFFFF FFFFFFFF FFFFFFFF")]
    public void Colour_marks_nest_and_make_no_quads_while_anything_else_is_text(string text, string colors)
    {
        Show(text);

        // The colour is packed with alpha in the highest byte and red in the lowest, so #00FF0080
        // reads 8000FF00. One vertex of each four stands for its quad.
        Assert.Equal(colors, string.Join(' ', Label.Mesh.Vertices.ToArray().Chunk(4).Select(quad => $"{quad[0].Color:X8}")));
    }

    [Fact]
    public void A_fitting_rectangle_has_its_width_at_once_and_a_shrinking_text_stops_at_its_least_size()
    {
        (Label.MinSize, Label.Wrap, Label.Value) = (8, false, new string('灯', 40));
        // 40 signs of 20 are 800 wide, twice the label, so the size halves to 10. Twice as many
        // would need 5, which is below the least size of 8.
        Assert.Equal(10, Label.ShownSize);
        Label.Value += Label.Value;
        Assert.Equal(8, Label.ShownSize);

        (Label.Fit, Label.Value) = (TextFit.Width, "灯河水");
        Assert.Equal(60, Label.Area.Width, 0.01f);

        (Label.MinSize, Label.Wrap, Label.Fit) = (0, true, TextFit.Height);
        // At a width of 20 each of the three signs gets a line of its own, so the height is that
        // of three lines. It is read after a Step, unlike the width above.
        Label.Area.Resize(Label.Area.Rect.Size with { X = 20 });
        _desk.Host.Step();
        Assert.Equal(3 * 20 * Label.LineSpacing, Label.Area.Height, 0.01f);
    }

    [Theory]
    [InlineData(1f, 1280, 720)]
    [InlineData(1.37f, 1280, 720)]
    [InlineData(1f, 960, 540)]
    public void Each_pixel_of_the_atlas_lights_one_of_the_window_at_any_scale(float scale, int width, int height)
    {
        Show("灯 Lantern");
        Screen.SetResolution(width, height);
        Label.Transform.LocalScale = new(scale);
        // A fraction of a point, like the scale of 1.37, would put the letters between pixels if
        // they were not snapped.
        Label.Area.Position = new(0.3f, 0.6f);
        _desk.Host.Run(0.1f);

        var item = Assert.Single(_desk.Drawn);
        foreach (var quad in Desk.VerticesOf(item).Chunk(4))
        {
            // The letterbox scale turns the drawn points into window pixels. The lower corner must
            // fall on a whole pixel, and the quad must span as many window pixels as atlas pixels.
            var (low, high) = (quad[3].Position.AsVector2() * Letterbox.Scale, quad[1].Position.AsVector2() * Letterbox.Scale);
            Assert.True(Vector2.Distance(low, Vector2.Round(low)) < 0.01f, $"{low}");
            Assert.True(Vector2.Distance(high - low, (quad[1].Uv - quad[3].Uv) * item.Texture!.Size) < 0.01f);
        }
    }

    [Fact]
    public void When_the_atlas_fills_up_earlier_texts_get_their_glyphs_again_in_the_same_frame()
    {
        Show("灯");
        string before = Ink();
        // 150 different signs at size 90 need more room than the atlas has, which must grow and
        // draw the label's sign anew.
        new Node("Flood", _desk.Root).Add(new Text { Size = 90, Value = string.Concat(Enumerable.Range('一', 150).Select(c => (char)c)) });
        _desk.Host.Step();

        Assert.True(Label.Picture!.Width > 1024);
        // Without ink in the first picture, two blank ones would pass as equal.
        Assert.Contains("FF", before);
        Assert.Equal(before, Ink());
    }

    [Fact]
    public void Of_an_endless_text_only_the_beginning_is_laid_out()
    {
        Show(new string('W', 1 << 20));

        // The text has 1,048,576 letters, of which only the first 10,000 get quads.
        Assert.Equal(10_000, Label.Mesh.QuadCount);
    }

    [Fact]
    public void An_outline_surrounds_each_letter_with_one_quad()
    {
        Label.Node.Add(new Outline { Offset = new(2, -2) });
        Show("灯 a");

        // Outline quads come first and the space gets none: 0 and 1 surround the two visible
        // letters, and 2 to 4 are the three characters themselves. So quad 0 is the edge of the
        // letter in quad 2.
        var (edge, letter, touched) = (Lit(quad: 0), Lit(quad: 2), Lit(quad: 2, above: 0));
        Assert.Equal(2 + 3, Label.Mesh.QuadCount);
        Assert.NotEmpty(letter);
        foreach (var way in (Vector2[])[new(2, 0), new(-2, 0), new(0, 2), new(0, -2)])
        {
            Assert.Superset(letter.Select(point => point + way).ToHashSet(), edge);
        }

        // A corner of the outline is at most 2 * √2, about 2.83, away from the letter, so nothing
        // may lie 3 or more from a pixel with any ink.
        Assert.All(edge, point => Assert.True(touched.Min(lit => Vector2.Distance(lit, point)) < 3));
    }

    private void Show(string text)
    {
        Label.Value = text;
        _desk.Host.Step();
    }

    /// <summary>The pixels of which a quad covers more than that, of 255.</summary>
    private HashSet<Vector2> Lit(int quad, int above = 127)
    {
        // Atlas pixels are placed relative to the quad's lower corner, one to a point, so that the
        // sets of two quads can be compared.
        var atlas = Label.Picture!;
        var (low, high) = (Label.Mesh.Vertices[4 * quad + 3], Label.Mesh.Vertices[4 * quad + 1]);
        var (first, size) = (Vector2.Round(low.Uv * atlas.Size), Vector2.Round((high.Uv - low.Uv) * atlas.Size));
        return
        [
            .. from x in Enumerable.Range(0, (int)size.X)
               from y in Enumerable.Range(0, (int)size.Y)
               where atlas.Pixels[((int)first.Y + y) * atlas.Width + (int)first.X + x] > above
               select Vector2.Round(low.Position.AsVector2()) + new Vector2(x, y),
        ];
    }

    private string Ink()
    {
        // Reads the atlas rows under the first quad. The result depends on the glyph's picture and
        // not on its place, so it can be compared after the atlas has changed.
        var atlas = Label.Picture!;
        var (low, high) = (Label.Mesh.Vertices[3].Uv * atlas.Size, Label.Mesh.Vertices[1].Uv * atlas.Size);
        return string.Concat(Enumerable.Range((int)low.Y, (int)(high.Y - low.Y))
            .Select(row => Convert.ToHexString(atlas.Pixels.Slice(row * atlas.Width + (int)low.X, (int)(high.X - low.X)))));
    }
}
