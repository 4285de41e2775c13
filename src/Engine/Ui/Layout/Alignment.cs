namespace Engine.Ui;

/// <summary>One of the nine points of a rectangle.</summary>
public enum Alignment
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,

    /// <summary>As an anchor: stretched over the parent.</summary>
    Fill,
}

internal static class Places
{
    /// <summary>(0, 0) is the bottom left, (1, 1) the top right.</summary>
    public static Vector2 Point(this Alignment alignment) => alignment < Alignment.Fill ? new((int)alignment % 3 / 2f, 1 - (int)alignment / 3 / 2f) : new(0.5f);
}

/// <summary>Space left free inside the four edges of a rectangle. A class, so that a script can change one side of it in place.</summary>
public sealed record Padding(int Left = 0, int Right = 0, int Top = 0, int Bottom = 0)
{
    public int Left { get; set; } = Left;

    public int Right { get; set; } = Right;

    public int Top { get; set; } = Top;

    public int Bottom { get; set; } = Bottom;
}
