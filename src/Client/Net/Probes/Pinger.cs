using System.Net.NetworkInformation;

namespace Client.Net;

/// <summary>The system's ICMP echo. A test sets a subclass as the service.</summary>
public class Pinger
{
    private const int TimeoutMilliseconds = 4000;

    /// <summary>The round trip to an address or host name in milliseconds; null without an answer. It never throws.</summary>
    public virtual Task<float?> MeasureAsync(string host) => Task.Run(async () =>
    {
        try
        {
            using var ping = new Ping();
            var reply = await ping.SendPingAsync(host, TimeoutMilliseconds);
            return reply.Status == IPStatus.Success ? reply.RoundtripTime : (float?)null;
        }
        catch (Exception fault) when (fault is PingException or PlatformNotSupportedException or ArgumentException)
        {
            // No such host, or a system that lets this user send no echo: the latency stays unknown.
            return null;
        }
    });
}
