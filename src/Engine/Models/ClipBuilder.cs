/*
 * Samples the position, rotation and scale channels of an animation at shared, evenly spaced times
 * and packs the values into one array. Build first wraps each such channel in a Track, which knows
 * its finest key spacing and gives a value for a time, then derives the frame count from the
 * finest spacing among them. Positions and rotations are mirrored on the way, and the notes supply
 * looping, strikes and gait speed.
 */
using Engine.Animation;
using Engine.Content;
using Gltf = SharpGLTF.Schema2;

namespace Engine.Models;

/// <summary>Turns a glTF animation, whose channels each have keys of their own, into evenly spaced frames.</summary>
internal static class ClipBuilder
{
    private const float ShortestFrame = 1f / 60;

    /// <param name="notes">The clip's entry in the .json beside the model.</param>
    public static AnimationClip Build(Gltf.Animation animation, DataNode? notes)
    {
        var tracks = animation.Channels.Select(TrackOf).OfType<Track>().ToArray();
        float length = animation.Duration;
        float frameTime = tracks.Select(track => track.ShortestStep).Append(length).Min();
        // Whole steps put the last frame exactly on the end: 1 second at a spacing of 0.03 gives
        // 33 steps and 34 frames. Even a clip of no length gets one step, which keeps the division
        // by steps valid.
        int steps = Math.Max(1, Maths.RoundToInt(length / MathF.Max(frameTime, ShortestFrame)));
        var samples = new Vector4[(steps + 1) * tracks.Length];
        for (int i = 0; i < samples.Length; i++)
        {
            // Values lie frame by frame: with 3 tracks, index 7 is track 1 of frame 2. The integer
            // division has to come before the multiplication.
            samples[i] = tracks[i % tracks.Length].At(i / tracks.Length * length / steps);
        }

        string name = animation.Name ?? $"Clip{animation.LogicalIndex}";
        return new AnimationClip(name, length, [.. tracks.Select(track => track.Channel)], samples)
        {
            Loops = notes?["loop"]?.Bool ?? false,
            Strikes = [.. notes?["strike"]?.Items.Select(second => second.Float) ?? []],
            GaitSpeed = notes?["speed"]?.Float ?? 0,
        };
    }

    private static Track? TrackOf(Gltf.AnimationChannel source) => source.TargetNode is not { } node ? null : source.TargetNodePath switch
    {
        Gltf.PropertyPath.translation =>
            TrackOf(node, BoneProperty.Position, source.GetTranslationSampler(), v => Mirror.Of(v).AsVector4()),
        Gltf.PropertyPath.rotation => TrackOf(node, BoneProperty.Rotation, source.GetRotationSampler(), q => Mirror.Of(q).AsVector4()),
        Gltf.PropertyPath.scale => TrackOf(node, BoneProperty.Scale, source.GetScaleSampler(), v => v.AsVector4()),
        _ => null,
    };

    private static Track TrackOf<T>(Gltf.Node node, BoneProperty property, Gltf.IAnimationSampler<T> sampler, Func<T, Vector4> convert)
    {
        var channel = new Channel(TreeBuilder.NameOf(node), property);
        if (sampler.InterpolationMode != Gltf.AnimationInterpolationMode.LINEAR)
        {
            var curve = sampler.CreateCurveSampler(isolateMemory: true);
            // Such a channel need not run straight between its keys, so it asks for the finest
            // frames however far apart they are.
            return new Track(channel, ShortestFrame, time => convert(curve.GetPoint(time)));
        }

        var keys = sampler.GetLinearKeys().ToArray();
        float[] times = [.. keys.Select(key => key.Key)];
        Vector4[] values = [.. keys.Select(key => convert(key.Value))];
        // A lone key has no gap; MaxValue then leaves the frame time to the other tracks and the
        // clip's length.
        float shortest = times.Zip(times.Skip(1), (before, after) => after - before).Append(float.MaxValue).Min();
        return new Track(channel, shortest, time => Between(times, values, time, property == BoneProperty.Rotation));
    }

    private static Vector4 Between(float[] times, Vector4[] values, float time, bool isRotation)
    {
        // A miss returns the complement of the next later key's index. With keys at 0, 0.5 and 1,
        // time 0.6 gives 2, so keys 1 and 2 are blended with a share of 0.2.
        int found = Array.BinarySearch(times, time);
        int after = Math.Min(found < 0 ? ~found : found, times.Length - 1);
        int before = Math.Max(after - 1, 0);
        float share = Maths.InverseMix(times[before], times[after], time);
        return isRotation
            ? Quaternion.Slerp(values[before].AsQuaternion(), values[after].AsQuaternion(), share).AsVector4()
            : Vector4.Lerp(values[before], values[after], share);
    }

    private sealed record Track(Channel Channel, float ShortestStep, Func<float, Vector4> At);
}
