/*
 * Starts and stops the memory clean-up timer by notification, lets simulated time pass in frames
 * of one second and counts the clean-ups by their log line. The log is not cleared in between, so
 * the counts add up over the whole test.
 */
namespace Client.Tests.Framework;

public sealed class MemoryTests
{
    [Fact]
    public void One_timer_at_most_cleans_up_every_five_minutes_from_its_own_start()
    {
        Faults.Expect("[MemoryCommand.RemoveMemoryTimer] 'memoryTimer' is -1.", "[MemoryCommand.StartMemoryTimer] 'memoryTimer' is not -1");
        using var client = new TestClient().WithTimers().With(typeof(MemoryProxy), typeof(MemoryCommand));
        LogManager.IsDebug = true;
        int CleanUpsAfter(int seconds)
        {
            client.Host.Run(seconds, frame: 1);
            return client.Log.Count(line => line.Contains("MemmoryCommand.ClearMemory"));
        }

        client.Send("Memory", "StartMemoryTimer");
        client.Send("Memory", "StartMemoryTimer");
        // One timer fires twice within 800 s, a little after 300 and 600. A second one from the
        // repeated start would make it four.
        Assert.Equal(2, CleanUpsAfter(800));

        client.Send("Memory", "StopMemoryTimer");
        client.Send("Memory", "StopMemoryTimer");
        client.Send("Memory", "StartMemoryTimer");
        // The new timer counts from its own start: nothing in 300 s, the third clean-up in the
        // next second. On the old rhythm it would have come after about 100 s.
        Assert.Equal((2, 3), (CleanUpsAfter(300), CleanUpsAfter(1)));
        Assert.Collection(
            client.Host.Problems,
            line => Assert.Contains("[MemoryCommand.StartMemoryTimer] 'memoryTimer' is not -1", line),
            line => Assert.Contains("[MemoryCommand.RemoveMemoryTimer] 'memoryTimer' is -1.", line));
    }
}
