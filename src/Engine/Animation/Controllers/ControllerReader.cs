/*
 * Builds an AnimatorController from one file, or from a variant that names a model with "like".
 * Clips are loaded first, because the channel table is made from them and the LayerReader checks
 * clip and bone names against both. The top level is read as the first layer, and the entries
 * under "layers" follow it.
 */
using Engine.Content;

namespace Engine.Animation;

/// <summary>Reads ".animator" files; docs/motion.md has the format.</summary>
internal sealed class ControllerReader : IAssetReader
{
    private static readonly Dictionary<string, ParameterKind> Kinds = new()
    {
        ["bool"] = ParameterKind.Bool,
        ["int"] = ParameterKind.Int,
        ["float"] = ParameterKind.Float,
        ["trigger"] = ParameterKind.Trigger,
    };

    public IEnumerable<string> Extensions => [".animator"];

    public Asset Read(AssetFile file)
    {
        var data = file.Data;
        Dictionary<string, AnimationClip> clips = [];
        foreach (var clip in OneOrMany(data["clips"]).SelectMany(file.LoadAll<AnimationClip>))
        {
            // Of several clips with one name the last loaded stays.
            clips[clip.Name] = clip;
        }

        DataNode? variant = null;
        if (data["like"] is { } model)
        {
            data.AllowOnly("like", "clips", "states", "transitions");
            variant = data;
            // From here on data is the model's, which gives parameters, root bone and layers; the
            // clips remain those that the variant listed. A variant changes only the first layer.
            data = file.Include(model.Text).Data;
        }

        data.AllowOnly("clips", "rootBone", "parameters", "states", "transitions", "layers");
        AnimatorParameter[] parameters = [.. (data["parameters"]?.Entries ?? []).Select(ReadParameter)];
        var channels = new ChannelTable(clips.Values);
        var reader = new LayerReader(file, clips, channels, parameters, data["rootBone"]);
        // A layer allows only its own keys, so the others are taken out. Weight and mask are not
        // among the top level's keys, which leaves this layer at weight 1 with all bones.
        var first = reader.Read("Base", data.Without("clips", "rootBone", "parameters", "layers"), variant);
        var further = (data["layers"]?.Entries ?? []).Select(layer => reader.Read(layer.Key, layer.Value));
        return new AnimatorController(parameters, [first, .. further], [.. clips.Values], channels);
    }

    internal static IReadOnlyList<DataNode> OneOrMany(DataNode? data) => data is null ? [] : data.IsScalar ? [data] : data.Items;

    // "float", or "float = 1.5".
    private static AnimatorParameter ReadParameter(DataEntry entry)
    {
        // "float = 1.5" gives "float" and "1.5"; "float" alone gives one piece, and the default is
        // 0.
        string[] words = entry.Value.Text.Split('=', 2, StringSplitOptions.TrimEntries);
        if (!Kinds.TryGetValue(words[0], out var kind))
        {
            throw entry.Value.Expected("bool, int, float or trigger");
        }

        return new AnimatorParameter(entry.Key, kind, words is [_, var value] ? ConditionReader.Value(kind, value, entry.Value) : 0);
    }
}
