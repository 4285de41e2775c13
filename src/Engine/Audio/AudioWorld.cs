/*
 * Holds the state that the mixer, its groups, buses, controllers and sources share, and drives it
 * in the frame's audio phase. Creating it registers Advance for that phase. Each step moves the
 * bus faders, then the group faders, then the sources, so that a source reads levels that already
 * belong to this step.
 */
namespace Engine.Audio;

/// <summary>All that sounds in this run, and its clock.</summary>
internal sealed class AudioWorld
{
    public AudioWorld() => Frame.On(FramePhase.Audio, Advance);

    public List<SoundSource> Sources { get; } = [];

    public List<SoundListener> Listeners { get; } = [];

    public OrderedDictionary<string, SoundGroup> Groups { get; } = [];

    public OrderedDictionary<string, SoundBus> Buses { get; } = [];

    public List<Playlist> Playlists { get; } = [];

    public List<PlaylistController> Controllers { get; } = [];

    public MixerRoot? Root { get; set; }

    public float MasterVolume { get; set; } = 1;

    public float PlaylistVolume { get; set; } = 1;

    public Action<string>? CustomEvent { get; set; }

    /// <summary>Which of several clips is heard must not change how the game's own dice fall.</summary>
    public Random Chance { get; } = new(1);

    public bool AnyGroupSoloed => AnySoloed(Groups, static group => group.Controls);

    public bool AnyBusSoloed => AnySoloed(Buses, static bus => bus);

    private static bool AnySoloed<T>(OrderedDictionary<string, T> all, Func<T, MixControls> controls)
    {
        foreach (var (_, item) in all)
        {
            if (controls(item).Soloed)
            {
                return true;
            }
        }

        return false;
    }

    private void Advance()
    {
        float seconds = Time.UnscaledDelta;
        // The faders of playlist controllers are not moved here but by each controller's current
        // deck.
        foreach (var (_, bus) in Buses)
        {
            bus.Advance(seconds);
        }

        foreach (var (_, group) in Groups)
        {
            group.Controls.Advance(seconds);
        }

        // An index lets the list change during a source's step, where a foreach would throw.
        for (int i = 0; i < Sources.Count; i++)
        {
            Sources[i].Advance(seconds);
        }
    }
}
