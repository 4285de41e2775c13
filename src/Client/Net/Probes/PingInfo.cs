/*
 * Each timer tick publishes the result of the echo started before it and then starts the next, so
 * a reading reaches its listeners up to one interval late. Ticks do nothing until InitPing has
 * supplied a host.
 */
namespace Client.Net;

/// <summary>Measures the latency to the game server every few seconds, for the overlay and the scripts.</summary>
public sealed class PingInfo
{
    public const float PING_INTEVAL = 5;

    private int _pingTimer = TimerManager.NoTimer;
    private Task<float?>? _ping;
    private string? _pingRemoteIP;

    public PingInfo() => StartToGetPingInfo();

    /// <summary>Milliseconds; -1 before the first answer.</summary>
    public float PingDelayTime { get; private set; } = -1;

    public void StartToGetPingInfo()
    {
        if (_pingTimer != TimerManager.NoTimer)
        {
            LogManager.LogAlert($"_pingTimer != -1. _pingTimer:{_pingTimer}");
            // Without removing the old timer, its id would be overwritten and it would go on
            // ticking beside the new one.
            Dtor();
        }

        _pingTimer = TimerUtil.Every(PING_INTEVAL, UpdatePing);
    }

    public void InitPing(string? ip)
    {
        // Stored before the check, so an empty address also pauses the measuring on later ticks.
        _pingRemoteIP = ip;
        if (string.IsNullOrEmpty(ip))
        {
            LogManager.LogError("_pingRemoteIP is null or empty.");
            return;
        }

        _ping = Services.Get<Pinger>().MeasureAsync(ip);
    }

    public void Dtor() => TimerUtil.Remove(ref _pingTimer);

    private void UpdatePing(object? param, float passedTime)
    {
        if (string.IsNullOrEmpty(_pingRemoteIP))
        {
            return;
        }

        // An unfinished or unanswered echo is skipped and PingDelayTime keeps its last value;
        // reading Result cannot block on a completed task.
        if (_ping is { IsCompletedSuccessfully: true, Result: { } delay })
        {
            PingDelayTime = delay;
            AppFacade.Instance.SendNotification("SetPing", delay);
            AppFacade.Instance.SendNotificationToLua("UpdatePing", delay);
        }

        InitPing(_pingRemoteIP);
    }
}
