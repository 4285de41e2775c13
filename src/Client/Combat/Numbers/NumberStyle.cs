/*
 * Pairs a text's fill with its outline, and writes both to a label through Apply.
 */
using Engine.Ui;

namespace Client.Combat;

/// <summary>The colours of a floating text: plain, or a gradient from top to bottom.</summary>
internal sealed record NumberStyle(Color Top, Color? Bottom, Color Outline)
{
    public static NumberStyle Gradient(int top, int bottom, int outline) => new(Rgb(top), Rgb(bottom), Rgb(outline));

    public static NumberStyle Plain(int fill, int outline) => new(Rgb(fill), null, Rgb(outline));

    public void Apply(Text label)
    {
        // White under a gradient; a plain style switches off the gradient that an earlier use of
        // the label left on.
        label.Color = Bottom is null ? Top : Color.White;
        label.GetComponent<Outline>()?.Color = Outline;
        if (label.GetComponent<GradientColor>() is { } gradient)
        {
            (gradient.Enabled, gradient.colorTop, gradient.colorBottom) = (Bottom is not null, Top, Bottom ?? Top);
        }
    }

    /// <summary>
    /// 0xFF8200 gives 0xFF, 0x82 and 0x00, as each cast keeps the lowest eight bits.
    /// </summary>
    private static Color Rgb(int rgb) => Color.FromBytes((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
}
