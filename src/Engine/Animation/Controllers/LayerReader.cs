/*
 * Builds an AnimatorLayer from its data, merged with a variant's where there is one. The merged
 * state names are fixed first, because transitions store their target as an index into them; the
 * transitions are then read and grouped by source, and each state is built with its own group.
 * Names of clips, bones, states and parameters are looked up while reading, and an unknown one
 * throws an error that points at its place in the data.
 */
using Engine.Content;

namespace Engine.Animation;

/// <summary>Reads the states and transitions of one layer of an ".animator" file.</summary>
internal sealed class LayerReader(
    AssetFile file, Dictionary<string, AnimationClip> clips, ChannelTable channels, AnimatorParameter[] parameters, DataNode? rootBone)
{
    private const string AnyState = "any";
    private const string NoClip = "none";
    private const float DefaultBlend = 0.1f;

    private readonly ConditionReader _conditions = new(parameters);

    /// <param name="variant">Its states replace or join the others, and its transitions are tested first.</param>
    public AnimatorLayer Read(string name, DataNode data, DataNode? variant = null)
    {
        data.AllowOnly("weight", "mask", "states", "transitions");
        // A replaced state keeps its place and a new one goes to the end: Idle, Walk with a
        // variant's Walk, Swim gives Idle, the variant's Walk, Swim. The layer therefore still
        // begins in the model's first state.
        DataEntry[] states = [.. data.Required("states").Entries.Concat(variant?["states"]?.Entries ?? []).GroupBy(state => state.Key, (_, all) => all.Last())];
        List<string> names = [.. states.Select(state => state.Key)];
        if (names.Count == 0)
        {
            throw data.Required("states").Expected("at least one state");
        }

        // Order matters, as the player takes the first transition that may be taken. The lookup
        // keeps it within each source, and gives an empty group for a state without transitions.
        var transitions = (variant?["transitions"]?.Items ?? []).Concat(data["transitions"]?.Items ?? [])
            .SelectMany(item => ReadTransition(item, names))
            .ToLookup(way => way.From, way => way.Transition);
        return new AnimatorLayer(
            name,
            Maths.Clamp01(data["weight"]?.Float ?? 1),
            [.. ControllerReader.OneOrMany(data["mask"]).Select(Bone)],
            [.. states.Select(state => ReadState(state, [.. transitions[state.Key]]))],
            [.. transitions[AnyState]]);
    }

    private static int StateIndex(DataNode name, List<string> names) => names.IndexOf(name.Text) is >= 0 and var index
        ? index
        : throw name.Error($"This layer has no state \"{name.Text}\". It has: {string.Join(", ", names)}.");

    private AnimatorState ReadState(DataEntry entry, Transition[] transitions)
    {
        var (name, data) = entry;
        data.AllowOnly("clip", "blendBy", "clips", "loop", "speed", "travel");
        var travel = data["travel"] is { } way ? file.Read<Vector3>(way) : (Vector3?)null;
        string? root = rootBone is null ? null : Bone(rootBone);
        Motion MotionOf(DataNode clip, float threshold) => new(Clip(clip), channels, threshold, travel, root);

        var tree = data["clips"];
        // A state without "clip" plays the clip that bears the state's own name.
        var single = data["clip"] ?? name;
        // Sorted because the state finds the two motions to blend by walking up the thresholds.
        Motion[] motions = tree is not null
            ? [.. tree.Entries.Select(part => MotionOf(part.KeyNode, part.Value.Float)).OrderBy(motion => motion.Threshold)]
            : single.Text == NoClip ? [] : [MotionOf(single, 0)];
        return new AnimatorState(name.Text, motions)
        {
            Loops = data["loop"]?.Bool ?? motions.All(motion => motion.Clip.Loops),
            Speed = data["speed"] is not { } speed ? 1 : speed.Float > 0 ? speed.Float : throw speed.Expected("a speed above 0"),
            BlendBy = tree is null ? -1 : _conditions.IndexOf(data.Required("blendBy").Text, data.Required("blendBy"), ParameterKind.Float),
            Transitions = transitions,
        };
    }

    private IEnumerable<(string From, Transition Transition)> ReadTransition(DataNode data, List<string> names)
    {
        data.AllowOnly("from", "to", "when", "at", "after", "blend", "restart", "offset");
        var transition = new Transition(
            StateIndex(data.Required("to"), names),
            [.. ControllerReader.OneOrMany(data["when"]).Select(_conditions.Read)],
            data["at"]?.Float,
            data["after"]?.Float,
            data["blend"]?.Float ?? DefaultBlend,
            data["restart"]?.Bool ?? false,
            data["offset"]?.Float ?? 0);
        // With neither a condition nor a time, it would be taken at the first test.
        if (transition is { Conditions: [], ExitTime: null, ExitSeconds: null })
        {
            throw data.Error("A transition needs \"when\", \"at\" or \"after\".");
        }

        // One entry may name several sources, which then share the same Transition. StateIndex is
        // called here for its error on an unknown name.
        return ControllerReader.OneOrMany(data.Required("from"))
            .Select(from => (from.Text == AnyState ? AnyState : names[StateIndex(from, names)], transition));
    }

    private AnimationClip Clip(DataNode name) => clips.GetValueOrDefault(name.Text)
        ?? throw name.Error($"The clips of {file.Path} hold no \"{name.Text}\". They are: {string.Join(", ", clips.Keys)}.");

    /// <summary>
    /// A bone counts only if a channel of the loaded clips names it, so a misspelt mask or root
    /// bone stops the reading.
    /// </summary>
    private string Bone(DataNode name) => channels.Channels.Any(channel => channel.Bone == name.Text)
        ? name.Text
        : throw name.Error($"No clip moves a bone \"{name.Text}\".");
}
