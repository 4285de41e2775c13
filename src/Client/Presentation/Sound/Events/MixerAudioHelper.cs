using Engine.Audio;

namespace Client.Presentation;

/// <summary>Outlives the scenes: it renews their audio helpers, and starts, pauses and resumes the playlists with the music switch.</summary>
public sealed class MixerAudioHelper : Component
{
    private bool _bgmPlayed;

    public void OnSceneLoaded(string scene)
    {
        if (Application.IsQuitting)
        {
            return;
        }

        DynamicSoundGroupManager.Instance?.Init();
        AudioEventPlayer.Instance?.Init();
        MixerVolumeController.Instance?.PlaylistVolumeDuckRatio = 1;

        // The end of a scene empties the event bus.
        StopListening();
        Messenger.AddGlobalListener<bool>(MessageNameEunm.OnChangePlaylistToggle, OnChangePlaylistToggle);
        _bgmPlayed = false;
    }

    public void OnChangePlaylistToggle(bool toggle)
    {
        if (toggle && !_bgmPlayed)
        {
            StartPlayBGM();
        }
        else if (_bgmPlayed && !(toggle && PlayListIsPlaying()))
        {
            Mixer.Controllers.ForEach(controller => controller.Controls.Paused = !toggle);
        }
    }

    public bool PlayListIsPlaying() => Mixer.Controllers is [{ State: PlaylistState.Playing or PlaylistState.Crossfading }, ..];

    public void StartPlayBGM()
    {
        Mixer.RefreshControllers();
        Mixer.Controllers.ForEach(controller => controller.PlayNext());
        _bgmPlayed = true;
    }

    /// <summary>Does nothing: the sound manager applies the player's settings.</summary>
    public void InitAudioSetting()
    {
    }

    protected override void OnCreate() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroy()
    {
        Scenes.Loaded -= OnSceneLoaded;
        StopListening();
    }

    private void StopListening()
    {
        if (Messenger.CheckGlobalListener<bool>(MessageNameEunm.OnChangePlaylistToggle, OnChangePlaylistToggle))
        {
            Messenger.RemoveGlobalListener<bool>(MessageNameEunm.OnChangePlaylistToggle, OnChangePlaylistToggle);
        }
    }
}
