namespace Engine.Ui;

/// <summary>Sets letters on the pixel grid, so that each pixel of the atlas lights exactly one of the screen.</summary>
internal readonly struct Pen(GlyphAtlas atlas, FontFace face, float size, float pixelsPerUnit)
{
    public float Pixel => 1 / Scale;

    public Rect Solid => atlas.Solid;

    private float Scale => MathF.Min(pixelsPerUnit, GlyphAtlas.LargestPixelsPerEm / size);

    public float Snap(float units) => MathF.Round(units * Scale) / Scale;

    /// <summary>The letter's quad in units; a blank's has no size.</summary>
    public (Rect Area, Rect Uv) Draw(Letter letter, Vector2 origin)
    {
        // Whole pixels keep the strokes of Chinese characters sharp; Latin words need finer steps to be spaced evenly.
        int phases = LineBreaks.IsWide(letter.Character) ? 1 : GlyphAtlas.Phases;
        float x = MathF.Round((Snap(origin.X) + (letter.X + letter.Shift.X) * size) * Scale * phases) / phases;
        var pen = new Vector2(MathF.Floor(x), MathF.Round(origin.Y * Scale) + MathF.Round(letter.Shift.Y * size * Scale));
        float pixelsPerEm = MathF.Round(size * Scale * 2) / 2;
        var (pixels, uv) = letter.Character <= ' ' ? default : atlas.Find(face, letter.Glyph, pixelsPerEm, (int)((x - pen.X) * phases));
        return (Rect.FromCorners((pen + pixels.Min) / Scale, (pen + pixels.Max) / Scale), uv);
    }
}
