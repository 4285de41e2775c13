using System.IO.MemoryMappedFiles;
using static StbTrueTypeSharp.StbTrueType;

namespace Engine.Ui;

public enum Typeface
{
    Sans,
    SansBold,
    SerifBold,
}

/// <summary>One face of the system's Noto CJK collections, which hold Latin and Chinese alike. Measures are in ems.</summary>
internal sealed unsafe class FontFace : IDisposable
{
    /// <summary>The middle of a Chinese character above the baseline; lines are centred on it.</summary>
    public const float Middle = 0.38f;

    /// <summary>The face's place in each collection.</summary>
    public const int SimplifiedChinese = 2;

    private readonly Dictionary<int, (int Glyph, float Advance)> _glyphs = [];
    private readonly Dictionary<(int, int), float> _kerning = [];
    private readonly stbtt_fontinfo _font = new();
    private readonly MemoryMappedViewAccessor? _view;
    private readonly float _emsPerUnit;

    /// <summary>Without a file the face measures every character as one em and draws nothing.</summary>
    public FontFace(string? path)
    {
        if (path is null)
        {
            return;
        }

        // Mapped, not read: a collection has over 20 MB, of which a session touches a few hundred glyphs.
        using var file = MemoryMappedFile.CreateFromFile(
            File.OpenRead(path), null, 0, MemoryMappedFileAccess.Read, HandleInheritability.None, false);
        _view = file.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
        byte* data = (byte*)_view.SafeMemoryMappedViewHandle.DangerousGetHandle();
        int offset = stbtt_GetFontOffsetForIndex(data, SimplifiedChinese);
        if (offset < 0 || stbtt_InitFont(_font, data, offset) == 0)
        {
            Log.Error($"{path} is no font collection with a Simplified Chinese face.");
            _view.Dispose();
            _view = null;
            return;
        }

        _emsPerUnit = stbtt_ScaleForMappingEmToPixels(_font, 1);
    }

    public (int Glyph, float Advance) Find(int character)
    {
        if (_view is null)
        {
            return (0, 1);
        }

        if (!_glyphs.TryGetValue(character, out var found))
        {
            int glyph = stbtt_FindGlyphIndex(_font, character);
            int advance, bearing;
            stbtt_GetGlyphHMetrics(_font, glyph, &advance, &bearing);
            _glyphs[character] = found = (glyph, advance * _emsPerUnit);
        }

        return found;
    }

    public float Kerning(int leftGlyph, int rightGlyph)
    {
        if (!_kerning.TryGetValue((leftGlyph, rightGlyph), out float kerning) && _view is not null)
        {
            _kerning[(leftGlyph, rightGlyph)] = kerning = stbtt_GetGlyphKernAdvance(_font, leftGlyph, rightGlyph) * _emsPerUnit;
        }

        return kerning;
    }

    /// <summary>The pixels that a glyph covers, from the pen, y downwards, when it starts <paramref name="shift"/> into a pixel.</summary>
    public (int Left, int Top, int Width, int Height) Box(int glyph, float pixelsPerEm, float shift)
    {
        int left = 0, top = 0, right = 0, bottom = 0;
        if (_view is not null)
        {
            float scale = pixelsPerEm * _emsPerUnit;
            stbtt_GetGlyphBitmapBoxSubpixel(_font, glyph, scale, scale, shift, 0, &left, &top, &right, &bottom);
        }

        return (left, top, right - left, bottom - top);
    }

    /// <summary>Writes the coverage of the glyph's box, row by row from the top.</summary>
    public void Rasterise(int glyph, float pixelsPerEm, float shift, Span<byte> coverage, int width)
    {
        float scale = pixelsPerEm * _emsPerUnit;
        fixed (byte* pixels = coverage)
        {
            stbtt_MakeGlyphBitmapSubpixel(_font, pixels, width, coverage.Length / width, width, scale, scale, shift, 0, glyph);
        }
    }

    public void Dispose() => _view?.Dispose();
}
