namespace Engine;

/// <summary>The program as a whole: pausing, and the ways to end it.</summary>
public static class Application
{
    /// <summary>The window's close button. Listeners decide whether to <see cref="Quit"/>; without any, the program ends.</summary>
    public static event Action? CloseRequested
    {
        add => Current.CloseRequested += value;
        remove => Current.CloseRequested -= value;
    }

    /// <summary>Developer tools and recorders may exist.</summary>
    public static bool IsDevelopment
    {
        get => Current.IsDevelopment;
        set => Current.IsDevelopment = value;
    }

    /// <summary>The host ends the run after this frame.</summary>
    public static bool QuitRequested => Current.QuitRequested;

    /// <summary>Quit hooks have begun.</summary>
    public static bool IsQuitting => Current.IsQuitting;

    /// <summary>Set by the host while the window is minimised; a change runs the pause hooks.</summary>
    public static bool IsPaused
    {
        get => Current.IsPaused;
        set
        {
            if (value != Current.IsPaused)
            {
                Current.IsPaused = value;
                ForEachCreated(static component => component.RunPause(IsPaused));
            }
        }
    }

    private static State Current => Services.Get<State>();

    public static void Quit() => Current.QuitRequested = true;

    /// <summary>For hosts: the user has asked to close the window.</summary>
    public static void RequestClose() => Guard.Raise(Current.CloseRequested ?? Quit);

    internal static void RunQuitHooks()
    {
        Current.IsQuitting = true;
        ForEachCreated(component => component.RunQuit());
    }

    private static void ForEachCreated(Action<Component> hook)
    {
        foreach (var component in Scenes.FindAll<Component>(includeInactive: true).Where(c => c.IsCreated && !c.IsDestroyed))
        {
            hook(component);
        }
    }

    private sealed class State
    {
        public Action? CloseRequested;
        public bool IsDevelopment;
        public bool QuitRequested;
        public bool IsQuitting;
        public bool IsPaused;
    }
}
