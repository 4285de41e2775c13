/*
 * Starts ducks when sounds begin and advances them each frame. OnPlay goes from the event's group
 * to its bus and on to the setting of that bus, which then drives the playlist ducker and the
 * listed bus duckers. The bus duckers are built once, in OnCreate, from the settings table.
 */
using Engine.Audio;

namespace Client.Presentation;

/// <summary>Makes room for important sounds by turning music and other buses down for a moment. Its table is the scene's.</summary>
public sealed class DuckingBusManager : SingletonMono<DuckingBusManager>
{
    public List<DuckingSetting> duckingSettings = [];

    private readonly PlaylistDucker _playlistDucker = new();
    private readonly Dictionary<string, BusDucker> _busDuckers = [];

    /// <summary>The event's sound has begun.</summary>
    public void OnPlay(AudioEvent aEvent)
    {
        // An unknown group gives a null bus name, which matches no setting, so nothing is ducked.
        if (GetDuckSetting(Mixer.FindGroup(aEvent.soundType)?.Bus) is { } setting)
        {
            ProcessDucking(setting);
        }
    }

    /// <summary>
    /// The first match wins; a second setting for the same bus has no effect.
    /// </summary>
    public DuckingSetting? GetDuckSetting(string? busName) => duckingSettings.Find(setting => setting.busName == busName);

    public int? GetDuckPriority(string? busName) => GetDuckSetting(busName)?.priority;

    public BusDucker? GetBusDucker(string busName) => _busDuckers.GetValueOrDefault(busName);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var info in duckingSettings.SelectMany(setting => setting.duckingBusInfos))
        {
            // Settings that duck the same bus share one ducker, so their ducks compete by priority
            // instead of writing against each other.
            _busDuckers.TryAdd(info.busName, new BusDucker(info.busName));
        }

        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _playlistDucker.Update();
        foreach (var (_, ducker) in _busDuckers)
        {
            ducker.Update();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Scenes.Loaded -= OnSceneLoaded;
    }

    private void ProcessDucking(DuckingSetting setting)
    {
        if (setting.duckingPlaylistInfo is { enable: true } music)
        {
            _playlistDucker.ProcessDucking(music.volume, music.attackTime, setting.sustainTime, music.releaseTime, setting.priority);
        }

        foreach (var info in setting.duckingBusInfos)
        {
            // Hold time and priority come from the setting, while volume and fades belong to each
            // bus. A bus without a ducker is skipped.
            GetBusDucker(info.busName)?.ProcessDucking(info.volume, info.attackTime, setting.sustainTime, info.releaseTime, setting.priority);
        }
    }

    private void OnSceneLoaded(string scene)
    {
        _playlistDucker.ResetProperties();
        foreach (var (_, ducker) in _busDuckers)
        {
            ducker.ResetProperties();
        }
    }
}
