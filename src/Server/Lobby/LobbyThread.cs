namespace Server;

/// <summary>
/// Runs the work on sessions, accounts and the queue one piece at a time, so that none of it needs a lock.
/// After an <c>await</c> the work goes on here, but other work has run meanwhile: look again at what was checked before it.
/// </summary>
internal sealed class LobbyThread(Action<string> report)
{
    private readonly TaskFactory _factory = new(new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler);

    public Task RunAsync(Action work) => _factory.StartNew(work);

    public Task RunAsync(Func<Task> work) => _factory.StartNew(work).Unwrap();

    /// <summary>For work that nobody waits for.</summary>
    public void Post(Action work) => RunAsync(work).ContinueWith(
        failed => report($"The lobby has failed: {failed.Exception}"),
        CancellationToken.None,
        TaskContinuationOptions.OnlyOnFaulted,
        TaskScheduler.Default);
}
