using Engine.Ui;

namespace Client.Ui;

public enum Direction
{
    Horizontal,
    Vertical,
}

internal static class CellShaping
{
    /// <summary>Both layouts place their cells by the top left corner, from their own.</summary>
    public static void HangFromTopLeft(this UiRect rect) => rect.Anchor = Alignment.TopLeft;

    /// <summary>The component of a vector along the direction.</summary>
    public static float Along(this Vector2 vector, Direction direction) => direction == Direction.Vertical ? vector.Y : vector.X;

    public static Vector2 WithAlong(this Vector2 vector, Direction direction, float value) =>
        direction == Direction.Vertical ? vector with { Y = value } : vector with { X = value };
}
