/*
 * Drives a list of 1000 cells in two columns by pointer, wheel, scrollbar and code, and reads back
 * how far it has scrolled and which cells exist. A row takes 40 + 10 = 50, so the view of 200
 * shows four rows, cells 0 to 7, and the expected numbers follow from that. Input takes effect
 * only in the frames that are run after it.
 */
using Engine.Interaction;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class ScrollTests : IDisposable
{
    private readonly Desk _desk = new("""
        List:
          UiRect: { size: [200, 200] }
          ListView: { id: 2, count: 1000, columns: 2, spacing: [0, 10] }
          children:
            Content:
              children:
                Cell: { UiRect: { size: [90, 40] }, Image: {}, Button: {} }
            Bar:
              UiRect: { anchor: Right, size: [10, 200] }
              Image:
              Scrollbar:
              children: { Thumb: { Image: {} } }
        """);

    private ListView List => _desk.Get<ListView>("List");

    public void Dispose() => _desk.Dispose();

    [Fact]
    public void Dragging_takes_the_press_from_a_button_and_what_is_pulled_past_the_end_springs_back()
    {
        int clicks = 0;
        List.CellAt(0)!.GetComponent<Button>()!.Clicked.Add(() => clicks++);
        _desk.Point(_desk.At("List", -50, 80), held: true);
        _desk.Point(_desk.At("List", -50, 30), held: true);
        // Pulled down by 50 at its start, the list gives way by less than 50.
        Assert.InRange(List.Scrolled.Y, -49, -1);
        _desk.Point(_desk.At("List", -50, 110), held: true);
        // The distance counts from the press at 80 and not from the last place: 110 - 80 = 30.
        Assert.Equal(new(0, 30), Vector2.Round(List.Scrolled));

        // The pointer moves to 50 before the button is let go, so the list is released while past
        // its start.
        _desk.Point(_desk.At("List", -50, 50), held: false);
        _desk.Host.Run(2);
        Assert.Equal(0, clicks);
        Assert.Equal(0, List.Scrolled.Y, 0.01f);
    }

    [Fact]
    public void The_wheel_and_the_bar_scroll_within_the_ends_and_the_bar_leaves_when_all_fits()
    {
        InputFeed.MovePointer(_desk.At("List"));
        // One notch is worth 60. The second turn starts from 120 and would go back 540, but stops
        // at 0.
        foreach (var (notches, expected) in ((int, int)[])[(-2, 120), (9, 0)])
        {
            InputFeed.TurnWheel(new(0, notches));
            _desk.Host.Run(1);
            Assert.Equal(expected, List.Scrolled.Y, 0.1f);
        }

        // The point lies 2 above the lower end of a bar 200 high, and must bring in the last cell.
        _desk.Click(_desk.At("List/Bar", 0, -98));
        Assert.NotNull(List.CellAt(999));

        // Three cells make two rows, 90 high, which fit into 200.
        List.Count = 3;
        _desk.Host.Step();
        Assert.Equal((Vector2.Zero, false), (List.Scrolled, _desk["List/Bar"].ActiveSelf));
        Assert.Equal(3, List.Content!.Node.GetComponentsInChildren<Button>().Count);
    }

    [Fact]
    public void A_list_keeps_one_window_of_cells_and_tells_its_parent_of_each_that_comes_and_goes()
    {
        var owner = _desk.Root.AddComponent<Owner>();
        List.ScrollTo(2);
        // Cell 2 opens the second row, so the view moves by 50: row 0 leaves, its last cell first,
        // and then row 4 comes in. The leading 2 is the list's id.
        Assert.Equal(["2 took 1", "2 took 0", "2 filled 8", "2 filled 9"], owner.Heard);

        for (int index = 0; index < 1000; index += 7)
        {
            List.ScrollTo(index);
            Assert.Equal(new(index % 2 * 90, index / 2 * 50), List.CellAt(index)!.GetComponent<UiRect>()!.Offset);
        }

        // After 143 jumps there are hardly more children than the 8 cells of one view, so cells
        // must be used again.
        Assert.InRange(List.Content!.Transform.ChildCount, 9, 11);
    }

    private sealed class Owner : Component, IListOwner
    {
        public List<string> Heard { get; } = [];

        public void LoopScrollItemInit(int listId, int index) => Heard.Add($"{listId} filled {index}");

        public void LoopScrollItemDespawn(int listId, int index) => Heard.Add($"{listId} took {index}");
    }
}
