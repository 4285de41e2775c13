namespace Engine.Animation;

/// <summary>Parameters, and layers of states with their transitions: what an ".animator" file describes. Animators share it.</summary>
public sealed class AnimatorController : Asset
{
    private readonly AnimatorParameter[] _parameters;

    internal AnimatorController(AnimatorParameter[] parameters, AnimatorLayer[] layers, AnimationClip[] clips, ChannelTable channels) =>
        (_parameters, Layers, Clips, Channels) = (parameters, layers, clips, channels);

    public IReadOnlyList<AnimatorParameter> Parameters => _parameters;

    /// <summary>All that its file offers, also those that no state plays.</summary>
    public IReadOnlyList<AnimationClip> Clips { get; }

    public IEnumerable<string> LayerNames => Layers.Select(layer => layer.Name);

    internal AnimatorLayer[] Layers { get; }

    internal ChannelTable Channels { get; }

    public IEnumerable<string> StateNames(int layer = 0) => Layers[layer].States.Select(state => state.Name);

    /// <summary>What a state of the first layer plays while all parameters have their defaults.</summary>
    public AnimationClip? ClipOf(int stateHash) => Layers[0].Find(stateHash)?.Clip([.. _parameters.Select(parameter => parameter.Default)]);

    /// <summary>Seconds that a state of the first layer takes while all parameters have their defaults.</summary>
    public float LengthOf(string state) => Layers[0].Find(NameHash.Of(state))!.Length([.. _parameters.Select(parameter => parameter.Default)]);

    /// <summary>What follows a state of the first layer unasked, the normalised time at which that begins, and the seconds of the blend.</summary>
    public (string State, float At, float Blend)? FollowerOf(string state) =>
        Layers[0].Find(NameHash.Of(state))?.Transitions.Where(way => way is { Conditions: [], ExitTime: not null }).MinBy(way => way.ExitTime) is { } way
            ? (Layers[0].States[way.To].Name, way.ExitTime!.Value, way.Blend)
            : null;

    /// <summary>The parameters that each alone lead from one state of the first layer to another.</summary>
    public IEnumerable<string> WaysBetween(string state, string next) =>
        from way in Layers[0].FromAnyState.Concat(Layers[0].Find(NameHash.Of(state))?.Transitions ?? [])
        where Layers[0].States[way.To].Name == next && way.Conditions is [{ Comparison: Comparison.Equal, Value: 1 }]
        select _parameters[way.Conditions[0].Parameter].Name;

    /// <summary>-1 when there is no such parameter of that kind.</summary>
    internal int IndexOf(int hash, ParameterKind kind)
    {
        for (int i = 0; i < _parameters.Length; i++)
        {
            if (_parameters[i].Hash == hash && _parameters[i].Kind == kind)
            {
                return i;
            }
        }

        return -1;
    }
}
