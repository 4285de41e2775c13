/*
 * Lends a texture's pixels to raylib as an Image for the length of one callback. Use builds the
 * flipped, pinned copy, and Save runs an export through it.
 */
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Textures in the window library's form.</summary>
internal static class NativePictures
{
    /// <summary>The image is valid only inside <paramref name="use"/>.</summary>
    public static unsafe void Use(Texture texture, Action<Image> use)
    {
        var format = texture.Format switch
        {
            TextureFormat.Rgba32 => PixelFormat.UncompressedR8G8B8A8,
            TextureFormat.Rgb24 => PixelFormat.UncompressedR8G8B8,
            _ => PixelFormat.UncompressedGrayscale,
        };

        int stride = texture.Width * texture.BytesPerPixel;
        // Reversing whole rows turns the picture over without mirroring it: at a width of 2 in
        // Rgba32 a row is 8 bytes. The pin ends with this block, and the Image's Data pointer with
        // it.
        fixed (byte* topDown = texture.Pixels.ToArray().Chunk(stride).Reverse().SelectMany(row => row).ToArray())
        {
            use(new Image { Data = topDown, Width = texture.Width, Height = texture.Height, Mipmaps = 1, Format = format });
        }
    }

    public static bool Save(Texture texture, string path)
    {
        bool isSaved = false;
        Use(texture, image => isSaved = Raylib.ExportImage(image, path));
        return isSaved;
    }
}
