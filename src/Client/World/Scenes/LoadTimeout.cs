namespace Client.World;

/// <summary>A missing bundle may never answer, and the loading screen must not wait for it for ever.</summary>
internal static class LoadTimeout
{
    /// <summary>Unscaled, like the steps of a change: it may have begun in a frozen game.</summary>
    public const float Seconds = 30;

    /// <summary>The callback to hand to a load: <paramref name="arrive"/> runs once, with its result or, too late, with none.</summary>
    public static Action<T?> Around<T>(Component clock, string what, Action<T?> arrive) where T : class
    {
        bool arrived = false;
        clock.StartRoutine(Watch());
        return Once;

        void Once(T? result)
        {
            if (!arrived)
            {
                arrived = true;
                arrive(result);
            }
        }

        IEnumerator<Wait> Watch()
        {
            float deadline = Time.UnscaledNow + Seconds;
            yield return Wait.Until(() => arrived || Time.UnscaledNow >= deadline);
            if (!arrived)
            {
                LogManager.LogError($"{what} has not arrived within {Seconds} s");
                Once(null);
            }
        }
    }
}
