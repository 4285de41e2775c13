namespace Engine.Animation;

/// <summary>A clip as one state plays it.</summary>
internal sealed class Motion
{
    private readonly AnimationClip _shown;
    private readonly int[] _slots;
    private readonly Vector3[] _path;

    /// <param name="threshold">Its place in a blend tree.</param>
    /// <param name="travel">The way of one pass, for a clip that stays on the spot.</param>
    /// <param name="rootBone">The bone whose level movement is root motion, if any.</param>
    public Motion(AnimationClip clip, ChannelTable table, float threshold, Vector3? travel, string? rootBone)
    {
        (Clip, Threshold, _slots) = (clip, threshold, table.SlotsOf(clip));
        int root = clip.Channels.ToList().IndexOf(new Channel(rootBone ?? "", BoneProperty.Position));
        var way = travel ?? Vector3.Forward * clip.GaitSpeed * clip.Length;
        int last = Math.Max(1, clip.FrameCount - 1);
        _path = [.. Enumerable.Range(0, last + 1).Select(frame => way * frame / last + Walked(frame))];
        _shown = root < 0 ? clip : OnTheSpot(clip, root);

        Vector3 Walked(int frame) => root < 0 ? default : (clip.FrameAt(frame)[root] - clip.FrameAt(0)[root]).AsVector3().Flat;
    }

    public AnimationClip Clip { get; }

    public float Threshold { get; }

    public void AddTo(Pose pose, float time, bool loops, float weight)
    {
        if (weight > 0)
        {
            pose.Add(_shown, _slots, Phase(time, loops), weight);
        }
    }

    /// <summary>The root motion between two normalised times, in the figure's own axes.</summary>
    public Vector3 Travel(float from, float to, bool loops) =>
        PathAt(Phase(to, loops)) - PathAt(Phase(from, loops)) + (loops ? (MathF.Floor(to) - MathF.Floor(from)) * _path[^1] : default);

    private static float Phase(float time, bool loops) => loops ? time - MathF.Floor(time) : Maths.Clamp01(time);

    private static AnimationClip OnTheSpot(AnimationClip clip, int root)
    {
        List<Vector4> samples = [];
        var start = clip.FrameAt(0)[root];
        for (int frame = 0; frame < clip.FrameCount; frame++)
        {
            samples.AddRange(clip.FrameAt(frame));
            samples[frame * clip.Channels.Count + root] = start with { Y = clip.FrameAt(frame)[root].Y };
        }

        return new AnimationClip(clip.Name, clip.Length, [.. clip.Channels], [.. samples]);
    }

    private Vector3 PathAt(float phase)
    {
        float frame = phase * (_path.Length - 1);
        return Vector3.Lerp(_path[(int)frame], _path[Math.Min((int)frame + 1, _path.Length - 1)], frame - (int)frame);
    }
}
