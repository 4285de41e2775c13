namespace Client.Ai;

/// <summary>Looks for a node that has one of the tags and stands in one of the fans around a viewer.</summary>
public sealed class TargetSearch
{
    /// <summary>Ten degrees off the viewer's line of sight weigh as much as one metre.</summary>
    private const float DegreesPerMetre = 10;

    private readonly List<Node> _tagged = [];

    public List<string> Tags { get; set; } = [];

    public List<FanArea> FanAreas { get; set; } = [];

    /// <summary>The nearest and most straight ahead; the first found among equals. It may be dead.</summary>
    public Node? FindBest(Transform myTransform) => Find(myTransform, takeFirst: false);

    public Node? FindAny(Transform myTransform) => Find(myTransform, takeFirst: true);

    private Node? Find(Transform viewer, bool takeFirst)
    {
        Node? best = null;
        float bestScore = float.PositiveInfinity;
        foreach (string tag in Tags)
        {
            foreach (var candidate in Scenes.FindByTag(tag, _tagged))
            {
                if (Score(viewer, candidate) is var score && score < bestScore && !(takeFirst && best is not null))
                {
                    (best, bestScore) = (candidate, score);
                }
            }
        }

        _tagged.Clear();
        return best;
    }

    private float Score(Transform viewer, Node candidate)
    {
        if (CharacterUtil.IsVisibleCharacter(candidate, AIBrain.SmallestVisibleScale))
        {
            var offset = candidate.Transform.Position - viewer.Position;
            var (distance, angle) = (offset.Length(), viewer.Forward.AngleTo(offset));
            foreach (var area in FanAreas)
            {
                if (distance < area.distance && angle < area.angle)
                {
                    return distance + angle / DegreesPerMetre;
                }
            }
        }

        return float.PositiveInfinity;
    }
}

/// <summary>Whether a missile that has lost its target looks for another, and where.</summary>
public sealed class TargetSearchSwitch
{
    public bool Enable { get; set; }

    public TargetSearch TargetSearchArea { get; set; } = new();
}
