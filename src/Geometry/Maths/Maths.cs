namespace Geometry;

/// <summary>Scalar helpers. Angles are degrees throughout the engine unless a name says radians.</summary>
public static class Maths
{
    public const float DegreesToRadians = MathF.PI / 180;
    public const float RadiansToDegrees = 180 / MathF.PI;

    public static float Clamp01(float value) => value > 1 ? 1 : value > 0 ? value : 0;

    /// <summary>Clamps <paramref name="t"/> to 0..1, which <c>float.Lerp</c> does not.</summary>
    public static float Mix(float from, float to, float t) => from + (to - from) * Clamp01(t);

    public static float InverseMix(float from, float to, float value) => from == to ? 0 : Clamp01((value - from) / (to - from));

    public static float MoveTowards(float from, float to, float atMost) =>
        MathF.Abs(to - from) <= atMost ? to : from + MathF.Sign(to - from) * atMost;

    /// <summary>Into [0, length).</summary>
    public static float Repeat(float value, float length)
    {
        float rest = value - MathF.Floor(value / length) * length;
        return rest >= 0 && rest < length ? rest : 0;
    }

    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, 2 * length) - length);

    /// <summary>The short way from one angle to another, in (-180, 180].</summary>
    public static float DeltaAngle(float from, float to)
    {
        float delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    /// <summary>Halves go to the even neighbour.</summary>
    public static int RoundToInt(float value) => (int)MathF.Round(value);

    /// <summary>The share that a critically damped spring keeps over one step: a cheap e^-x.</summary>
    public static float DampingFactor(float x) => 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);

    /// <summary>One step of a critically damped spring. It never overshoots, and a step of no time gives no NaN.</summary>
    public static float SmoothDamp(float current, float target, ref float velocity, float smoothTime, float seconds)
    {
        float omega = 2 / MathF.Max(0.0001f, smoothTime);
        float kept = DampingFactor(omega * seconds);
        float offset = current - target;
        float travel = (velocity + omega * offset) * seconds;
        velocity = (velocity - omega * travel) * kept;
        float result = target + (offset + travel) * kept;
        bool overshoots = (target > current) == (result > target);
        if (!overshoots)
        {
            return result;
        }

        velocity = 0;
        return target;
    }

    public static float SmoothDampAngle(float current, float target, ref float velocity, float smoothTime, float seconds) =>
        SmoothDamp(current, current + DeltaAngle(current, target), ref velocity, smoothTime, seconds);
}
