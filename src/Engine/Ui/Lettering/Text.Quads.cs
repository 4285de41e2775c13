/*
 * Turns the laid out letters into quads and decides when they must be built again. IsOutdated
 * notes the current scale in _lastScale, and Build takes its scale from there, so the check has to
 * run first. Build also records the atlas generation, by which IsOutdated and AddEdge tell whether
 * the quads' texture places still hold.
 */
using Engine.Rendering;

namespace Engine.Ui;

public sealed partial class Text
{
    /// <summary>While its scale is being animated a text is merely stretched, up to this factor.</summary>
    private const float MostStretch = 1.5f;

    private float _builtScale;
    private float _lastScale;
    private int _generation;

    private protected override bool SnapsToPixels => _builtScale == _lastScale;

    /// <summary>Adds an edge of that width to a letter's quad, as one quad.</summary>
    internal void AddEdge(UiMesh mesh, ReadOnlySpan<Vertex> letter, Vector2 width, uint color)
    {
        // The atlas may have started anew since the letters were built, which they will be again.
        var atlas = Services.Get<GlyphAtlas>();
        var uv = Rect.FromCorners(letter[3].Uv, letter[1].Uv);
        // A blank has an empty place in the atlas; going on would divide by zero below.
        if (atlas.Generation != _generation || uv.Width <= 0)
        {
            return;
        }

        var corner = letter[3].Position.AsVector2();
        // Comparing the quad with its texture pixels gives the scale it was built at, whatever the
        // scale is now.
        var unitsPerPixel = (letter[1].Position.AsVector2() - corner) / (uv.Size * atlas.Texture.Size);
        var (pixels, edgeUv) = atlas.FindEdge(uv, width / unitsPerPixel);
        mesh.AddQuad(Rect.FromCorners(corner + pixels.Min * unitsPerPixel, corner + pixels.Max * unitsPerPixel), edgeUv, color);
    }

    private protected override bool IsOutdated()
    {
        // A new width changes the line breaks and with them the height.
        if (Fit == TextFit.Height && Area.Width != _fittedWidth)
        {
            FitRectangle();
        }

        float scale = Placement.PixelsPerUnit;
        // Settled means the same scale at two checks running. Built at 1, a text growing to 1.2
        // and 1.4 is stretched; it is rebuilt at 1.6, or at 1.4 once it stays there.
        bool settled = scale == _lastScale;
        _lastScale = scale;
        return _generation != Services.Get<GlyphAtlas>().Generation
            || (scale != _builtScale && (settled || scale > _builtScale * MostStretch));
    }

    private protected override void Build(Rect rect)
    {
        var atlas = Services.Get<GlyphAtlas>();
        (_builtScale, _generation) = (_lastScale, atlas.Generation);
        // Reading Layout also sets _shownSize, which the next test needs.
        var layout = Layout;
        if (!(_builtScale * _shownSize > 0))
        {
            return;
        }

        var pen = new Pen(atlas, Fonts.Face(Font), _shownSize, _builtScale);
        if (Editing is { } marks)
        {
            BuildEdited(pen, rect, marks);
            return;
        }

        for (int line = 0; line < layout.Lines.Length; line++)
        {
            AddLine(pen, line, Origin(rect, line), window: null);
        }
    }

    /// <summary>Where a line's baseline begins.</summary>
    private Vector2 Origin(Rect rect, int line)
    {
        var spare = rect.Size - new Vector2(_layout.Lines[line].Width, _layout.Lines.Length * LineSpacing) * _shownSize;
        // Ems from the bottom of the text block to the baseline: of three lines at 1.4, the first
        // lies at 2.5 * 1.4 - 0.38 = 3.12.
        float above = (_layout.Lines.Length - line - 0.5f) * LineSpacing - FontFace.Middle;
        return rect.Min + spare * Align.Point() + new Vector2(0, above * _shownSize);
    }

    private void AddLine(Pen pen, int line, Vector2 origin, Rect? window)
    {
        var (start, end, _) = _layout.Lines[line];
        foreach (var letter in _layout.Letters[start..end])
        {
            var (area, uv) = pen.Draw(letter, origin);
            // Alphas multiply, so letters with their own colour fade along with the text.
            uint color = (letter.Color is { } own ? own.WithAlpha(own.A * ShownColor.A) : ShownColor).Pack();
            if (window is { } seen)
            {
                Mesh.AddQuad(area, uv, color, seen);
            }
            else
            {
                Mesh.AddQuad(area, uv, color);
            }
        }
    }
}
