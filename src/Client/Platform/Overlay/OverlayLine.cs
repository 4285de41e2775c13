using Engine.Tools;

namespace Client.Platform;

/// <summary>One line of the overlay, <paramref name="above"/> the screen's foot in pixels of a screen of 1080 lines.</summary>
internal sealed class OverlayLine(float above)
{
    private const int TypeSize = 40;

    /// <summary>An empty one is not drawn.</summary>
    public string Text { get; set; } = "";

    public Rect Area { get; private set; } = new(0, Screen.Height - above, 200, 200);

    public TextStyle? Style { get; private set; }

    /// <summary>Without a colour the type stays as it is.</summary>
    public void Place(float rate, Color? color = null)
    {
        Area = new Rect(0, Screen.Height - rate * above, Area.Width * rate, Area.Height * rate);
        Style = color is null ? Style : new TextStyle(color.Value, (int)(rate * TypeSize));
    }

    public void Draw()
    {
        if (Text.Length > 0 && Style is not null)
        {
            Gui.Label(Area, Text, Style);
        }
    }
}
