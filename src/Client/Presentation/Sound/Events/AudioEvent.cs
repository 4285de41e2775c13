/*
 * Holds the data of one mixer order and, separately, the place where its sound is heard. The
 * function type decides which fields MixerOrders reads, and the rest are ignored. The defaults
 * describe a plain play of a random variation at volume 1, so a group name alone is enough.
 */
using Engine.Audio;
using Engine.Content;

namespace Client.Presentation;

/// <summary>One order to the mixer. Most just play a sound group, and files write those as the group's name alone.</summary>
public sealed class AudioEvent : IShortForm<AudioEvent>
{
    public enum FunctionType
    {
        /// <summary>
        /// Must stay the first member: it is the default value, on which the short form and
        /// CreateNewAudioEvent rely.
        /// </summary>
        PlaySound,
        GroupControl,
        BusControl,
        PlaylistControl,
        CustomEventControl,
    }

    public enum VariationType
    {
        PlaySpecific,
        PlayRandom,
    }

    public enum GroupCommand
    {
        None,
        FadeToVolume,
        FadeOutAllOfSound,
        Mute,
        Pause,
        Solo,
        StopAllOfSound,
        Unmute,
        Unpause,
        Unsolo,
    }

    public enum BusCommand
    {
        None,
        FadeToVolume,
        Mute,
        Pause,
        Solo,
        Unmute,
        Unpause,
        Unsolo,
        Stop,
    }

    public enum PlaylistCommand
    {
        None,
        ChangePlaylist,
        FadeToVolume,
        PlayClip,
        PlayRandomSong,
        PlayNextSong,
        Pause,
        Resume,
        Stop,
        Mute,
        Unmute,
        ToggleMute,
    }

    public enum CustomEventCommand
    {
        None,
        FireEvent,
    }

    /// <summary>The name of a sound group.</summary>
    public string soundType = "";
    public float volume = 1;
    /// <summary>
    /// While this is false, pitch is not passed to the mixer.
    /// </summary>
    public bool useFixedPitch;
    public float pitch = 1;
    public float delaySound;
    public FunctionType currentSoundFunctionType;
    public VariationType variationType = VariationType.PlayRandom;
    /// <summary>
    /// Read only with PlaySpecific.
    /// </summary>
    public string variationName = "";

    public GroupCommand currentSoundGroupCommand;
    /// <summary>
    /// When set, the command goes to all of the mixer's groups and soundType does not matter.
    /// </summary>
    public bool allSoundTypesForGroupCmd;

    public BusCommand currentBusCommand;
    public bool allSoundTypesForBusCmd;
    public string busName = "";

    public PlaylistCommand currentPlaylistCommand;
    public bool allPlaylistControllersForGroupCmd;
    /// <summary>
    /// If empty, it is filled in with Mixer.OnlyController when a playlist order runs.
    /// </summary>
    public string playlistControllerName = "";
    public string playlistName = "";
    public bool startPlaylist = true;
    public string clipName = Mixer.None;

    public float fadeVolume;
    /// <summary>
    /// Shared by the fades of groups, buses and playlists. FadeOutAllOfSound uses this time but not
    /// fadeVolume.
    /// </summary>
    public float fadeTime = 1;

    public CustomEventCommand currentCustomEventCommand;
    public string theCustomEventName = "";

    static AudioEvent IShortForm<AudioEvent>.FromShortForm(DataNode data, Binder binder) => new() { soundType = data.Text };
}

public enum SoundSpawnMode
{
    /// <summary>Heard alike everywhere.</summary>
    MixerAudioLocation,

    /// <summary>From where the caller stood when it began.</summary>
    CallerLocation,

    /// <summary>It follows the caller.</summary>
    AttachToCaller,
}

/// <summary>Where the sound of an <see cref="AudioEvent"/> is heard from.</summary>
public sealed class AudioEventExtraSetting(SoundSpawnMode mode)
{
    public bool stableWhenLevelStateChange;
    public SoundSpawnMode soundSpawnMode = mode;
    /// <summary>
    /// Needed by CallerLocation and AttachToCaller: if it is null or destroyed, nothing plays.
    /// AudioEventInfo sets it to its own transform.
    /// </summary>
    public Transform? srcTransform;

    /// <summary>
    /// Defaults to the caller's place, whereas an event played with no setting at all is heard
    /// alike everywhere.
    /// </summary>
    public AudioEventExtraSetting() : this(SoundSpawnMode.CallerLocation)
    {
    }
}
