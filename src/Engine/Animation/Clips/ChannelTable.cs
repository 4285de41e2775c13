namespace Engine.Animation;

/// <summary>Gives every channel of a group of clips one slot, so that their poses can be mixed by index.</summary>
internal sealed class ChannelTable
{
    private readonly Dictionary<Channel, int> _slots = [];

    public ChannelTable(IEnumerable<AnimationClip> clips)
    {
        Channels = [.. clips.SelectMany(clip => clip.Channels).Distinct()];
        IsRotation = [.. Channels.Select(channel => channel.Property == BoneProperty.Rotation)];
        foreach (var channel in Channels)
        {
            _slots[channel] = _slots.Count;
        }
    }

    public Channel[] Channels { get; }

    public bool[] IsRotation { get; }

    public int[] SlotsOf(AnimationClip clip) => [.. clip.Channels.Select(channel => _slots[channel])];
}
