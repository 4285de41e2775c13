namespace Engine;

/// <summary>
/// The state of one run of the engine. Whatever would be a mutable static field lives in a class that is fetched here,
/// so that the next <see cref="Host"/> in the same process (the next test) starts from nothing.
/// </summary>
public static class Services
{
    private static readonly Lock Gate = new();
    private static readonly List<Entry> Made = [];

    /// <summary>The run's one instance, made on first use. After that this is a read of one static field.</summary>
    public static T Get<T>() where T : class, new() => Slot<T>.Value ?? Make<T>();

    /// <summary>What <see cref="Set"/> or <see cref="Get"/> has put there, if anything.</summary>
    public static T? Find<T>() where T : class => Slot<T>.Value;

    /// <summary>Supplies or replaces an implementation: the window's, or a test's. It is disposed with the run.</summary>
    public static T Set<T>(T service) where T : class
    {
        lock (Gate)
        {
            Made.Add(new(service, Forget: static () => Slot<T>.Value = null, Restore: () => Slot<T>.Value = service));
            return Slot<T>.Value = service;
        }
    }

    /// <summary>Hides the present run until the result is disposed, so that a tool can have a run of its own meanwhile.</summary>
    public static IDisposable SetAside() => new Aside();

    /// <summary>Hides the present run, and brings back one that was hidden, if any: several in one process can take turns.</summary>
    public static HiddenRun Exchange(HiddenRun? other = null)
    {
        lock (Gate)
        {
            var present = new HiddenRun([.. Made]);
            Made.ForEach(entry => entry.Forget());
            Made.Clear();
            Made.AddRange(other?.Made ?? []);
            Made.ForEach(entry => entry.Restore());
            return present;
        }
    }

    /// <summary>Disposes the services, the youngest first, while all can still reach each other; then forgets them.</summary>
    internal static void Reset()
    {
        Entry[] made;
        lock (Gate)
        {
            made = [.. Made];
        }

        foreach (var service in Enumerable.Reverse(made).Select(entry => entry.Service).OfType<IDisposable>().Distinct())
        {
            Guard.Run(service, service.Dispose);
        }

        Exchange();
    }

    private static T Make<T>() where T : class, new()
    {
        lock (Gate)
        {
            return Slot<T>.Value ?? Set(new T());
        }
    }

    internal sealed record Entry(object Service, Action Forget, Action Restore);

    private sealed class Aside : IDisposable
    {
        private readonly HiddenRun _hidden = Exchange();

        public void Dispose()
        {
            Reset();
            Exchange(_hidden);
        }
    }

    private static class Slot<T> where T : class
    {
        public static volatile T? Value;
    }
}

/// <summary>The services of a run that is not the present one.</summary>
public sealed class HiddenRun
{
    internal HiddenRun(Services.Entry[] made) => Made = made;

    internal Services.Entry[] Made { get; }
}
