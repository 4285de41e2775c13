/*
 * Drives a text field, buttons, a toggle and a slider with fed keys and pointer events, and checks
 * their values, events and focus. One template lays out the widgets for all tests: their order in
 * it is the order of Tab, and their offsets and sizes are the base of the distances used below.
 * Input comes through the helpers of _desk or straight from InputFeed. ClickCounter is called by
 * the listener that the template itself gives to Go.
 */
using Engine.Content;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class ControlTests : IDisposable
{
    private readonly Desk _desk = new("""
        Name:
          UiRect: { offset: [0, -200], size: [200, 40] }
          Image:
          InputField: { placeholder: Who, limit: 30 }
          children: { Label: { Text: { size: 20, align: Left } } }
        Off: { UiRect: { offset: [-300, 0] }, Image: {}, Button: { interactable: false } }
        Check: { UiRect: { offset: [300, 0] }, Image: {}, Toggle: {} }
        Go:
          UiRect:
          Image:
          Button: { clicked: { calls: [{ target: ., method: Count }] } }
          ClickCounter:
        Volume:
          UiRect: { offset: [0, 200], size: [220, 20] }
          Image:
          Slider: { value: 50, max: 100, margin: [10, 0] }
          children: { Fill: { Image: {} } }
        """);

    private InputField Field => _desk.Get<InputField>("Name");

    public void Dispose() => _desk.Dispose();

    [Fact]
    public void Keys_do_not_reach_the_movement_axes_while_a_text_field_has_the_focus()
    {
        InputFeed.SetKey(Key.W, held: true);
        _desk.Click(_desk.At("Name"));
        Assert.Equal(0, Input.Axis("Vertical"));

        Focus.Current = _desk.Get<Button>("Go").Node;
        // W is still held, so the axis comes back once the focus has left the text field, with no
        // new press.
        Assert.Equal(1, Input.Axis("Vertical"));
    }

    [Fact]
    public void A_button_shows_its_states_and_clicks_only_when_released_over_it_and_able()
    {
        var button = _desk.Get<Button>("Go");
        (button.Hover, button.Pressed) = (new Sprite(new Texture(1, 1)), new Sprite(new Texture(1, 1)));
        _desk.Point(_desk.At("Go"), held: false);
        Assert.Equal(button.Hover, button.Face!.ShownSprite);
        _desk.Point(_desk.At("Go"), held: true);
        Assert.Equal(button.Pressed, button.Face.ShownSprite);
        _desk.Point(_desk.At("Go", 100), held: false);
        Assert.Null(button.Face.ShownSprite);

        _desk.Click(_desk.At("Go"));
        _desk.Strike(Key.Enter);
        button.Interactable = false;
        _desk.Click(_desk.At("Go"));
        (button.Interactable, button.Enabled) = (true, false);
        _desk.Click(_desk.At("Go"));

        // One of five tries counts. The release outside, Enter after the click, and the clicks
        // while not interactable and while disabled add nothing.
        Assert.Equal(1, _desk.Get<ClickCounter>("Go").Clicks);
    }

    [Fact]
    public void Template_listeners_outlast_clearing_and_follow_copies_while_run_time_ones_do_neither()
    {
        int heard = 0;
        var button = _desk.Get<Button>("Go");
        button.Clicked.Add(() => heard++);
        var copy = button.Node.Instantiate(_desk.Root);
        copy.GetComponent<Button>()!.Click();
        button.Click();
        button.Clicked.Clear();
        button.Click();

        // The run-time listener hears only the original's click before Clear, as the copy did not
        // take it over. The template's listener survives Clear, so the original counts 2, and on
        // the copy it calls the copy's own counter.
        Assert.Equal((1, 2, 1), (heard, _desk.Get<ClickCounter>("Go").Clicks, copy.GetComponent<ClickCounter>()!.Clicks));
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_the_arrows_and_stays_in_its_range()
    {
        var slider = _desk.Get<Slider>("Volume");
        var values = new List<float>();
        slider.Changed.Add(value => values.Add(MathF.Round(value)));
        Assert.Equal(100, slider.Fill!.Width);

        // The margins leave 220 - 20 = 200 units for 100 values, from -100 to 100 about the
        // centre, so -50 gives 25. A pressed slider keeps following the pointer beyond its edge
        // and stops at 100.
        _desk.Point(_desk.At("Volume", -50), held: true);
        _desk.Point(_desk.At("Volume", 500, 200), held: false);
        _desk.Strike(Key.Left);
        slider.Value = -4;
        // NaN must raise no further event and leave the fill at 0.
        slider.Value = float.NaN;

        Assert.Equal([25, 100, 95, 0], values);
        Assert.Equal(0, slider.Fill.Width);
    }

    [Fact]
    public void Tab_goes_round_the_able_widgets_and_a_dialog_keeps_the_keys_from_those_under_it()
    {
        var visited = new List<string>();
        foreach (var keys in (Key[][])[[Key.Tab], [Key.Tab], [Key.Tab], [Key.Tab], [Key.Tab], [Key.Shift, Key.Tab], [Key.Tab]])
        {
            _desk.Strike(keys);
            visited.Add(Focus.Current!.Name);
        }

        // Off is passed over because its button is not interactable. The fifth Tab goes round from
        // Volume to Name, and Shift+Tab crosses the same seam backwards.
        Assert.Equal(["Name", "Check", "Go", "Volume", "Name", "Volume", "Name"], visited);

        var dialog = new Node("Dialog", _desk.Root).AddComponent<Image>().Node;
        var check = _desk["Check"].Instantiate(dialog).GetComponent<Toggle>()!;
        _desk.Type("lost");
        _desk.Strike(Key.Tab);
        _desk.Strike(Key.Space);
        // Name had the focus, yet the typing does not reach it, and Tab and Space act on the
        // dialog's toggle instead of the one it was copied from.
        Assert.Equal(("", true, false), (Field.Value, check.IsOn, _desk.Get<Toggle>("Check").IsOn));
    }

    [Theory]
    [InlineData("untouchable")]
    [InlineData("no raycaster")]
    [InlineData("canvas off")]
    [InlineData("no size")]
    [InlineData("scrolled away")]
    public void Tab_skips_what_the_pointer_could_not_reach(string way)
    {
        var panel = UiRect.Of(new Node("Panel", _desk.Root));
        _desk["Name"].Transform.SetParent(panel.Transform);
        // While the panel has no canvas of its own, Name can be reached without this raycaster.
        // The canvas added by the "no raycaster" way makes the panel depend on it.
        panel.Node.AddComponent<Raycaster>().Enabled = way != "no raycaster";
        Action shut = way switch
        {
            "untouchable" => () => panel.Node.Add(new Group { Touchable = false }),
            "no raycaster" => () => panel.Node.Add(new Canvas()),
            "canvas off" => () => panel.Node.Add(new Canvas()).Enabled = false,
            "no size" => () => panel.Transform.LocalScale = Vector3.Zero,
            _ => () => UiRect.Of(panel.Node.Add(new Clip()).Node).Resize(new(100)),
        };
        _desk.Strike(Key.Shift, Key.Tab);
        Assert.Equal("Name", Focus.Current!.Name);

        shut();
        _desk.Strike(Key.Tab);
        // The panel was added last, which makes Name the last widget. Tab goes round from it to
        // Check, and going back must now skip Name and end at Volume.
        _desk.Strike(Key.Shift, Key.Tab);
        Assert.Equal("Volume", Focus.Current!.Name);
    }

    [Theory]
    [InlineData("Backspace", "river 灯河|")]
    [InlineData("Left Left Delete", "river 灯|𠀀")]
    [InlineData("Home Shift+Right Shift+Right Control+X End Control+V", "ver 灯河𠀀ri|")]
    [InlineData("Control+Backspace", "river |")]
    [InlineData("Home Control+Right", "river| 灯河𠀀")]
    [InlineData("Control+A Left Backspace", "|river 灯河𠀀")]
    [InlineData("Control+A", "|")]
    public void Keys_edit_by_character_word_and_selection(string strokes, string expected)
    {
        Field.TakeFocus();
        // The last character takes two UTF-16 units, and one Backspace must remove it whole.
        _desk.Type("river 灯河𠀀");
        foreach (string stroke in strokes.Split(' '))
        {
            _desk.Strike([.. stroke.Split('+').Select(Enum.Parse<Key>)]);
        }

        // The bar shows where the caret stands. Typing also replaces a selection, which is why
        // nothing else is left after Control+A.
        _desk.Type("|");
        Assert.Equal(expected, Field.Value);
    }

    [Fact]
    public void A_click_sets_the_caret_and_a_long_text_slides_to_keep_it_in_view()
    {
        Field.Value = "一二三";
        // The field's left edge is at -100 and these letters are 20 wide, so 38 is nearest to the
        // gap after the second one, at 40.
        _desk.Click(_desk.At("Name", -100 + 38));
        _desk.Type("|");
        Assert.Equal("一二|三", Field.Value);

        _desk.Type(new string('灯', 20));
        var corners = Field.Label!.Mesh.Vertices.ToArray();
        Assert.InRange(corners[^1].Position.X, 95, 101);
        // Quads without width show nothing and are left out; the rest must stay within the 100
        // units on either side of the centre, give or take 3.
        var visible = corners.Chunk(4).Where(quad => quad[0].Position.X < quad[1].Position.X);
        Assert.All(visible, quad => Assert.InRange(quad[0].Position.X, -103, 103));
    }

    [Fact]
    public void A_password_is_masked_limited_and_never_copied_and_composed_text_counts_only_when_finished()
    {
        Assert.Equal("Who", Field.Label!.Value);
        Field.TakeFocus();
        InputFeed.Compose("deng");
        _desk.Settle();
        Assert.Equal(("", "deng"), (Field.Value, Field.Label.Value));
        _desk.Type("灯");

        (Field.Password, Field.Limit, Clipboard.Text) = (true, 4, "a\r\nbcdef");
        // Pasting drops the line break and stops at the limit: 灯 and abc make 4.
        _desk.Strike(Key.Control, Key.V);
        // With a password the cut must neither remove the text nor change the clipboard.
        _desk.Strike(Key.Control, Key.A, Key.X);
        Assert.Equal(("灯abc", "••••", "a\r\nbcdef"), (Field.Value, Field.Label.Value, Clipboard.Text));
    }

    [Fact]
    public void Editing_ends_once_by_enter_or_by_leaving_and_quick_typing_stays_with_its_field()
    {
        var events = new List<string>();
        Field.EditEnded.Add(text => events.Add("ended " + text));
        Field.Submitted.Add(text => events.Add("submitted " + text));
        InputFeed.Click(_desk.At("Name"));
        InputFeed.Type("a");
        // Enter ends and submits the edit but leaves the focus, so b still lands in the field.
        // Only Type adds characters, so the Space struck here leaves none.
        InputFeed.Strike(Key.Space, Key.Enter);
        InputFeed.Type("b");
        _desk.Click(_desk.At("Go"));
        _desk.Type("c");

        Assert.Equal(["ended a", "submitted a", "ended ab"], events);
    }
}

public sealed class ClickCounter : Component
{
    public int Clicks { get; private set; }

    /// <summary>
    /// The template of Go names this class and method as text, so a rename has to be made there
    /// too.
    /// </summary>
    public void Count() => Clicks++;
}
