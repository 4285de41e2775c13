namespace Engine.Rendering;

/// <summary>How the screen, which has the render size, is fitted into the window.</summary>
public static class Letterbox
{
    /// <summary>Pixels of the window per pixel of the screen. The interface is drawn at the window's resolution.</summary>
    public static float Scale => MathF.Min(Screen.WindowSize.Width / (float)Screen.Width, Screen.WindowSize.Height / (float)Screen.Height);

    /// <summary>The largest rectangle of that shape, in whole pixels, in the middle of <paramref name="window"/>.</summary>
    public static Rect Fit(Vector2 shape, Vector2 window)
    {
        var size = Vector2.Max(Vector2.One, Vector2.Round(shape * MathF.Min(window.X / shape.X, window.Y / shape.Y)));
        return new Rect(MathF.Floor((window.X - size.X) / 2), MathF.Floor((window.Y - size.Y) / 2), size.X, size.Y);
    }

    /// <summary>From pixels of a window of that size, counted from its top left, to the screen's.</summary>
    public static Vector2 ToScreen(Vector2 point, Vector2 window)
    {
        var area = Fit(Screen.Size, window);
        return (new Vector2(point.X, window.Y - point.Y) - area.Min) / area.Size * Screen.Size;
    }

    /// <summary>The way back.</summary>
    public static Vector2 ToWindow(Vector2 point, Vector2 window)
    {
        var area = Fit(Screen.Size, window);
        var place = area.Min + point / Screen.Size * area.Size;
        return place with { Y = window.Y - place.Y };
    }
}
