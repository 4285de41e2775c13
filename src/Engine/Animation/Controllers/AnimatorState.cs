namespace Engine.Animation;

/// <summary>One clip, several that a float parameter blends in step with each other, or none.</summary>
internal sealed class AnimatorState(string name, Motion[] motions)
{
    // An empty state needs some length, for exit times to pass.
    private const float EmptyLength = 1;
    private const float ShortestLength = 1e-3f;

    public string Name { get; } = name;

    public int Hash { get; } = NameHash.Of(name);

    public required bool Loops { get; init; }

    public required float Speed { get; init; }

    /// <summary>The index of the parameter that chooses among the motions, which are sorted by threshold.</summary>
    public required int BlendBy { get; init; }

    public required Transition[] Transitions { get; init; }

    /// <summary>Seconds that one pass takes with these parameters.</summary>
    public float Length(double[] values)
    {
        if (motions.Length == 0)
        {
            return EmptyLength / Speed;
        }

        var (lower, upper, share) = Choose(values);
        return MathF.Max(ShortestLength, float.Lerp(lower.Clip.Length, upper.Clip.Length, share)) / Speed;
    }

    public AnimationClip? Clip(double[] values) =>
        motions.Length > 0 && Choose(values) is var (lower, upper, share) ? (share < 0.5f ? lower : upper).Clip : null;

    public void AddTo(Pose pose, double[] values, float time, float weight)
    {
        if (motions.Length > 0)
        {
            var (lower, upper, share) = Choose(values);
            lower.AddTo(pose, time, Loops, weight * (1 - share));
            upper.AddTo(pose, time, Loops, weight * share);
        }
    }

    public Vector3 Travel(double[] values, float from, float to)
    {
        if (motions.Length == 0)
        {
            return Vector3.Zero;
        }

        var (lower, upper, share) = Choose(values);
        return Vector3.Lerp(lower.Travel(from, to, Loops), upper.Travel(from, to, Loops), share);
    }

    private (Motion Lower, Motion Upper, float Share) Choose(double[] values)
    {
        if (motions.Length == 1)
        {
            return (motions[0], motions[0], 0);
        }

        float value = (float)values[BlendBy];
        int upper = 1;
        while (upper < motions.Length - 1 && motions[upper].Threshold < value)
        {
            upper++;
        }

        return (motions[upper - 1], motions[upper], Maths.InverseMix(motions[upper - 1].Threshold, motions[upper].Threshold, value));
    }
}
