namespace Engine.Platform;

/// <summary>A reference to an object or class of the Android system. Dispose it, whatever happens.</summary>
public interface IAndroidObject : IDisposable
{
    /// <summary>Arguments are texts, 32- and 64-bit integers and other such objects. The method's failure passes through.</summary>
    void Call(string method, params object?[] arguments);

    /// <summary>For a method whose result is a text, a number or an <see cref="IAndroidObject"/>.</summary>
    T? Call<T>(string method, params object?[] arguments);
}

/// <summary>An Android host, or a test, supplies one through <see cref="Services.Set"/>.</summary>
public interface IAndroidSystem
{
    IAndroidObject CurrentActivity();

    /// <summary>Calls on the result reach the class's static methods.</summary>
    IAndroidObject FindClass(string name);

    /// <summary>Made by the constructor without arguments.</summary>
    IAndroidObject NewObject(string className);
}

/// <summary>The way to the Android system. Without one, everything throws <see cref="PlatformNotSupportedException"/>.</summary>
public static class Android
{
    private static IAndroidSystem Current =>
        Services.Find<IAndroidSystem>() ?? throw new PlatformNotSupportedException("This device has no Android activity.");

    public static IAndroidObject CurrentActivity() => Current.CurrentActivity();

    public static IAndroidObject FindClass(string name) => Current.FindClass(name);

    public static IAndroidObject NewObject(string className) => Current.NewObject(className);

    /// <summary>One call of the current activity, whose reference is released afterwards.</summary>
    public static void CallActivity(string method, params object?[] arguments)
    {
        using var activity = CurrentActivity();
        activity.Call(method, arguments);
    }

    /// <inheritdoc cref="CallActivity"/>
    public static T? CallActivity<T>(string method, params object?[] arguments)
    {
        using var activity = CurrentActivity();
        return activity.Call<T>(method, arguments);
    }
}
