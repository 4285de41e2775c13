using Client.Ui;
using Engine.Content;
using Engine.Ui;

namespace Client.Tests.Ui;

public sealed class LayoutTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(Direction.Vertical)]
    [InlineData(Direction.Horizontal)]
    public void A_thousand_items_scroll_to_the_end_and_back_with_one_window_of_cells(Direction direction)
    {
        var (list, view) = Loop(direction);
        var labels = new Dictionary<UiRect, int>();
        list.updateCellEvent = (index, cell) => labels[cell] = cell.GetComponent<CellItem>()!.index == index ? index : -1;
        list.cellCount = 1000;
        list.Reload();

        int[] places = [.. Enumerable.Range(0, 334 * 50 / 70).Select(step => step * 70)];
        foreach (int place in places.Concat(Enumerable.Reverse(places)))
        {
            view.Scrolled = Vector2.Min(new(place), view.Range);
            _host.Step();
            var inView = list.cellList.Where(cell => labels[cell] >= list.originIndex && labels[cell] < list.endIndex).ToList();
            Assert.Equal(Enumerable.Range(list.originIndex, list.endIndex - list.originIndex), inView.Select(cell => labels[cell]));
            Assert.All(inView, cell => Assert.Equal(labels[cell] / 3 * 50, cell.Offset.Along(direction)));
        }

        Assert.Equal(15, labels.Count);
    }

    [Fact]
    public void A_handler_may_empty_the_list_while_it_recycles()
    {
        var (list, view) = Loop(Direction.Vertical);
        list.cellCount = 1000;
        list.Reload();
        list.updateCellEvent = (_, _) =>
        {
            list.cellCount = 0;
            list.Reload();
        };
        view.Scrolled = new(0, 120);
        _host.Step();

        Assert.Empty(list.cellList);
        Assert.Empty(_host.Problems);
    }

    [Fact]
    public void A_separator_pushes_later_lines_on_and_placeholders_follow_the_data_a_frame_later()
    {
        var (list, _) = Loop(Direction.Vertical, "m_Separator: Line, padding: { left: 5, top: 7 }, separatorSize: [0, 20],");
        int finished = 0;
        list.loadFinishEvent = () => finished++;
        (list.cellCount, list.emptyCellCount, list.SeparatorIndex) = (7, 2, 5);
        list.Reload();
        Assert.Empty(list.emptyCellList);
        _host.Step();

        Assert.Equal((6, 1, 200), (list.SeparatorIndex, finished, list.contentRect.Height));
        Assert.Equal(new(5, -107), UiRect.Of(list.Node.FindChild("Line")!).Position);
        Assert.Equal([new(105, -57), new(5, -127)], list.cellList[5..].Select(cell => cell.Position));
        Assert.Equal([("Empty7", new(55, -127)), ("Empty7", new Vector2(105, -127))], list.emptyCellList.Select(c => (c.Name, c.Position)));
        Assert.Empty(_host.Problems);
    }

    [Theory]
    [InlineData(-5, 0)]
    [InlineData(7, 100)]
    [InlineData(28, 300)]
    [InlineData(99, 350)]
    public void Looking_at_an_index_puts_its_line_first_or_near_the_end_last_and_more_data_moves_nothing(int index, float scrolled)
    {
        var (list, view) = Loop(Direction.Vertical);
        list.cellCount = 30;
        list.Reload();
        list.LookAtIndex(index);
        Assert.Equal(scrolled, view.Scrolled.Y);

        list.cellCount += 6;
        list.ReLoadMore(2);
        Assert.Equal((scrolled, 600), (view.Scrolled.Y, list.contentRect.Height));
    }

    [Fact]
    public void A_stack_puts_one_gap_between_its_children_and_grows()
    {
        var stack = Make("UiRect: {}\nSimpleLayout: { m_Padding: { top: 10 }, m_Spacing: 5 }").GetComponent<SimpleLayout>()!;
        _host.Step();
        UiRect[] children = [new Node().Add(new UiRect { Size = new(20) }), new Node().Add(new UiRect { Size = new(30) })];
        Array.ForEach([children[0], null, children[1]], stack.AddUI);

        Assert.Equal((-10, -35, 65), (children[0].Position.Y, children[1].Position.Y, UiRect.Of(stack.Node).Height));
        stack.ResetLayout();
        Assert.Equal((-35, 70), (children[1].Position.Y, UiRect.Of(stack.Node).Height));
    }

    [Theory]
    [InlineData("{}", "FF808080 FF808080 FF808080 FF808080")]
    [InlineData("{ colorTop: red, colorBottom: blue, splitTextGradient: true }", "FF000080 FF800000 FF000080 FF800000")]
    [InlineData("{ colorTop: red, colorBottom: blue }", "FF000080 FF400040 FF400040 FF800000")]
    [InlineData("{ colorTop: red, colorBottom: blue, gradientOffsetVertical: 0.5 }", "FF000080 FF000080 FF000080 FF400040")]
    public void A_gradient_multiplies_the_vertices_colours_over_the_whole_or_each_character(string members, string topsAndBottoms)
    {
        var mesh = new UiMesh();
        mesh.AddQuad(new(0, 10, 10, 10), default, 0xFF808080);
        mesh.AddQuad(new(0, 0, 10, 10), default, 0xFF808080);
        Make("GradientColor: " + members).GetComponent<GradientColor>()!.ModifyMesh(mesh);

        Assert.Equal(topsAndBottoms, string.Join(' ', ((int[])[0, 3, 4, 7]).Select(corner => $"{mesh.Vertices[corner].Color:X8}")));
    }

    [Theory]
    [InlineData("ab", new[] { 0f, 2 })]
    [InlineData("ab\\ncd", new[] { 0f, 2, 4, 0, 2 })]
    [InlineData("abc\\nd", new[] { 0f, 2 })]
    public void Letter_spacing_starts_again_on_each_line_and_moves_only_quads_that_exist(string text, float[] shifts)
    {
        var mesh = new UiMesh();
        Array.ForEach(shifts, _ => mesh.AddQuad(default, default, 0));
        Make($"Text: {{ value: \"{text}\" }}\nTextSpace: {{ textSpace: 2 }}").GetComponent<TextSpace.TextSpace>()!.ModifyMesh(mesh);

        Assert.Equal(shifts.SelectMany(shift => Enumerable.Repeat(shift, 4)), mesh.Vertices.ToArray().Select(vertex => vertex.Position.X));
    }

    private static Node Make(string template) => new ContentFolder(("T.template", template)).Load<Template>("T.template").Instantiate();

    private static (LoopLayout List, ScrollView View) Loop(Direction direction, string more = "")
    {
        var view = Make($$"""
            UiRect: { size: 200 }
            ScrollView: { {{(direction == Direction.Horizontal ? "horizontal: true, vertical: false" : "")}} }
            children:
              Empty: { UiRect: {} }
              Line: { UiRect: {} }
              Content:
                UiRect:
                LoopLayout: { {{more}} m_Direction: {{direction}}, columns: 3,
                  m_CellSize: 40, m_Spacing: 10, m_Cell: Cell, m_EmptyCell: Empty }
                children: { Cell: { active: false, UiRect: {}, CellItem: {} } }
            """);
        return (view.GetComponentInChildren<LoopLayout>()!, view.GetComponent<ScrollView>()!);
    }
}
