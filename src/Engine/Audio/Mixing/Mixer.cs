namespace Engine.Audio;

/// <summary>The mixing desk: sound groups on buses under one master volume, and playlists under another.</summary>
public static class Mixer
{
    /// <summary>As a controller's name: the single one that exists.</summary>
    public const string OnlyController = "~only~";

    /// <summary>As a controller's or a clip's name: none.</summary>
    public const string None = "[None]";

    public static event Action<string>? CustomEvent
    {
        add => World.CustomEvent += value;
        remove => World.CustomEvent -= value;
    }

    /// <summary>Of all groups. Plain sources and playlists do not follow it.</summary>
    public static float MasterVolume
    {
        get => World.MasterVolume;
        set => World.MasterVolume = Maths.Clamp01(value);
    }

    public static float PlaylistVolume
    {
        get => World.PlaylistVolume;
        set => World.PlaylistVolume = Maths.Clamp01(value);
    }

    public static bool IsShuttingDown => Application.IsQuitting;

    public static MixerRoot? Root => World.Root.Alive();

    public static IReadOnlyList<SoundGroup> Groups => World.Groups.Values;

    public static IReadOnlyList<SoundBus> Buses => World.Buses.Values;

    public static List<Playlist> Playlists => World.Playlists;

    /// <summary>Controllers enter this list when they are enabled, and through <see cref="RefreshControllers"/>.</summary>
    public static List<PlaylistController> Controllers => World.Controllers;

    private static AudioWorld World => Services.Get<AudioWorld>();

    public static SoundGroup? FindGroup(string? name) => name is null ? null : World.Groups.GetValueOrDefault(name);

    public static SoundBus? FindBus(string? name) => name is null ? null : World.Buses.GetValueOrDefault(name);

    /// <summary>0 for an unknown bus.</summary>
    public static float BusVolume(string name) => FindBus(name)?.Volume ?? 0;

    /// <summary>An unknown group plays nothing, silently.</summary>
    public static PlayResult Play(string group, SoundRequest? request = null) => FindGroup(group)?.Play(request ?? new()) ?? default;

    public static PlaylistController? FindController(string name) => name switch
    {
        None => null,
        OnlyController => Controllers is [var only] ? only : null,
        _ => Controllers.Find(controller => controller.Name == name),
    };

    public static void RefreshControllers()
    {
        Controllers.Clear();
        Controllers.AddRange(Scenes.FindAll<PlaylistController>().Where(controller => controller.Enabled));
    }

    public static void FireCustomEvent(string name) => Guard.Raise(World.CustomEvent, name);
}
