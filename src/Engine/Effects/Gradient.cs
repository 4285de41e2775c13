using Engine.Content;

namespace Engine.Effects;

/// <summary>Colours at even distances from 0 to 1. Files write one colour or a list of them.</summary>
[Shared]
public sealed class Gradient(params Color[] colors) : IShortForm<Gradient>
{
    public static Gradient White { get; } = new(Color.White);

    public static Gradient FromShortForm(DataNode data, Binder binder) => data switch
    {
        { IsScalar: true } => new(binder.Read<Color>(data)),
        { Items.Count: > 0 } => new(binder.Read<Color[]>(data)),
        _ => throw data.Expected("at least one colour"),
    };

    public Color At(float t)
    {
        float place = Maths.Clamp01(t) * (colors.Length - 1);
        return Color.Mix(colors[(int)place], colors[Math.Min((int)place + 1, colors.Length - 1)], place - (int)place);
    }
}
