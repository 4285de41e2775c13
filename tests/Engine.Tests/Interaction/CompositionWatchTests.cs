/*
 * Replays a script of keys, pauses and typed text against a CompositionWatch on a hand-moved
 * clock, and compares the keys it took with the expected ones.
 */
using Engine.Interaction;

namespace Engine.Tests.Interaction;

public sealed class CompositionWatchTests
{
    [Theory]
    [InlineData("Backspace Enter", "")]
    [InlineData("H E pause Backspace Left Backspace Backspace", "Backspace Left Backspace")]
    [InlineData("H E pause Enter Enter", "Enter")]
    [InlineData("H E pause Escape Escape", "Escape")]
    [InlineData("H E pause Space text Enter", "")]
    [InlineData("H Enter", "")]
    public void Editing_keys_belong_to_the_input_method_only_while_a_word_is_open(string happenings, string taken)
    {
        var clock = new ManualClock();
        var watch = new CompositionWatch(clock);
        List<string> seen = [];
        foreach (string happening in happenings.Split(' '))
        {
            switch (happening)
            {
                case "pause": clock.Advance(TimeSpan.FromSeconds(0.2)); break;
                case "text": watch.End(); break;
                // The guard runs for each key, taken or not, since calling Takes is also how the
                // watch hears of letters; after H and E, two Backspaces are taken and a third is
                // not.
                case var key when watch.Takes(Enum.Parse<Key>(key)): seen.Add(key); break;
            }
        }

        Assert.Equal(taken, string.Join(' ', seen));
    }
}
