namespace Engine;

/// <summary>How systems take part in the frame.</summary>
public static class Frame
{
    /// <summary>Runs <paramref name="work"/> in that phase of every frame of this run; a service's constructor calls it.</summary>
    public static void On(FramePhase phase, Action work) => Services.Get<FrameLoop>().Add(phase, work);

    /// <summary>From any thread: runs on the main thread early in the next frame, in the order of posting.</summary>
    public static void Post(Action work) => Services.Get<FrameLoop>().Post(work);

    /// <summary>Legal only while an immediate-mode frame is open.</summary>
    public static void RunImmediateGuiHooks() => Services.Get<HookScheduler>().Run(Hooks.ImmediateGui);

    /// <summary>Whether any component wants to draw developer tools.</summary>
    public static bool HasImmediateGuiHooks => Services.Get<HookScheduler>().Any(Hooks.ImmediateGui);
}
