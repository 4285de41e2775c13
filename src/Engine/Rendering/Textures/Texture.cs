namespace Engine.Rendering;

public enum TextureFormat
{
    Rgba32,
    Rgb24,

    /// <summary>One byte of opacity; shaders see it as white.</summary>
    Alpha8,
}

/// <summary>A picture in sRGB. Rows and texture coordinates start at the bottom left, like the screen's.</summary>
public class Texture : Asset
{
    private readonly Lazy<byte[]> _pixels;

    public Texture(int width, int height, TextureFormat format = TextureFormat.Rgba32) : this(width, height, format, inMemory: true)
    {
    }

    /// <param name="pixels">Perhaps still in the making on another thread.</param>
    internal Texture(int width, int height, Lazy<byte[]> pixels) : this(width, height, TextureFormat.Rgba32, inMemory: false) =>
        _pixels = pixels;

    private protected Texture(int width, int height, TextureFormat format, bool inMemory)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        (Width, Height, Format) = (width, height, format);
        _pixels = new(inMemory ? new byte[checked(width * height * BytesPerPixel)] : []);
    }

    public static Texture White => Services.Get<BuiltInTextures>().White;

    public int Width { get; }

    public int Height { get; }

    public Vector2 Size => new(Width, Height);

    public TextureFormat Format { get; }

    public int BytesPerPixel => Format switch { TextureFormat.Rgba32 => 4, TextureFormat.Rgb24 => 3, _ => 1 };

    /// <summary>Changes show after <see cref="Upload"/>. Empty for a render texture.</summary>
    public Span<byte> Pixels => _pixels.Value;

    /// <summary>Coordinates beyond the edge start again; otherwise the edge is stretched.</summary>
    public bool Repeats { get; set; }

    /// <summary>Smaller copies are made, for a picture that is shown much smaller than it is.</summary>
    public bool HasMips { get; set; }

    public int Version { get; private set; }

    /// <summary>From the bytes of a PNG or JPEG file. In a window another thread decodes it; whoever asks for its pixels too early waits.</summary>
    public static Texture Decode(byte[] file) => PictureDecoder.Decode(file);

    /// <summary>Says that the pixels or the sampling have changed.</summary>
    public void Upload() => Version++;

    /// <summary>Outside the picture: the nearest pixel.</summary>
    public Color GetPixel(int x, int y) => PixelAt(Math.Clamp(x, 0, Width - 1), Math.Clamp(y, 0, Height - 1)) switch
    {
        [var r, var g, var b, var a] => Color.FromBytes(r, g, b, a),
        [var r, var g, var b] => Color.FromBytes(r, g, b),
        var alone => Color.FromBytes(255, 255, 255, alone[0]),
    };

    public void SetPixel(int x, int y, Color color)
    {
        uint packed = color.Pack() >> (Format == TextureFormat.Alpha8 ? 24 : 0);
        foreach (ref byte channel in PixelAt(x, y))
        {
            channel = (byte)packed;
            packed >>= 8;
        }
    }

    public void Fill(Color color)
    {
        SetPixel(0, 0, color);
        byte[] pixels = _pixels.Value;
        for (int filled = BytesPerPixel; filled < pixels.Length; filled *= 2)
        {
            Array.Copy(pixels, 0, pixels, filled, Math.Min(filled, pixels.Length - filled));
        }
    }

    /// <summary>Copies that part of the screen, in screen pixels, to this texture's bottom left. For the end of a frame.</summary>
    public void ReadScreen(Rect area) => Drawing.Device.ReadScreen(area, this);

    private Span<byte> PixelAt(int x, int y) => Pixels.Slice((y * Width + x) * BytesPerPixel, BytesPerPixel);
}
