/*
 * Feeds pointer, wheel, key and touch input into a small headless interface and checks the events,
 * input state and gestures that come out. The constructor subscribes to the relays of Pad and Bin,
 * which append each event kind to _heard, so a test drives _desk and then compares the whole list
 * in order. The tests on single frames set input through InputFeed and step the host themselves,
 * because a press differs from a hold only from one frame to the next.
 */
using Engine.Interaction;
using Engine.Tests.Ui;
using static Engine.Interaction.UiEventKind;

namespace Engine.Tests.Interaction;

public sealed class EventTests : IDisposable
{
    private static readonly Vector2 World = new(100, 100);

    private readonly Desk _desk = new("""
        Pad: { UiRect: {}, EventRelay: {}, children: { Knob: { Image: {} } } }
        Bin: { UiRect: { offset: [300, 0] }, Image: {}, EventRelay: {} }
        """);

    private readonly List<UiEventKind> _heard = [];

    public EventTests()
    {
        // UpdateSelected gets no handler, so the exact lists in the tests need not account for it.
        foreach (var kind in Enum.GetValues<UiEventKind>().Except([UpdateSelected]))
        {
            // Drop goes to the widget under the release and so is heard on Bin; the other kinds
            // are heard on Pad, which keeps Bin's own Enter or Down out of the lists.
            _desk.Get<EventRelay>(kind == Drop ? "Bin" : "Pad")[kind] = (_, _) => _heard.Add(kind);
        }
    }

    public void Dispose() => _desk.Dispose();

    [Fact]
    public void A_click_quicker_than_a_frame_the_wheel_and_the_keys_arrive_in_order()
    {
        _desk.Click(_desk.At("Pad"));
        InputFeed.TurnWheel(Vector2.UnitY);
        _desk.Strike(Key.Up, Key.Enter, Key.Escape);
        _desk.Click(World);

        // The three keys give Move, Submit and Cancel in the order struck; the click at World,
        // away from Pad, then gives Exit and Deselect.
        Assert.Equal([Enter, Select, Down, PotentialDrag, Up, Click, Scroll, Move, Submit, Cancel, Exit, Deselect], _heard);
    }

    [Fact]
    public void A_pressed_widget_keeps_its_drag_on_a_hidden_layer_but_takes_no_new_press()
    {
        _desk.Point(_desk.At("Pad"), held: true);
        _desk.Point(_desk.At("Pad", 20), held: true);
        _desk["Pad"].SetLayerInTree(Desk.HiddenLayer);
        _desk.Point(_desk.At("Bin"), held: false);
        // Pad is hidden by now, so this click adds no second Enter or Down to the list.
        _desk.Click(_desk.At("Pad"));

        Assert.Equal([Enter, Select, Down, PotentialDrag, BeginDrag, Drag, Exit, Drag, Up, Drop, EndDrag, Deselect], _heard);
    }

    [Fact]
    public void A_handler_that_throws_or_destroys_its_node_stops_no_other()
    {
        var relay = _desk.Get<EventRelay>("Pad");
        // This handler is subscribed first, so the one that destroys the node gets its turn only
        // if the exception is caught for each handler by itself.
        relay.Clicked += (_, _) => throw new InvalidOperationException("broken");
        relay.Clicked += (node, _) => node.DestroyImmediate();
        _desk.Click(_desk.At("Pad"));
        _desk.Click(World);

        Assert.False(relay.IsAlive());
        Faults.AssertSingle("broken");
        _desk.Host.ClearLog();
    }

    [Fact]
    public void A_held_button_is_one_touch_in_every_frame_and_a_repeating_key_is_pressed_once()
    {
        var frames = new List<(int, bool, bool, int)>();
        for (int frame = 0; frame < 3; frame++)
        {
            InputFeed.SetButton(true);
            InputFeed.SetKey(Key.S, true);
            _desk.Host.Step();
            frames.Add((Input.TouchCount, Input.ButtonPressed, Input.WasPressed(Key.S), Input.Keystrokes.Length));
        }

        // Setting S again while it is down counts as a repeat: it still yields one keystroke a
        // frame, but WasPressed is true in the first frame only, as is ButtonPressed.
        Assert.Equal([(1, true, true, 1), (1, false, false, 1), (1, false, false, 1)], frames);
        Assert.Equal(-1, Input.Axis("Vertical"));
    }

    [Fact]
    public void Keys_that_are_struck_within_one_frame_are_pressed_and_held_in_a_frame_each()
    {
        InputFeed.Strike(Key.E);
        InputFeed.Strike(Key.E);
        InputFeed.Strike(Key.R);
        var frames = new List<string>();
        for (int frame = 0; frame < 4; frame++)
        {
            _desk.Host.Step();
            frames.Add(string.Concat(((Key[])[Key.E, Key.R]).Where(key => Input.WasPressed(key) && Input.IsHeld(key))));
        }

        // Each strike takes a frame of its own, even R after E, and the empty fourth frame shows
        // that no key stays down.
        Assert.Equal(["E", "E", "R", ""], frames);
    }

    [Fact]
    public void Taps_and_pinches_come_from_touches_and_the_wheel_unless_the_interface_captures_them()
    {
        var gestures = new Node().AddComponent<Gestures>();
        var (taps, factors) = (new List<Vector2>(), new List<float>());
        gestures.Captures = node => node.Name == "Knob";
        gestures.Tapped += tap => taps.Add(tap.Touches[0].Position);
        gestures.Pinched += pinch => factors.Add(pinch.Factor);

        foreach (var point in (Vector2[])[_desk.At("Pad"), _desk.At("Bin")])
        {
            InputFeed.TurnWheel(Vector2.UnitY);
            _desk.Click(point);
        }

        // The pointer travels from (100, 100) to (200, 200) before its release, which is too far
        // for a tap.
        _desk.Point(World, held: true);
        _desk.Point(World * 2, held: false);
        foreach (var (distance, held) in ((float, bool)[])[(50, true), (60, true), (60, false)])
        {
            InputFeed.SetTouch(1, World, held);
            InputFeed.SetTouch(2, World + new Vector2(distance, 0), held);
            _desk.Settle();
        }

        Assert.Equal([_desk.At("Bin")], taps);
        // The wheel over Bin gives 1.15, while over Pad the Knob captures it; the fingers then
        // give 60 / 50 = 1.2 and, on release, 60 / 60 = 1. Their first frame has no earlier
        // distance to compare with and reports nothing.
        Assert.Equal([1.15f, 1.2f, 1], factors);
    }
}
