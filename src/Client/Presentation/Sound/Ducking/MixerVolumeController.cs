using Engine.Audio;

namespace Client.Presentation;

/// <summary>Combines the playlists' switch with their ducking into the mixer's one playlist volume, and switches sound effects.</summary>
public sealed class MixerVolumeController : SingletonMono<MixerVolumeController>
{
    [Transient]
    public bool EnablePlaylist
    {
        get;
        set
        {
            field = value;
            PlaylistVolumeMasterRatio = value ? 1 : 0;
            Messenger.SendGlobalMsg(MessageNameEunm.OnChangePlaylistToggle, value);
        }
    } = true;

    [Transient]
    public float PlaylistVolumeMasterRatio
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = 1;

    [Transient]
    public float PlaylistVolumeDuckRatio
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = 1;

    [Transient]
    public bool EnableSFX
    {
        get;
        set => (field, SFXVolumeMultiplier) = (value, value ? 1 : 0);
    } = true;

    /// <summary>The sound manager writes the same volume; the last writer wins.</summary>
    [Transient]
    public float SFXVolumeMultiplier
    {
        get => Mixer.MasterVolume;
        set => Mixer.MasterVolume = value;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SingletonType = SingletonType.GlobalInstance;
    }

    private void Refresh() => Mixer.PlaylistVolume = PlaylistVolumeDuckRatio * PlaylistVolumeMasterRatio;
}
