using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A glyph in the atlas: its pixels seen from the pen, y upwards, and where they lie in the texture.</summary>
internal readonly record struct GlyphPicture(Rect Pixels, Rect Uv);

/// <summary>
/// Every glyph in use, rasterised at the size at which it is shown, on shelves of one texture.
/// When that is full it starts anew with a larger one, and with the next generation.
/// </summary>
internal sealed class GlyphAtlas
{
    /// <summary>Larger letters are these, magnified.</summary>
    public const float LargestPixelsPerEm = 256;

    /// <summary>How many places inside a pixel a narrow letter can start at.</summary>
    public const int Phases = 4;

    public const int MostRestarts = 3;

    private const int FirstSize = 512;

    /// <summary>Clear pixels round each glyph, so that a scaled or shifted quad samples no neighbour and cuts no edge.</summary>
    private const int Rim = 1;
    private const int SolidSize = 4;

    private readonly Dictionary<(FontFace Face, int Glyph, float Size, int Phase), GlyphPicture> _pictures = [];
    private readonly List<(int Y, int Height, int Used)> _shelves = [];
    private byte[] _coverage = [];

    public GlyphAtlas() => Texture = Start(FirstSize);

    public Texture Texture { get; private set; }

    public int Generation { get; private set; }

    /// <summary>A spot that is wholly opaque, for carets and selections.</summary>
    public Rect Solid => new(SolidSize / 2f / Texture.Width, SolidSize / 2f / Texture.Height, 0, 0);

    public GlyphPicture Find(FontFace face, int glyph, float pixelsPerEm, int phase)
    {
        if (!_pictures.TryGetValue((face, glyph, pixelsPerEm, phase), out var picture))
        {
            picture = Rasterise(face, glyph, pixelsPerEm, (float)phase / Phases);
            _pictures[(face, glyph, pixelsPerEm, phase)] = picture;
        }

        return picture;
    }

    private GlyphPicture Rasterise(FontFace face, int glyph, float pixelsPerEm, float shift)
    {
        var (left, top, width, height) = face.Box(glyph, pixelsPerEm, shift);
        if (width <= 0 || height <= 0)
        {
            return default;
        }

        if (_coverage.Length < width * height)
        {
            _coverage = new byte[2 * width * height];
        }

        var coverage = _coverage.AsSpan(0, width * height);
        coverage.Clear();
        face.Rasterise(glyph, pixelsPerEm, shift, coverage, width);
        var size = new Vector2(width + 2 * Rim, height + 2 * Rim);
        var (x, y) = Reserve((int)size.X, (int)size.Y);
        for (int row = 0; row < height; row++)
        {
            coverage.Slice((height - 1 - row) * width, width).CopyTo(Texture.Pixels[((y + Rim + row) * Texture.Width + x + Rim)..]);
        }

        Texture.Upload();
        var corner = new Vector2(x, y);
        var uv = Rect.FromCorners(corner / Texture.Size, (corner + size) / Texture.Size);
        return new(new(left - Rim, -top - height - Rim, size.X, size.Y), uv);
    }

    private (int X, int Y) Reserve(int width, int height)
    {
        height = (height + 3) / 4 * 4;
        for (int i = 0; i < _shelves.Count; i++)
        {
            var shelf = _shelves[i];
            if (shelf.Height == height && shelf.Used + width <= Texture.Width)
            {
                _shelves[i] = shelf with { Used = shelf.Used + width };
                return (shelf.Used, shelf.Y);
            }
        }

        int free = _shelves[^1].Y + _shelves[^1].Height;
        if (free + height <= Texture.Height && width <= Texture.Width)
        {
            _shelves.Add((free, height, width));
            return (0, free);
        }

        Texture.DestroyImmediate();
        Texture = Start(Math.Min(2 * Texture.Width, FirstSize << MostRestarts));
        return Reserve(width, height);
    }

    private Texture Start(int size)
    {
        Generation++;
        _pictures.Clear();
        _shelves.Clear();
        _shelves.Add((0, SolidSize, SolidSize));
        var texture = new Texture(size, size, TextureFormat.Alpha8) { Name = "Glyphs" };
        for (int row = 0; row < SolidSize; row++)
        {
            texture.Pixels.Slice(row * size, SolidSize).Fill(byte.MaxValue);
        }

        return texture;
    }
}
