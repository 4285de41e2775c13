namespace Fixtures;

/// <summary>A trampoline: it runs each task at once on the caller's thread, and one that a task starts when that task has ended.</summary>
internal sealed class InlineScheduler : TaskScheduler
{
    private readonly Queue<Task> _waiting = new();
    private bool _isRunning;

    protected override void QueueTask(Task task)
    {
        _waiting.Enqueue(task);
        if (_isRunning)
        {
            return;
        }

        // An await would prefer the test framework's context to this scheduler.
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        _isRunning = true;
        while (_waiting.TryDequeue(out var next))
        {
            TryExecuteTask(next);
        }

        _isRunning = false;
        SynchronizationContext.SetSynchronizationContext(context);
    }

    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) => false;

    protected override IEnumerable<Task> GetScheduledTasks() => _waiting;
}
