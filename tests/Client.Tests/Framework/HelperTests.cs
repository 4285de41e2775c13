/*
 * Checks the small geometry, naming, lookup and text helpers on inputs whose answers can be worked
 * out by hand. The tests are independent of each other; the headless host built for each one
 * supplies the fixed clock behind the date text.
 */
namespace Client.Tests.Framework;

public sealed class HelperTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(5, 2, true)]
    [InlineData(15, 5, false)]
    [InlineData(10, 5, true)]
    [InlineData(5, 0, true)]
    [InlineData(0, 10, true)]
    [InlineData(5, -1, false)]
    [InlineData(5, 8, false)]
    [InlineData(2, 5, true)]
    [InlineData(-3, 5, false)]
    [InlineData(-3, 10, false)]
    [InlineData(-3, 0, false)]
    public void A_notched_square_holds_its_boundary_and_rays_through_vertices_count_once(float x, float z, bool inside)
    {
        // A square of side 10 with a notch cut from the side z = 10 down to its tip at (5, 5), so
        // (5, 8) is outside. At z = 5 a ray from x = -3 crosses the left side, touches the tip and
        // crosses the right side; counting the tip wrongly would turn the answer round. The height
        // of 99 has no influence.
        List<Vector3> polygon = [new(0, 0, 0), new(10, 0, 0), new(10, 0, 10), new(5, 0, 5), new(0, 0, 10)];
        Assert.Equal(inside, MathUtil.IsPointInPolygon(polygon, new Vector3(x, 99, z)));
        // Two corners enclose nothing, so the answer is false even for (5, 0), which lies on the
        // line between them.
        Assert.False(MathUtil.IsPointInPolygon(polygon[..2], new Vector3(x, 99, z)));
    }

    /// <summary>
    /// The corners form a diamond in which |x| + |z| is at most 2: (1, 1) is on the edge, (1.1, 1)
    /// adds up to 2.1 and is outside.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(1, 1, true)]
    [InlineData(1.1f, 1, false)]
    [InlineData(-1.1f, 1, false)]
    public void A_turned_rectangle_holds_its_edges(float x, float z, bool inside) =>
        Assert.Equal(inside, GeoUtil.IsInRect(new(x, 7, z), new(0, 0, 2), new(-2, 0, 0), new(0, 0, -2), new(2, 0, 0)));

    [Fact]
    public void Nearness_includes_its_limit_and_approximate_equality_does_not()
    {
        // 0.3 and 0.4 give a flat distance of exactly 0.5, which counts as near; the height of 50
        // is ignored. With 0.41 the distance is about 0.508.
        Assert.True(GeoUtil.IsNearDst(Vector3.Zero, new Vector3(0.3f, 50, 0.4f), 0.5f));
        Assert.False(GeoUtil.IsNearDst(Vector3.Zero, new Vector3(0.3f, 0, 0.41f), 0.5f));
        Assert.False(MathUtil.ApproximatelyEqual(1, 1.5f, 0.5f));
        Assert.True(MathUtil.ApproximatelyEqual(Vector3.One, new Vector3(1.0009f)));
        // Seen about Down the turn from Forward to Right changes its sign, so the axis decides
        // between 90 and -90.
        Assert.Equal(-90, GeoUtil.SignedAngle(Vector3.Forward, Vector3.Right, Vector3.Down), 0.001f);
        // 40000 << 16 exceeds the largest int and turns negative, so the id comes back whole only
        // if the sign is not carried down.
        Assert.Equal((40000, 2), (MapUtil.GetCopyMetaID(40000 << 16 | 2), MapUtil.GetLine(40000 << 16 | 2)));
    }

    [Fact]
    public void Numbered_names_count_on_and_replace_an_earlier_number()
    {
        Node[] nodes = [new("Enemy"), new("_0007_Big_Boss"), new("_x_y")];
        // The counter is shared by all calls, so it is set first; -1 makes the next number 0. Only
        // a numeric prefix such as "_0007_" is replaced, hence the double underscore in
        // "_0002__x_y".
        SceneObjectExtended.SetNumeralizedNameConditon(-1, 5);

        Array.ForEach(nodes, node => node.NumeralizeObjectName());
        Assert.Equal(["_0000_Enemy", "_0001_Big_Boss", "_0002__x_y"], nodes.Select(node => node.Name));
    }

    [Fact]
    public void A_direct_child_is_found_before_a_deeper_one()
    {
        var root = new Node();
        // The deep "Hand" hangs under the first child and the direct one is the second, so a
        // search that went down branch by branch would meet the wrong one first.
        var deep = new Node("Tip", new Node("Hand", new Node("Arm", root)));
        var direct = new Node("Hand", root);

        Assert.Same(direct.Transform, CommonFunc.GetTransfromInChildren(root.Transform, "Hand"));
        // The direct "Hand" has no "Tip", so the search has to go on to the deeper one instead of
        // giving up.
        Assert.Same(deep.Transform, CommonFunc.GetTransfromInChildren(root.Transform, "Hand/Tip"));
        Assert.Equal((-1, 1), (root.GetIndex(), direct.GetIndex()));
    }

    [Fact]
    public void A_copied_component_has_the_public_fields_only()
    {
        var copy = CommonFunc.CopyComponent(new Node().Add(new Bullet { Speed = 3, Hits = 2 }), new Node());
        Assert.Equal((3, 0), (copy.Speed, copy.Hits));
    }

    [Fact]
    public void Colours_dates_and_hashes_have_their_text_forms()
    {
        // Channels are clamped before they are scaled: 2 gives FF, -1 gives 00, and 0.04 × 255 =
        // 10.2 gives 0A.
        Assert.Equal("FF80000A", ColorUtil.ColorToHex(new Color(2, 0.5f, -1, 0.04f)));
        Assert.Equal("78BEFF01", ColorUtil.ColorToHex(ColorUtil.HexToColor("78beff01")));
        // Qualities 0 and 7 share the grey that stands for values without a colour of their own.
        Assert.Equal(["#C3C3C3FF", "#78FF96FF", "red", "#C3C3C3FF"], new[] { 0, 2, 6, 7 }.Select(ColorByQuality.GetColorByQuality));
        Assert.Equal("260101-1200", CommonFunc.GetNowDateString());
        Assert.StartsWith("DDAF35A193617ABA", CommonFunc.hashSha512("abc"));
    }

    private sealed class Bullet : Component
    {
        public int Speed;

        public int Hits { get; set; }
    }
}
