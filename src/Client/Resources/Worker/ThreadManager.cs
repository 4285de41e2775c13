using System.Collections.Concurrent;

namespace LuaLayer;

/// <summary>
/// Runs the scripts' jobs off the main thread. Their reports come back on the main thread: first to the callback, then as a notification.
/// </summary>
[Exported]
public sealed class ThreadManager : Manager
{
    /// <summary>The job with the parameters address and file, and its last report, whose body is the file.</summary>
    public const string UPDATE_DOWNLOAD = "UpdateDownload";
    public const string UPDATE_EXTRACT = "UpdateExtract";

    /// <summary>A report whose body is the speed as a text.</summary>
    public const string UPDATE_PROGRESS = "UpdateProgress";

    private readonly BlockingCollection<ThreadEvent> _events = [];
    private readonly ConcurrentQueue<NotiData> _reports = new();
    private readonly CancellationTokenSource _stop = new();
    private Thread? _thread;
    private Action<NotiData>? _func;

    /// <summary>The last caller's <paramref name="func"/> serves all jobs, also those still running.</summary>
    public void AddEvent(ThreadEvent ev, Action<NotiData>? func)
    {
        _func = func;
        _events.TryAdd(ev);
    }

    protected override void OnStart()
    {
        _thread = new Thread(OnUpdate) { IsBackground = true, Name = nameof(ThreadManager) };
        _thread.Start();
    }

    protected override void OnFrame()
    {
        while (_reports.TryDequeue(out var report))
        {
            OnSyncEvent(report);
        }
    }

    protected override void OnDestroy()
    {
        _stop.Cancel();
        _events.CompleteAdding();
        _thread?.Join();
    }

    private void OnSyncEvent(NotiData data)
    {
        if (_func is not null)
        {
            Guard.Run(this, data, _func);
        }

        AppFacade.Instance.SendNotification(data.evName, data.evParam);
    }

    private void OnUpdate()
    {
        foreach (var job in _events.GetConsumingEnumerable().TakeWhile(_ => !_stop.IsCancellationRequested))
        {
            try
            {
                Run(job);
            }
            catch (Exception exception)
            {
                Log.Error(exception.Message);
            }
        }
    }

    private void Run(ThreadEvent job)
    {
        switch (job.Key)
        {
            case UPDATE_DOWNLOAD:
                _ = new FileDownload($"{job.evParams[0]}", $"{job.evParams[1]}", _reports.Enqueue).OnDownloadFile(_stop.Token);
                break;
            case UPDATE_EXTRACT:
                OnExtractFile(job.evParams);
                break;
        }
    }

    // Scripts expect the report of a download here, and nothing is extracted.
    private void OnExtractFile(List<object?> evParams)
    {
        Log.Warning("Thread evParams: >>" + evParams.Count);
        _reports.Enqueue(new NotiData(UPDATE_DOWNLOAD, null));
    }
}
