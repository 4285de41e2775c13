namespace Engine;

/// <summary>What happens before the first key and after the last.</summary>
public enum WrapMode
{
    Clamp,
    Loop,
    PingPong,
}

/// <summary>A point of a curve. Without a slope on a side, the curve leaves straight towards its neighbour there.</summary>
public record struct CurveKey(float Time, float Value, float? InSlope = null, float? OutSlope = null);

/// <summary>A value over time, through keys that are sorted by time.</summary>
public sealed class Curve
{
    public Curve()
    {
    }

    public Curve(params CurveKey[] keys) => Keys = [.. keys.OrderBy(key => key.Time)];

    public List<CurveKey> Keys { get; set; } = [];

    public WrapMode Wrap { get; set; }

    /// <summary>The time of the last key.</summary>
    public float EndTime => Keys.Count > 0 ? Keys[^1].Time : 0;

    public void AddKey(float time, float value) => AddKey(new CurveKey(time, value));

    /// <summary>A key at the same time is replaced.</summary>
    public void AddKey(CurveKey key)
    {
        Keys.RemoveAll(other => other.Time == key.Time);
        Keys.Insert(Keys.FindLastIndex(other => other.Time < key.Time) + 1, key);
    }

    public float Evaluate(float time)
    {
        if (Keys.Count < 2)
        {
            return Keys.Count == 0 ? 0 : Keys[0].Value;
        }

        float start = Keys[0].Time;
        time = Wrap switch
        {
            WrapMode.Loop => start + Maths.Repeat(time - start, EndTime - start),
            WrapMode.PingPong => start + Maths.PingPong(time - start, EndTime - start),
            _ => time,
        };

        int next = 1;
        while (next < Keys.Count - 1 && Keys[next].Time <= time)
        {
            next++;
        }

        return Between(Keys[next - 1], Keys[next], time);
    }

    // A cubic Hermite piece, written as the straight line plus what the slopes bend it by.
    private static float Between(CurveKey from, CurveKey to, float time)
    {
        float length = to.Time - from.Time;
        float rise = to.Value - from.Value;
        float t = Maths.InverseMix(from.Time, to.Time, time);
        float leaving = from.OutSlope is { } outSlope ? outSlope * length - rise : 0;
        float arriving = to.InSlope is { } inSlope ? inSlope * length - rise : 0;
        return from.Value + rise * t + t * (1 - t) * (leaving * (1 - t) - arriving * t);
    }
}
