namespace Engine.Platform;

/// <summary>
/// The crash-reporting service. This one uploads nothing: it leaves a report in the writable folder when the program dies of an
/// exception. A host with a real service puts a subclass in its place through <see cref="Services.Set"/>.
/// </summary>
public class CrashReports : IDisposable
{
    public const string FileName = "LastCrash.txt";

    public static CrashReports Current => Services.Get<CrashReports>();

    /// <summary>The service tells the log what it does.</summary>
    public virtual bool DebugMode { get; set; }

    public virtual string UserId { get; set; } = "";

    /// <summary>Null until it is started.</summary>
    public string? ApplicationId { get; private set; }

    public bool HandlesExceptions { get; private set; }

    public virtual void Start(string applicationId) => ApplicationId = applicationId;

    public virtual void EnableExceptionHandler()
    {
        if (!HandlesExceptions)
        {
            HandlesExceptions = true;
            AppDomain.CurrentDomain.UnhandledException += OnUnhandled;
        }
    }

    public virtual void Report(object exception)
    {
        string path = $"{Folders.Persistent}/{FileName}";
        WholeFile.Write(path, $"time: {Time.Clock.GetUtcNow():u}\napplication: {ApplicationId}\nuser: {UserId}\n\n{exception}\n");
        if (DebugMode)
        {
            Log.Information($"A crash report was written to {path}.");
        }
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandled;
        GC.SuppressFinalize(this);
    }

    private void OnUnhandled(object sender, UnhandledExceptionEventArgs crash) => Guard.Run(this, crash.ExceptionObject, Report);
}
