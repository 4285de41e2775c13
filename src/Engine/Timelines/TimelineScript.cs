using Engine.Content;

namespace Engine.Timelines;

/// <summary>What a <see cref="Timeline"/> plays: clips on actors. Every timeline works on its own copy.</summary>
public sealed class TimelineScript : Asset
{
    internal TimelineScript(List<Track> tracks, float? length)
    {
        Tracks = tracks;
        Length = length ?? tracks.SelectMany(track => track.Clips).Select(clip => clip.End).DefaultIfEmpty().Max();
    }

    public float Length { get; }

    internal List<Track> Tracks { get; }

    /// <summary>The actor is "." or a path below the timeline's node, or "/" and the name of any node of the scene.</summary>
    internal sealed record Track(DataNode Actor, DataNode Written, TimelineClip[] Clips)
    {
        public bool IsOutside => Actor.Text.StartsWith('/');

        public Node? FindActor(Node stage) => IsOutside
            ? Scenes.FindAll<Transform>(includeInactive: true).Find(transform => transform.Name == Actor.Text[1..])?.Node
            : Actor.Text == "." ? stage : stage.FindChild(Actor.Text);
    }
}

internal sealed class TimelineReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".timeline"];

    public Asset Read(AssetFile file)
    {
        file.Data.AllowOnly("length", "tracks");
        return new TimelineScript([.. file.Data.Required("tracks").Entries.Select(Track)], file.Data["length"]?.Float);

        TimelineScript.Track Track(DataEntry entry) => new(entry.KeyNode, entry.Value, [.. entry.Value.Items.Select(Clip)]);

        TimelineClip Clip(DataNode item) => file.Binder.ReadNamed<TimelineClip>(item) is { Start: >= 0, Length: >= 0 } clip
            ? clip
            : throw item.Error("A clip cannot have a negative start or length.");
    }
}
