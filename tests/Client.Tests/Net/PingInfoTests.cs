/*
 * Drives PingInfo with a pinger whose answers the test gives by hand, to show when a result is
 * reported and when it is ignored.
 */
using Client.Net;

namespace Client.Tests.Net;

public sealed class PingInfoTests
{
    [Fact]
    public void Every_five_seconds_a_finished_ping_is_reported_and_any_ping_is_replaced()
    {
        using var client = new TestClient().WithTimers();
        var pinger = new HeldPinger();
        Services.Set<Pinger>(pinger);
        var probe = new PingInfo();
        probe.InitPing("gateway");

        client.Host.Run(5.2f);
        // By now the second ping has replaced the first, so 999 must not show up.
        pinger.Pings[0].SetResult(999);
        pinger.Pings[1].SetResult(42);
        // The answer of 42 is in, but it is reported at the next five-second turn, which also
        // starts the third ping.
        Assert.Equal(-1, probe.PingDelayTime);

        client.Host.Run(5.2f);
        Assert.Equal([new Sent("UpdatePing", 42f, null)], client.ToLua);
        Assert.Contains(new Sent("SetPing", 42f, null), client.Notifications);

        probe.Dtor();
        client.Host.Run(11);
        Assert.Equal(3, pinger.Pings.Count);
    }

    /// <summary>
    /// Each call hands out a task that stays pending until the test completes it.
    /// </summary>
    private sealed class HeldPinger : Pinger
    {
        public List<TaskCompletionSource<float?>> Pings { get; } = [];

        public override Task<float?> MeasureAsync(string host)
        {
            Pings.Add(new());
            return Pings[^1].Task;
        }
    }
}
