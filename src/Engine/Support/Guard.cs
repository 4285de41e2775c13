namespace Engine;

/// <summary>
/// Calls foreign code so that its exception is logged with its owner's name and goes no further.
/// The forms with arguments take static lambdas and allocate nothing. All return whether the call came through.
/// </summary>
public static class Guard
{
    public static bool Run(object? owner, Action? call) => Run(owner, call, static call => call?.Invoke());

    public static bool Run<T>(object? owner, T argument, Action<T> call) =>
        Run(owner, call, argument, static (call, argument) => call(argument));

    public static bool Run<T1, T2>(object? owner, T1 first, T2 second, Action<T1, T2> call)
    {
        try
        {
            call(first, second);
            return true;
        }
        catch (Exception exception)
        {
            Log.Exception(exception, owner);
            return false;
        }
    }

    /// <summary>Calls each listener of an event singly.</summary>
    public static void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Run(listener.Target, listener);
        }
    }

    /// <inheritdoc cref="Raise(Action)"/>
    public static void Raise<T>(Action<T>? listeners, T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Run(listener.Target, argument, listener);
        }
    }
}
