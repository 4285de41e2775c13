namespace Engine.Ui;

/// <summary>Follows the marks <c>&lt;color=#RRGGBB[AA]&gt;</c>, <c>&lt;color=name&gt;</c> and their ends. Anything else is text.</summary>
internal readonly ref struct RichText(List<Color> open)
{
    private const string Opening = "<color=";
    private const string Closing = "</color>";

    public Color? Color => open.Count > 0 ? open[^1] : null;

    /// <summary>The length of the mark with which the text begins; 0 when there is none.</summary>
    public int Read(ReadOnlySpan<char> text)
    {
        if (open.Count > 0 && text.StartsWith(Closing, StringComparison.OrdinalIgnoreCase))
        {
            open.RemoveAt(open.Count - 1);
            return Closing.Length;
        }

        if (text.StartsWith(Opening, StringComparison.OrdinalIgnoreCase) && text.IndexOf('>') is > 0 and var end
            && Engine.Color.TryParse(text[Opening.Length..end].Trim('"'), out var color))
        {
            open.Add(color);
            return end + 1;
        }

        return 0;
    }
}
