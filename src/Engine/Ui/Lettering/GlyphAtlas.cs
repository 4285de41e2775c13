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

    /// <summary>To a pixel: edges are told apart by no less.</summary>
    private const float EdgeSteps = 8;

    private readonly Dictionary<(FontFace Face, int Glyph, float Size, int Phase), GlyphPicture> _pictures = [];
    private readonly Dictionary<(Rect Letter, Vector2 Width), GlyphPicture> _edges = [];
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

    /// <summary>An edge that many pixels wide for the letter that lies there in the texture, seen from the corner of the letter's picture.</summary>
    public GlyphPicture FindEdge(Rect letter, Vector2 width)
    {
        width = Vector2.Round(width * EdgeSteps) / EdgeSteps;
        if (!_edges.TryGetValue((letter, width), out var picture))
        {
            int generation = Generation;
            picture = DrawEdge(letter, width);
            if (generation == Generation)
            {
                _edges[(letter, width)] = picture;
            }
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

        var coverage = Blank(width * height);
        face.Rasterise(glyph, pixelsPerEm, shift, coverage, width);
        return new(new(left - Rim, -top - height - Rim, width + 2 * Rim, height + 2 * Rim), Keep(coverage, width));
    }

    private GlyphPicture DrawEdge(Rect letter, Vector2 reach)
    {
        int room = (int)MathF.Ceiling(MathF.Max(reach.X, reach.Y));
        var (corner, size) = (Vector2.Round(letter.Min * Texture.Size), Vector2.Round(letter.Size * Texture.Size));
        var (width, height) = ((int)size.X + 2 * room, (int)size.Y + 2 * room);
        var both = Blank(2 * width * height);
        var copy = both[..(width * height)];
        for (int row = 0; row < size.Y; row++)
        {
            Texture.Pixels.Slice(((int)corner.Y + row) * Texture.Width + (int)corner.X, (int)size.X)
                .CopyTo(copy[((height - 1 - room - row) * width + room)..]);
        }

        var edge = both[copy.Length..];
        GlyphEdge.Draw(copy, edge, width, reach);
        return new(new(-room - Rim, -room - Rim, width + 2 * Rim, height + 2 * Rim), Keep(edge, width));
    }

    private Span<byte> Blank(int length)
    {
        if (_coverage.Length < length)
        {
            _coverage = new byte[2 * length];
        }

        var blank = _coverage.AsSpan(0, length);
        blank.Clear();
        return blank;
    }

    /// <summary>Takes in a picture whose rows run from the top, and returns where it lies with its rim.</summary>
    private Rect Keep(ReadOnlySpan<byte> coverage, int width)
    {
        int height = coverage.Length / width;
        var size = new Vector2(width + 2 * Rim, height + 2 * Rim);
        var (x, y) = Reserve((int)size.X, (int)size.Y);
        for (int row = 0; row < height; row++)
        {
            coverage.Slice((height - 1 - row) * width, width).CopyTo(Texture.Pixels[((y + Rim + row) * Texture.Width + x + Rim)..]);
        }

        Texture.Upload();
        var corner = new Vector2(x, y);
        return Rect.FromCorners(corner / Texture.Size, (corner + size) / Texture.Size);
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
        _edges.Clear();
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
