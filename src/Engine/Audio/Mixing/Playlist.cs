namespace Engine.Audio;

/// <summary>Pieces of music that follow each other, round and round.</summary>
public sealed class Playlist
{
    public string Name { get; set; } = "";

    public List<AudioClip> Clips { get; set; } = [];
}

public enum PlaylistState
{
    NotInScene = 0,
    Stopped = 1,
    Playing = 2,
    Paused = 3,
    Crossfading = 4,
}
