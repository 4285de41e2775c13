namespace Engine;

/// <summary>
/// The state of one run of the engine. Whatever would be a mutable static field lives in a class that is fetched here,
/// so that the next <see cref="Host"/> in the same process (the next test) starts from nothing.
/// </summary>
public static class Services
{
    private static readonly Lock Gate = new();
    private static readonly List<(object Service, Action Forget, Action Restore)> Made = [];

    /// <summary>The run's one instance, made on first use. After that this is a read of one static field.</summary>
    public static T Get<T>() where T : class, new() => Slot<T>.Value ?? Make<T>();

    /// <summary>What <see cref="Set"/> or <see cref="Get"/> has put there, if anything.</summary>
    public static T? Find<T>() where T : class => Slot<T>.Value;

    /// <summary>Supplies or replaces an implementation: the window's, or a test's. It is disposed with the run.</summary>
    public static T Set<T>(T service) where T : class
    {
        lock (Gate)
        {
            Made.Add((service, static () => Slot<T>.Value = null, () => Slot<T>.Value = service));
            return Slot<T>.Value = service;
        }
    }

    /// <summary>Hides the present run until the result is disposed, so that a tool can have a run of its own meanwhile.</summary>
    public static IDisposable SetAside() => new Aside();

    /// <summary>Disposes the services, the youngest first, while all can still reach each other; then forgets them.</summary>
    internal static void Reset()
    {
        (object Service, Action Forget, Action Restore)[] made;
        lock (Gate)
        {
            made = [.. Made];
        }

        foreach (var service in Enumerable.Reverse(made).Select(entry => entry.Service).OfType<IDisposable>().Distinct())
        {
            Guard.Run(service, service.Dispose);
        }

        lock (Gate)
        {
            Made.ForEach(entry => entry.Forget());
            Made.Clear();
        }
    }

    private static T Make<T>() where T : class, new()
    {
        lock (Gate)
        {
            return Slot<T>.Value ?? Set(new T());
        }
    }

    private sealed class Aside : IDisposable
    {
        private readonly List<(object Service, Action Forget, Action Restore)> _hidden = [.. Made];

        public Aside()
        {
            _hidden.ForEach(entry => entry.Forget());
            Made.Clear();
        }

        public void Dispose()
        {
            Reset();
            _hidden.ForEach(entry => entry.Restore());
            Made.AddRange(_hidden);
        }
    }

    private static class Slot<T> where T : class
    {
        public static volatile T? Value;
    }
}
