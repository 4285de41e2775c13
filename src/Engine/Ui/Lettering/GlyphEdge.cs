namespace Engine.Ui;

/// <summary>What copies of a letter cover together that are moved a little in all directions.</summary>
internal static class GlyphEdge
{
    private const float Slant = 0.7071f;

    public static readonly Vector2[] Directions =
        [new(1, 0), new(Slant), new(0, 1), new(-Slant, Slant), new(-1, 0), new(-Slant), new(0, -1), new(Slant, -Slant)];

    /// <summary>Adds the copies to <paramref name="edge"/>. The letter must have clear pixels round it, more than it is moved by.</summary>
    public static void Draw(ReadOnlySpan<byte> letter, Span<byte> edge, int width, Vector2 reach)
    {
        foreach (var direction in Directions)
        {
            // A copy may lie between the pixels: then each gets a share of four. What runs over the end of a row meets clear pixels.
            var source = -direction * reach;
            var whole = new Vector2(MathF.Floor(source.X), MathF.Floor(source.Y));
            var (right, up) = ((int)(256 * (source.X - whole.X)), (int)(256 * (source.Y - whole.Y)));
            int offset = (int)whole.Y * width + (int)whole.X;
            for (int i = Math.Max(0, -offset); i < edge.Length - Math.Max(0, offset + width + 1); i++)
            {
                var four = letter[(i + offset)..];
                int below = four[0] * (256 - right) + four[1] * right;
                int above = four[width] * (256 - right) + four[width + 1] * right;
                int covered = (below * (256 - up) + above * up) >> 16;
                edge[i] += (byte)(((255 - edge[i]) * covered + 127) / 255);
            }
        }
    }
}
