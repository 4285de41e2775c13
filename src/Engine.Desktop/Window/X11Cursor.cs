/*
 * Turns a sprite into an X11 cursor and sets it on the window. Wanted holds one request, which
 * Apply leaves waiting until the X11Queue knows the window and then uses up. Load scales the
 * sprite to one cursor pixel per unit, with PixelAt averaging the texels behind each.
 */
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Gives the window a pointer picture of its own, which the window library cannot.</summary>
internal sealed unsafe partial class X11Cursor(X11Queue queue)
{
    private const string CursorLibrary = "libXcursor.so.1";

    public (Sprite Picture, Vector2 Tip)? Wanted { get; set; }

    /// <summary>Once a frame: the picture waits until the window is known.</summary>
    public void Apply()
    {
        if (Wanted is not var (picture, tip) || queue.Window == 0)
        {
            return;
        }

        // Cleared before the library is looked for, so that a system without it drops the request
        // instead of trying again every frame.
        Wanted = null;
        if (NativeLibrary.TryLoad(CursorLibrary, out _))
        {
            nint cursor = Load(picture, tip);
            XDefineCursor(queue.Display, queue.Window, cursor);
            // The X server keeps a cursor alive while a window uses it, so only our handle goes
            // here.
            XFreeCursor(queue.Display, cursor);
        }
    }

    // The mean of the pixels of one unit, with the opacity multiplied in and blue in the lowest byte.
    private static uint PixelAt(Sprite picture, int x, int y)
    {
        int side = Math.Max(1, (int)picture.PixelsPerUnit);
        var sum = Vector4.Zero;
        for (int i = 0; i < side * side; i++)
        {
            // Cursor rows run downwards and texture rows upwards, hence the count from Max.Y. With
            // side 4, x 2, y 0 and i 5 this reads 9 texels from the left edge, in row Max.Y - 2.
            var color = picture.Texture.GetPixel((int)picture.Rect.X + x * side + i % side, (int)picture.Rect.Max.Y - 1 - y * side - i / side);
            // The 1 turns into the opacity itself, and clear texels add no colour to the mean.
            sum += new Vector4(color.B, color.G, color.R, 1) * color.A;
        }

        return Color.FromVector(sum / (side * side)).Pack();
    }

    [LibraryImport(CursorLibrary)]
    private static partial nint XcursorImageLoadCursor(nint display, CursorImage* image);

    [LibraryImport(X11Queue.Library)]
    private static partial int XDefineCursor(nint display, nint window, nint cursor);

    [LibraryImport(X11Queue.Library)]
    private static partial int XFreeCursor(nint display, nint cursor);

    private nint Load(Sprite picture, Vector2 tip)
    {
        var (width, height) = ((int)picture.Size.X, (int)picture.Size.Y);
        fixed (uint* pixels = Enumerable.Range(0, width * height).Select(i => PixelAt(picture, i % width, i / width)).ToArray())
        {
            var image = new CursorImage(Version: 1, Size: height, width, height, (int)tip.X, (int)tip.Y, Delay: 0, (nint)pixels);
            return XcursorImageLoadCursor(queue.Display, &image);
        }
    }

    /// <summary>
    /// libXcursor reads this through a pointer as its XcursorImage, so the order and widths of the
    /// fields must not change.
    /// </summary>
    private readonly record struct CursorImage(int Version, int Size, int Width, int Height, int TipX, int TipY, int Delay, nint Pixels);
}
