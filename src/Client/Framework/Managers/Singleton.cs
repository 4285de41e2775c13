namespace Client.Framework;

/// <summary>The one instance of a plain class, made on first use.</summary>
public class Singleton<T> where T : class, new()
{
    public static T Instance => Services.Get<T>();

    public static T GetInstance() => Instance;
}
