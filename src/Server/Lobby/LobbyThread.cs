namespace Server;

/// <summary>
/// Runs the work on sessions, accounts and the world one piece at a time, so that none of it needs a lock.
/// After an <c>await</c> the work goes on here, but other work has run meanwhile: look again at what was checked before it.
/// </summary>
internal sealed class LobbyThread(ServerOptions options)
{
    private readonly TaskFactory _factory = new(options.Lockstep ?? new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler);

    public Task RunAsync(Action work) => _factory.StartNew(work);

    public Task RunAsync(Func<Task> work) => _factory.StartNew(work).Unwrap();

    /// <summary>For work that nobody waits for.</summary>
    public void Post(Action work) => ReportFault(RunAsync(work));

    /// <inheritdoc cref="Post(Action)"/>
    public void Post(Func<Task> work) => ReportFault(RunAsync(work));

    /// <summary>For work that is slow and touches nothing of the lobby's: it runs on the pool.</summary>
    public Task<T> RunAside<T>(Func<T> work) =>
        Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.None, options.Lockstep ?? TaskScheduler.Default);

    private void ReportFault(Task work) => work.ContinueWith(
        failed => options.Report($"The lobby has failed: {failed.Exception}"),
        CancellationToken.None,
        TaskContinuationOptions.OnlyOnFaulted,
        _factory.Scheduler!);
}
