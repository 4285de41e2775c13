/*
 * Copies a rectangle of the window into a texture's pixel bytes: a blit scales it into a scratch
 * picture, ReadPixels fetches the result, and CopyRow packs each row to the texture's pixel size.
 */
using System.Buffers;
using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>Reads what has been drawn into the window in this frame.</summary>
internal sealed unsafe class ScreenReader(Painter painter, ScratchPictures scratch)
{
    /// <summary>Scales <paramref name="source"/>, in the window's pixels, to <paramref name="size"/>. What does not fit the texture is left out.</summary>
    public void Read(Rect source, Vector2 size, Texture into)
    {
        var picture = scratch.Get("read-back", size);
        var area = painter.AreaOf(picture);
        // A blit obeys the scissor, so Aim must first open it to the whole scratch picture.
        painter.Aim(area);
        Gl.BindFramebuffer(GlCode.ReadFramebuffer, 0);
        Gl.BlitFramebuffer(
            (int)source.X, (int)source.Y, (int)source.Max.X, (int)source.Max.Y, 0, 0, picture.Width, picture.Height, GlCode.ColorBufferBit, GlCode.Linear);
        // ReadPixels takes from the read framebuffer, which is still the window here.
        Gl.BindFramebuffer(GlCode.ReadFramebuffer, area.Framebuffer);

        var (width, height) = (Math.Min(picture.Width, into.Width), Math.Min(picture.Height, into.Height));
        uint[] pixels = ArrayPool<uint>.Shared.Rent(width * height);
        fixed (uint* start = pixels)
        {
            Gl.ReadPixels(0, 0, width, height, GlCode.Rgba, GlCode.UnsignedByte, start);
        }

        for (int y = 0; y < height; y++)
        {
            // Source rows lie width pixels apart, texture rows into.Width: at 100 and 128 with
            // four bytes, row 2 goes from pixel 200 to byte 1024.
            CopyRow(pixels.AsSpan(y * width, width), into.Pixels[(y * into.Width * into.BytesPerPixel)..], into.BytesPerPixel);
        }

        ArrayPool<uint>.Shared.Return(pixels);
    }

    private static void CopyRow(ReadOnlySpan<uint> row, Span<byte> to, int bytesPerPixel)
    {
        for (int x = 0; x < row.Length; x++)
        {
            // Forces alpha to 255: 0x00332211 becomes bytes 11, 22, 33, FF, and three-byte pixels
            // drop the last.
            uint opaque = row[x] | 0xFF000000;
            for (int channel = 0; channel < bytesPerPixel; channel++)
            {
                to[x * bytesPerPixel + channel] = (byte)(opaque >> (8 * channel));
            }
        }
    }
}
