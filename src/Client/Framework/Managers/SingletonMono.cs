namespace Client.Framework;

/// <summary>Which instances of a <see cref="SingletonMono{T}"/> outlive their scene.</summary>
public enum SingletonType
{
    /// <summary>Found and created ones.</summary>
    GlobalInstance,

    /// <summary>Only those found in a scene.</summary>
    GlobalInstanceDataSpecify,

    /// <summary>None.</summary>
    PerSceneInstance,
}

/// <summary>The one instance of a component, found in the scene or made on first use.</summary>
public class SingletonMono<T> : Component where T : Component, new()
{
    private const string Tag = "Singleton:Instance";

    /// <summary>Null only once the program is quitting.</summary>
    public static T? Instance
    {
        get
        {
            var state = Current;
            if (state.ApplicationIsQuiting)
            {
                LogManager.LogAlertDebug(
                    $"Instance '{typeof(T).Name}' already destroyed on application quit. Won't create again - returning null.", Tag);
                return null;
            }

            lock (state.Gate)
            {
                return state.Instance.Alive() ?? Find(state) ?? Create(state);
            }
        }
    }

    /// <summary>Until it is set, created instances are kept and found ones are not.</summary>
    public static SingletonType SingletonType
    {
        set => Current.Keep = value switch
        {
            SingletonType.GlobalInstance => (true, true),
            SingletonType.GlobalInstanceDataSpecify => (true, false),
            SingletonType.PerSceneInstance => (false, false),
            _ => Current.Keep,
        };
    }

    public static bool ApplicationIsQuiting => Current.ApplicationIsQuiting;

    private static State Current => Services.Get<State>();

    protected override void OnQuit() => Current.ApplicationIsQuiting = true;

    private static T? Find(State state)
    {
        var found = Scenes.FindAll<T>();
        state.Instance = found.FirstOrDefault();
        if (found is [var only])
        {
            Place(only, state.Keep.Found);
            LogManager.LogDebug($"[Singleton] Using instance already created: {only.Name}", Tag);
        }
        else if (found.Count > 1)
        {
            LogManager.LogAlert(
                "Something went really wrong - there should never be more than 1 singleton! Reopenning the scene might fix it.", Tag);
        }

        return state.Instance;
    }

    private static T Create(State state)
    {
        // Stored before its creation hook runs, which may ask for the instance or choose where it lives.
        var created = state.Instance = new T();
        new Node("(singleton) " + typeof(T).Name).Add(created);
        Place(created, state.Keep.Created);
        LogManager.LogDebug($"[Singleton] An instance of {typeof(T).Name} is needed, so '{created.Name}' was created", Tag);
        return created;
    }

    private static void Place(T instance, bool kept) =>
        instance.Transform.SetParent(kept ? GameManager.SingletonsParentPermanent : GameManager.SingletonsParent);

    private sealed class State
    {
        public readonly Lock Gate = new();
        public T? Instance;
        public (bool Found, bool Created) Keep = (false, true);
        public bool ApplicationIsQuiting;
    }
}
