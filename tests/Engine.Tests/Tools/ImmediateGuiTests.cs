/*
 * Runs ImGui tools beside the game's own interface and checks which of the two gets the keys, and
 * what a styled label draws. Show adds a component that runs the given drawing code in its
 * immediate hook, then lets some time pass. Variables captured by that code carry its results out
 * to the assertions.
 */
using Engine.Interaction;
using Engine.Tests.Ui;
using Engine.Tools;
using Engine.Ui;
using ImGuiNET;

namespace Engine.Tests.Tools;

public sealed class ImmediateGuiTests : IDisposable
{
    private readonly Desk _desk = new("Name: { UiRect: {}, Image: {}, InputField: {}, children: { Label: { Text: {} } } }");

    public ImmediateGuiTests() => ImmediateGui.Install();

    public void Dispose() => _desk.Dispose();

    [Fact]
    public void Keys_go_to_the_field_that_was_clicked_last_and_the_clipboard_is_shared()
    {
        string command = "";
        Show(() =>
        {
            using var _ = Gui.Area("Console", new Rect(0, 0, 300, 100));
            ImGui.InputText("##command", ref command, 100);
        });
        // Screen heights count upwards but the area's count from the top, so this point lies 10
        // below the top edge, inside the area.
        var (inTool, field) = (new Vector2(20, Screen.Height - 10), _desk.Get<InputField>("Name"));
        Click(_desk.At("Name"));
        // The pointer only hovers over the tool here, so the typing must still reach Name, the
        // field clicked last.
        InputFeed.MovePointer(inTool);
        _desk.Host.Run(0.2f);
        _desk.Type("灯河");
        _desk.Strike(Key.Control, Key.A);
        _desk.Strike(Key.Control, Key.C);

        Click(inTool);
        _desk.Type("go ");
        _desk.Strike(Key.Control, Key.V);
        _desk.Host.Run(0.3f);
        InputFeed.SetKey(Key.Enter, true);
        _desk.Host.Step();
        Assert.False(Input.WasPressed(Key.Enter));
        Assert.Equal(("灯河", "go 灯河"), (field.Value, command));

        _desk.Host.Run(0.3f);
        // Enter has ended the editing in the tool, so keys belong to the game again.
        _desk.Strike(Key.Escape);
        Assert.True(Input.WasPressed(Key.Escape));
    }

    [Fact]
    public void Styles_and_colour_marks_reach_the_picture_and_cost_no_memory()
    {
        var (red, blue) = (new Color(1, 0, 0), new Color(0, 0, 1));
        var style = new TextStyle(blue, 30);
        float styled = 0, plain = 0;
        long allocated = 0;
        Show(() =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            using (Gui.Area("Lines", new Rect(0, 0, 300, 200)))
            {
                using (Gui.Styled(style))
                {
                    Gui.Label("a<<color=#ff0000>bc</color>d");
                    styled = ImGui.GetFontSize();
                }

                plain = ImGui.GetFontSize();
            }

            // Each frame overwrites the figure, so the one asserted is the last frame's, when
            // first-use allocations are over.
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        });

        // A glyph is two triangles, each drawn as a quad.
        var glyphs = _desk.Drawn[^1].Quads!.Vertices.ToArray().Chunk(8).Select(corners => Color.Unpack(corners[0].Color));
        // The first < is drawn as text and the second begins the mark, which leaves five glyphs:
        // a, <, b, c and d.
        Assert.Equal([blue, blue, red, red, blue], glyphs);
        Assert.True(styled > 1.5f * plain);
        Assert.Equal(0, allocated);
    }

    private void Show(Action draw)
    {
        new Node().Add(new Tool { Draw = draw });
        _desk.Host.Run(0.2f);
    }

    // The tools learn of the pointer at a frame's end, so it arrives before it presses.
    private void Click(Vector2 point)
    {
        _desk.Point(point, held: false);
        _desk.Click(point);
        _desk.Host.Run(0.2f);
    }

    private sealed class Tool : Component
    {
        public Action? Draw { get; init; }

        protected override void OnImmediateGui() => Draw!();
    }
}
