using Engine.Content;

namespace Engine.Effects;

/// <summary>A constant, or a range that each particle draws its own value from. Files write <c>2</c> or <c>[1, 3]</c>.</summary>
public readonly record struct Spread(float Min, float Max) : IShortForm<Spread>
{
    /// <summary>Of a range, the upper end.</summary>
    public float Constant => Max;

    public static implicit operator Spread(float constant) => new(constant, constant);

    public static Spread FromShortForm(DataNode data, Binder binder) => data switch
    {
        { IsScalar: true } => data.Float,
        { Items: [var min, var max] } when min.Float <= max.Float => new Spread(min.Float, max.Float),
        _ => throw data.Expected("a number, or a lower and an upper one"),
    };

    /// <summary>The same proportions with another upper end.</summary>
    public Spread ScaledTo(float upper) => Max == 0 ? upper : new Spread(Min / Max * upper, upper);

    internal float Draw(Random chance) => float.Lerp(Min, Max, chance.NextSingle());
}
