using Engine.Content;
using Engine.Platform;

namespace Client.Platform;

public static class CrashReporter
{
    /// <summary>It runs before the application's configuration is read, and so has a small one of its own.</summary>
    public static void Init()
    {
        var settings = Json.Read<Settings>(BuiltIn.Load<TextAsset>("Config/CrashReporter")?.Text ?? "{}") ?? new();
        var service = CrashReports.Current;
        service.DebugMode = settings.debugMode;
        service.Start(settings.applicationId);
        service.EnableExceptionHandler();
    }

    public static void SetUserInfo(string info) => CrashReports.Current.UserId = info;

    private sealed record Settings(string applicationId = "", bool debugMode = false);
}
