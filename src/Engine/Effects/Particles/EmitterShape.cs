namespace Engine.Effects;

public enum ShapeKind
{
    /// <summary>Anywhere in the ball, flying outwards.</summary>
    Sphere,

    /// <summary>Anywhere in the box, flying up.</summary>
    Box,

    /// <summary>From a level disc, flying up and by at most the angle outwards.</summary>
    Cone,

    /// <summary>From a level circle, leaning outwards by exactly the angle: 0 is up, 90 is level.</summary>
    Ring,
}

/// <summary>Where particles are born and which way they start, in the emitter's axes.</summary>
public readonly record struct EmitterShape
{
    public ShapeKind Kind { get; init; }

    public float Radius { get; init; }

    /// <summary>Of a box.</summary>
    public Vector3 Size { get; init; }

    /// <summary>Degrees from the up axis.</summary>
    public float Angle { get; init; }

    internal (Vector3 Position, Vector3 Direction) Draw(Random chance)
    {
        var (sin, cos) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
        var outwards = new Vector3(cos, 0, sin);
        float share = chance.NextSingle();
        switch (Kind)
        {
            case ShapeKind.Box:
                return ((new Vector3(share, chance.NextSingle(), chance.NextSingle()) - new Vector3(0.5f)) * Size, Vector3.Up);
            case ShapeKind.Cone:
                return (outwards * Radius * MathF.Sqrt(share), Leaning(outwards, Angle * MathF.Sqrt(share)));
            case ShapeKind.Ring:
                return (outwards * Radius, Leaning(outwards, Angle));
            default:
                var direction = Leaning(outwards, MathF.Acos(2 * share - 1) * Maths.RadiansToDegrees);
                return (direction * Radius * MathF.Cbrt(chance.NextSingle()), direction);
        }
    }

    private static Vector3 Leaning(Vector3 outwards, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return outwards * sin + Vector3.Up * cos;
    }
}
