using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The ways to cut a sprite into quads.</summary>
internal static class SpriteQuads
{
    /// <summary>Nine pieces; in a rectangle that is too small for the border, the border shrinks.</summary>
    public static void AddSliced(UiMesh mesh, Rect rect, Sprite sprite, uint color, Rect window)
    {
        var (low, high) = (new Vector2(sprite.Border.Left, sprite.Border.Bottom), new Vector2(sprite.Border.Right, sprite.Border.Top));
        var unitsPerPixel = Vector2.Min(new(1 / sprite.PixelsPerUnit), rect.Size / Vector2.Max(low + high, Vector2.One));
        var (uv, texture) = (sprite.Uv, sprite.Texture.Size);
        ReadOnlySpan<Vector2> lines = [rect.Min, rect.Min + low * unitsPerPixel, rect.Max - high * unitsPerPixel, rect.Max];
        ReadOnlySpan<Vector2> uvs = [uv.Min, uv.Min + low / texture, uv.Max - high / texture, uv.Max];
        for (int piece = 0; piece < 9; piece++)
        {
            var area = Cell(lines, piece);
            if (area.Intersect(window) is { Width: > 0, Height: > 0 })
            {
                mesh.AddQuad(area, Cell(uvs, piece), color, window);
            }
        }
    }

    /// <summary>What a hand about the middle has passed after that part of a turn from the top: a triangle for each eighth.</summary>
    public static void AddSweep(UiMesh mesh, Rect rect, Rect uv, uint color, float turn, bool clockwise)
    {
        var middle = At(Vector2.Zero);
        for (int eighth = 0; eighth < turn * 8; eighth++)
        {
            var (from, to) = (At(Rim(eighth / 8f)), At(Rim(MathF.Min(turn, (eighth + 1) / 8f))));
            mesh.Add(middle, clockwise ? from : to, clockwise ? to : from, middle);
        }

        Vertex At(Vector2 point) => new(new(rect.Center + point * rect.Size / 2, 0), uv.Center + point * uv.Size / 2, color);

        Vector2 Rim(float part)
        {
            var (sin, cos) = float.SinCosPi(2 * part);
            return new Vector2(clockwise ? sin : -sin, cos) / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        }
    }

    /// <summary>A fan round the middle, two corners of the rim to a quad.</summary>
    public static void AddDisc(UiMesh mesh, Rect rect, Rect uv, uint color)
    {
        const int Corners = 32;
        for (int corner = 0; corner < Corners; corner += 2)
        {
            mesh.Add(new Vertex(new(rect.Center, 0), uv.Center, color), Rim(corner), Rim(corner + 1), Rim(corner + 2));
        }

        Vertex Rim(int corner)
        {
            var (sin, cos) = float.SinCosPi(2f * corner / Corners);
            var way = new Vector2(sin, cos) / 2;
            return new(new(rect.Center + way * rect.Size, 0), uv.Center + way * uv.Size, color);
        }
    }

    private static Rect Cell(ReadOnlySpan<Vector2> lines, int piece)
    {
        var (row, column) = Math.DivRem(piece, 3);
        return Rect.FromCorners(new(lines[column].X, lines[row].Y), new(lines[column + 1].X, lines[row + 1].Y));
    }
}
