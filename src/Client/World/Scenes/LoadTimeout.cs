namespace Client.World;

/// <summary>A missing bundle may never answer, and the loading screen must not wait for it for ever.</summary>
internal static class LoadTimeout
{
    public const float Seconds = 30;

    /// <summary>The callback to hand to a load: <paramref name="arrive"/> runs once, with its result or, too late, with none.</summary>
    public static Action<T?> Around<T>(Component clock, string what, Action<T?> arrive) where T : class
    {
        // Let go of once it has run, so that the waiting call keeps no scene's assets alive.
        var pending = arrive;
        clock.CallLater(Seconds, () =>
        {
            if (pending is not null)
            {
                LogManager.LogError($"{what} has not arrived within {Seconds} s");
                Once(null);
            }
        });
        return Once;

        void Once(T? result) => Interlocked.Exchange(ref pending, null)?.Invoke(result);
    }
}
