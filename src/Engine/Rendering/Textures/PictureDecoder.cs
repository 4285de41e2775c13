using System.Runtime.InteropServices;
using StbImageSharp;

namespace Engine.Rendering;

internal static class PictureDecoder
{
    private const uint Opacity = 0xFF000000;

    public static Texture Decode(byte[] file)
    {
        var size = ImageInfo.FromStream(new MemoryStream(file)) ?? throw new InvalidDataException("This is neither PNG nor JPEG.");
        var pixels = new Lazy<byte[]>(() => PixelsOf(file));

        // Nobody waits for the task: if the pool is busy the first reader does the work itself, and it also gets any failure.
        // Without a window most pictures are never asked for their pixels.
        if (Drawing.Device is not HeadlessDevice)
        {
            _ = Task.Run(() => pixels.Value.Length);
        }

        return new Texture(size.Width, size.Height, pixels);
    }

    private static byte[] PixelsOf(byte[] file)
    {
        var image = ImageResult.FromMemory(file, ColorComponents.RedGreenBlueAlpha);
        var pixels = new byte[image.Data.Length];
        int stride = image.Width * 4;
        for (int row = 0; row < image.Height; row++)
        {
            image.Data.AsSpan(row * stride, stride).CopyTo(pixels.AsSpan((image.Height - 1 - row) * stride));
        }

        Bleed(MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()), image.Width);
        return pixels;
    }

    // Filtering mixes in the colour of clear neighbours. Files mostly have black there, which would darken every outline.
    private static void Bleed(Span<uint> pixels, int width)
    {
        ReadOnlySpan<int> neighbours = [-1, 1, -width, width, -width - 1, -width + 1, width - 1, width + 1];
        for (int i = 0; i < pixels.Length; i++)
        {
            for (int n = 0; n < neighbours.Length && (pixels[i] & Opacity) == 0; n++)
            {
                if (i + neighbours[n] is var other && (uint)other < pixels.Length && (pixels[other] & Opacity) != 0)
                {
                    pixels[i] = pixels[other] & ~Opacity;
                    break;
                }
            }
        }
    }
}
