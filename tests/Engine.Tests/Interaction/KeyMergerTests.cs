/*
 * Checks that key presses and typed characters, which reach a KeyMerger by separate calls, come
 * out as one ordered run of keystrokes. The script's presses and characters go straight to the
 * merger, while the Control state of each press waits in a queue until Report hands it over,
 * oldest first. Report then steps the host and collects the keystrokes from Input.
 */
using Engine.Interaction;

namespace Engine.Tests.Interaction;

public sealed class KeyMergerTests
{
    // Each word is a key's press, its release ("/Control"), or a typed character ("'b"); a comma ends what one slow frame has gathered.
    [Theory]
    [InlineData("B 'b O 'o", "B b O o")]
    [InlineData("Control A /Control B 'b O 'o", "Control+A B b O o")]
    [InlineData("Control , A /Control B 'b O 'o , pause Tab", "Control+A B b O o Tab")]
    [InlineData("Control , /Control B 'b", "B b")]
    [InlineData("B 'b Tab Control", "B b Tab")]
    [InlineData("Control , A /Control B 'b Tab Control A", "Control+A B b Tab Control+A")]
    public void Keys_and_characters_keep_their_order_and_control_its_letters(string happenings, string expected)
    {
        using var host = new HeadlessHost();
        var clock = new ManualClock();
        HashSet<Key> down = [];
        var merger = new KeyMerger(down.Contains, clock);
        Queue<bool> withControl = [];
        List<string> heard = [];
        foreach (string happening in happenings.Split(' '))
        {
            switch (happening)
            {
                case ",":
                    Report();
                    break;
                case "pause":
                    clock.Advance(TimeSpan.FromSeconds(0.2));
                    break;
                case ['/', .. var key]:
                    down.Remove(Enum.Parse<Key>(key));
                    break;
                case ['\'', var character]:
                    merger.Type(character);
                    break;
                default:
                    var pressed = Enum.Parse<Key>(happening);
                    merger.Press(pressed, prints: pressed is >= Key.A and <= Key.Z);
                    // The state is noted before Control joins the set, so a Control press counts
                    // as made without Control: "Control A /Control B" queues false, true, false.
                    withControl.Enqueue(down.Contains(Key.Control));
                    if (pressed == Key.Control)
                    {
                        down.Add(pressed);
                    }

                    break;
            }
        }

        Report();

        Assert.Equal(expected, string.Join(' ', heard));

        void Report()
        {
            while (withControl.TryDequeue(out bool control))
            {
                // One call answers one earlier Press, so the queue must hold exactly one entry for
                // each press, in the same order.
                merger.ReportNextPress(control);
            }

            merger.ReportRest();

            // Each key waits for a frame of its own.
            for (int frame = 0; frame < 8; frame++)
            {
                host.Step();
                foreach (var stroke in Input.Keystrokes)
                {
                    // A stroke with text is written as that text and one without as its key, so
                    // pressing B and typing b reads "B b".
                    heard.Add(stroke.Text.Length > 0 ? stroke.Text : (stroke.Control ? "Control+" : "") + stroke.Key);
                }
            }
        }
    }
}
