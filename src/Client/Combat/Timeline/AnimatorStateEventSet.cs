namespace Client.Combat;

/// <summary>The events of one animator state, by kind.</summary>
public sealed class AnimatorStateEventSet
{
    [StateNameHash]
    public int animatorStateNameHash;

    public List<AnimatorStateDamageEvent> damageEvents = [];
    public List<AnimatorStateSoundEvent> soundEvents = [];
    public List<AnimatorStateSpawnEvent> spawnEvents = [];
    public List<AnimatorStateFireWeaponEvent> fireEvents = [];
    public List<AnimatorStateAnimationEvent> childObjectAnimationEvents = [];
    public List<AnimatorStateRibbonTrailEvent> ribbonTrailEvents = [];
    public List<AnimatorStateCameraEvent> cameraEvents = [];
    public List<AnimatorStateTimeScaleEvent> timeScaleEvents = [];
    public List<AnimatorStateScaleEvent> scaleEvents = [];
    public List<AnimatorStateMAEvent> maEvents = [];
    public List<AnimatorStateRadialBlurEvent> radialBlurEvents = [];
    public List<AnimatorGeneralEvent> generalEvents = [];
    public List<AnimatorStateFadeEvent> fadeEvents = [];
    public List<AnimatorCharacterControlHandlerEvent> controlHandlerEvents = [];
    public List<AnimatorStateSlowMotionEvent> slowMotionEvents = [];
    public List<AnimatorTeleportEvent> teleportEvents = [];
    public List<AnimatorStateChangeMaterialEvent> changeMaterialEvents = [];
    public List<AnimatorStateGhostEvent> motionGhostEvents = [];
    public List<AnimatorStateJumpEvent> jumpEvents = [];

    /// <summary>How files name the state.</summary>
    public string State
    {
        set => animatorStateNameHash = NameHash.Of(value);
    }

    /// <summary>The share of the pass that the last frame had reached; -1 before the first.</summary>
    [Transient]
    public float LastPlaybackTime { get; set; } = -1;

    /// <summary>In the order of the lists: the one in which they are prepared and told of an exit.</summary>
    internal AnimatorStateEvent[] Events => field ??= [.. Lists.SelectMany(list => list)];

    /// <summary>Spawns wait for the scale events, so that what is spawned sees its owner's new size.</summary>
    internal AnimatorStateEvent[] FiringOrder => field ??=
        [.. Lists[..2].Concat(Lists[3..9]).Append(spawnEvents).Concat(Lists[9..]).SelectMany(list => list)];

    private IReadOnlyList<AnimatorStateEvent>[] Lists =>
    [
        damageEvents, soundEvents, spawnEvents, fireEvents, childObjectAnimationEvents, ribbonTrailEvents, cameraEvents,
        timeScaleEvents, scaleEvents, maEvents, radialBlurEvents, generalEvents, fadeEvents, controlHandlerEvents,
        slowMotionEvents, teleportEvents, changeMaterialEvents, motionGhostEvents, jumpEvents,
    ];

    public IReadOnlyList<AnimatorStateEvent>? getListByType(Type type) => Array.Find(Lists, list => list.GetType().GenericTypeArguments[0] == type);
}
