using Engine.Audio;
using Engine.Rendering;

namespace Client.World;

/// <summary>The parts of a map that are built of wood. The local player's steps sound like it there.</summary>
public sealed class Planks : Component
{
    private const float HeadRoom = 2;

    private readonly List<Bounds> _decks = [];

    /// <summary>Beginnings of their names.</summary>
    public string[] Parts { get; set; } = [];

    protected override void OnStart() => _decks.AddRange(Node.GetComponentsInChildren<MeshRenderer>()
        .Where(part => Parts.Any(name => part.Name.StartsWith(name, StringComparison.Ordinal)))
        .Select(part => part.Bounds with { Max = part.Bounds.Max + (Vector3.Up * HeadRoom) }));

    protected override void OnFrame()
    {
        if (ProxyUtil.MasterProxy?.MasterGO.Alive() is { } player && Mixer.FindGroup("Step") is { } steps)
        {
            steps.StandIn = Bear(player.Transform.Position) ? Mixer.FindGroup("Step_Wood") : null;
        }
    }

    private bool Bear(Vector3 foot)
    {
        foreach (var deck in _decks)
        {
            if (deck.Overlaps(new(foot, foot)))
            {
                return true;
            }
        }

        return false;
    }
}
