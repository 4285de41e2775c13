namespace Engine;

/// <summary>The places in a frame where a system can do its work, in their order.</summary>
public enum FramePhase
{
    /// <summary>Input is sampled; pointer and gesture events go out.</summary>
    Input,

    /// <summary>After what other threads have posted: asset and scene loads finish.</summary>
    Loading,

    /// <summary>Once per fixed step, after the fixed hooks: bodies move, then trigger events go out.</summary>
    Physics,

    /// <summary>After start and frame hooks.</summary>
    Routines,
    DelayedCalls,
    Tweens,
    Timelines,
    Animators,
    AnimationMove,

    /// <summary>After late hooks and the destruction asked for in this frame.</summary>
    Particles,
    Audio,
    Canvas,

    /// <summary>Cameras by depth, each followed by its after-render hook.</summary>
    Cameras,

    /// <summary>Whoever hosts the developer tools calls <see cref="Frame.RunImmediateGuiHooks"/> here.</summary>
    ImmediateGui,

    /// <summary>All cameras have drawn and pixels are readable.</summary>
    EndOfFrame,
}
