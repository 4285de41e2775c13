namespace Engine.Animation;

/// <summary>
/// A weighted sum of clip frames, slot by slot. A slot's weight stays below 1 where some of the clips leave the channel alone;
/// what lies underneath shows through by the rest.
/// </summary>
internal sealed class Pose(ChannelTable table)
{
    private readonly Vector4[] _sums = new Vector4[table.Channels.Length];
    private readonly float[] _weights = new float[table.Channels.Length];
    private readonly bool[] _isRotation = table.IsRotation;

    public void Clear()
    {
        Array.Clear(_sums);
        Array.Clear(_weights);
    }

    /// <param name="phase">0 to 1 through the clip.</param>
    public void Add(AnimationClip clip, int[] slots, float phase, float weight)
    {
        float frame = phase * (clip.FrameCount - 1);
        var before = clip.FrameAt((int)frame);
        var after = clip.FrameAt((int)frame + 1);
        float between = frame - (int)frame;
        for (int i = 0; i < slots.Length; i++)
        {
            Add(slots[i], Vector4.Lerp(before[i], after[i], between) * weight, weight);
        }
    }

    public void Add(Pose other, float weight)
    {
        for (int slot = 0; slot < _sums.Length; slot++)
        {
            Add(slot, other._sums[slot] * weight, other._weights[slot] * weight);
        }
    }

    /// <param name="mask">The slots that may change; null for all.</param>
    public void LayOver(Span<Vector4> values, float weight, bool[]? mask)
    {
        for (int slot = 0; slot < _sums.Length; slot++)
        {
            if (mask is null || mask[slot])
            {
                values[slot] = values[slot] * (1 - weight * _weights[slot]) + Aligned(slot, _sums[slot], values[slot]) * weight;
            }
        }
    }

    private void Add(int slot, Vector4 weighted, float weight)
    {
        _sums[slot] += Aligned(slot, weighted, _sums[slot]);
        _weights[slot] += weight;
    }

    // Rotations are mixed by the short way.
    private Vector4 Aligned(int slot, Vector4 value, Vector4 with) => _isRotation[slot] && Vector4.Dot(value, with) < 0 ? -value : value;
}
