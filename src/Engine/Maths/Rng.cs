namespace Engine;

/// <summary>The game's chance. A test seeds it, or sets a <see cref="Random"/> of its own as a service.</summary>
public static class Rng
{
    private const int Steps = 1 << 24;

    /// <summary>0 to 1, both included.</summary>
    public static float Value => (float)Source.Next(Steps + 1) / Steps;

    public static Vector2 InUnitDisc
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
            return new Vector2(cos, sin) * MathF.Sqrt(Value);
        }
    }

    public static Vector3 OnUnitSphere => Rotation * Vector3.Forward;

    /// <summary>Every orientation is equally likely.</summary>
    public static Quaternion Rotation
    {
        get
        {
            float share = Value;
            var (sinA, cosA) = MathF.SinCos(Value * MathF.Tau);
            var (sinB, cosB) = MathF.SinCos(Value * MathF.Tau);
            var (a, b) = (MathF.Sqrt(1 - share), MathF.Sqrt(share));
            return new Quaternion(a * sinA, a * cosA, b * sinB, b * cosB);
        }
    }

    private static Random Source => Services.Get<Random>();

    public static void Seed(int seed) => Services.Set(new Random(seed));

    /// <summary>Both ends included.</summary>
    public static float Range(float min, float max) => float.Lerp(min, max, Value);

    /// <summary>Below <paramref name="bound"/>; an empty range gives <paramref name="min"/>.</summary>
    public static int Range(int min, int bound) => bound > min ? Source.Next(min, bound) : min;
}
