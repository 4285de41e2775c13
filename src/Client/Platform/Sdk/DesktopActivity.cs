using Engine.Content;
using Engine.Platform;
using static Client.Platform.PlatformPromptCode;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

/// <summary>
/// Stands in for the Android activity on a desktop: a channel without accounts, shop or exit dialog of its own.
/// It has no facts about the device, so every read comes back empty.
/// </summary>
internal sealed class DesktopActivity : IAndroidSystem, IAndroidObject
{
    private static readonly Dictionary<string, (string Method, int Code)> Answers = new()
    {
        [SDK_LOGIN_METHOD_NAME] = (nameof(SDKManager.OnPlatformLogin), LOGIN_FAIL),
        [SDK_LOGOUT_METHOD_NAME] = (nameof(SDKManager.OnPlatformLogout), ON_LOGOUT_SUCC),
        [SDK_ZEUS_METHOD_NAME] = (nameof(SDKManager.OnPlatformZeus), ZEUS_FAIL),
        [SDK_EXIT_METHOD_NAME] = (nameof(SDKManager.OnPlatformExit), ON_EXIT_CHECK),
    };

    public IAndroidObject CurrentActivity() => this;

    public IAndroidObject FindClass(string name) => this;

    public IAndroidObject NewObject(string className) => this;

    public void Call(string method, params object?[] arguments)
    {
        if (Answers.TryGetValue(method, out var answer))
        {
            OutsideCalls.Send(ManagerName.SDK, answer.Method, Json.Write(new { promptCode = answer.Code, userData = "" }));
        }
    }

    public T? Call<T>(string method, params object?[] arguments) => default;

    public void Dispose()
    {
    }
}
