namespace Engine.Audio;

/// <summary>The node whose children are the sound groups. It brings the buses and playlists, and takes them away again.</summary>
public sealed class MixerRoot : Component
{
    public List<SoundBus> Buses { get; set; } = [];

    public List<Playlist> Playlists { get; set; } = [];

    protected override void OnCreate()
    {
        var world = Services.Get<AudioWorld>();
        world.Root = this;
        world.Playlists.AddRange(Playlists);
        Buses.ForEach(bus => world.Buses[bus.Name] = bus);
    }

    protected override void OnDestroy()
    {
        var world = Services.Get<AudioWorld>();
        world.Playlists.RemoveAll(Playlists.Contains);
        foreach (var bus in Buses.Where(bus => Mixer.FindBus(bus.Name) == bus))
        {
            world.Buses.Remove(bus.Name);
        }
    }
}
