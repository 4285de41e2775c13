using Engine.Ui;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>How one control's text looks. The skin that all share is <c>ImGui.GetStyle()</c>.</summary>
public sealed record TextStyle(Color Color, int Size);

/// <summary>What the developer tools need beyond ImGui's own windows, groups, fields, tab bars and scroll views.</summary>
public static class Gui
{
    // In bytes. What is longer is cut.
    private const int LongestRun = 8192;

    /// <summary>ImGui measures type by the whole line, which for our face is this many times its characters.</summary>
    private const float LinesPerEm = 1.45f;

    private const ImGuiWindowFlags Bare = ImGuiWindowFlags.NoDecoration | ImGuiWindowFlags.NoMove | ImGuiWindowFlags.NoFocusOnAppearing;

    /// <summary>Controls until the scope's end are laid out inside this rectangle.</summary>
    public static Scope Area(string name, Rect area, bool box = false)
    {
        ImGui.SetNextWindowPos(area.Min);
        ImGui.SetNextWindowSize(area.Size);
        ImGui.PushStyleVar(ImGuiStyleVar.WindowPadding, box ? ImGui.GetStyle().WindowPadding : Vector2.Zero);
        ImGui.Begin(name, box ? Bare : Bare | ImGuiWindowFlags.NoBackground);
        ImGui.PopStyleVar();
        return new Scope(ImGui.End);
    }

    /// <summary>Controls until the scope's end have this type.</summary>
    public static Scope Styled(TextStyle style)
    {
        var font = FontFor(style);
        font.Scale = style.Size * LinesPerEm / font.FontSize;
        ImGui.PushFont(font);
        ImGui.PushStyleColor(ImGuiCol.Text, style.Color.Pack());
        return new Scope(static () =>
        {
            ImGui.GetFont().Scale = 1;
            ImGui.PopStyleColor();
            ImGui.PopFont();
        });
    }

    /// <summary>A line of rich text at the rectangle's top left, with a shadow that sets it off from the game. It takes no clicks.</summary>
    public static void Label(Rect area, string text, TextStyle style)
    {
        var (font, size, pen) = (FontFor(style), style.Size * LinesPerEm, area.Min);
        using var _ = ListPool<Color>.Rent(out var open);
        for (var rest = text.AsSpan(); TakeRun(ref rest, new RichText(open), out var run, out var color);)
        {
            Draw(run, font, size, pen + new Vector2(2), Color.Black);
            pen.X += Draw(run, font, size, pen, color ?? style.Color);
        }
    }

    /// <summary>Rich text in the running layout.</summary>
    public static void Label(string text, Color? color = null)
    {
        using var _ = ListPool<Color>.Rent(out var open);
        for (var rest = text.AsSpan(); TakeRun(ref rest, new RichText(open), out var run, out var runColor);)
        {
            ImGui.PushStyleColor(ImGuiCol.Text, (runColor ?? color)?.Pack() ?? ImGui.GetColorU32(ImGuiCol.Text));
            Write(run);
            ImGui.PopStyleColor();
            ImGui.SameLine(0, 0);
        }

        ImGui.NewLine();
    }

    public static bool Button(Rect area, string text)
    {
        var size = Vector2.Max(area.Size, ImGui.CalcTextSize(text) + 2 * ImGui.GetStyle().FramePadding);
        using var _ = Area(text, area with { Width = size.X, Height = size.Y });
        return ImGui.Button(text, size);
    }

    /// <summary>A button in the running layout, with rich text.</summary>
    public static bool Button(string text, Vector2 size)
    {
        bool pressed = ImGui.Button("##" + text, size);
        var (runs, width) = (new List<(string Text, Color? Color)>(), 0f);
        using var _ = ListPool<Color>.Rent(out var open);
        for (var rest = text.AsSpan(); TakeRun(ref rest, new RichText(open), out var run, out var color);)
        {
            runs.Add((run.ToString(), color));
            width += ImGui.CalcTextSize(runs[^1].Text).X;
        }

        var pen = (ImGui.GetItemRectMin() + ImGui.GetItemRectMax() - new Vector2(width, ImGui.GetTextLineHeight())) / 2;
        foreach (var (run, color) in runs)
        {
            ImGui.GetWindowDrawList().AddText(pen, color?.Pack() ?? ImGui.GetColorU32(ImGuiCol.Text), run);
            pen.X += ImGui.CalcTextSize(run).X;
        }

        return pressed;
    }

    /// <summary>Rows of equal buttons of which one is chosen; returns the choice.</summary>
    public static int SelectionGrid(int chosen, IReadOnlyList<string> captions, int columns, float height = 0) =>
        ButtonGrid(captions, i => i == chosen, columns, height) is >= 0 and var pressed ? pressed : chosen;

    /// <summary>Rows of equal buttons; returns the one that was pressed, or -1.</summary>
    public static int ButtonGrid(IReadOnlyList<string> captions, Func<int, bool> isLit, int columns, float height = 0)
    {
        float width = (ImGui.GetContentRegionAvail().X - (columns - 1) * ImGui.GetStyle().ItemSpacing.X) / columns;
        int choice = -1;
        for (int i = 0; i < captions.Count; i++)
        {
            if (i % columns > 0)
            {
                ImGui.SameLine();
            }

            ImGui.PushStyleColor(ImGuiCol.Button, ImGui.GetColorU32(isLit(i) ? ImGuiCol.ButtonActive : ImGuiCol.Button));
            ImGui.PushID(i);
            choice = Button(captions[i], new Vector2(width, height)) ? i : choice;
            ImGui.PopID();
            ImGui.PopStyleColor();
        }

        return choice;
    }

    private static ImFontPtr FontFor(TextStyle style)
    {
        var fonts = ImGui.GetIO().Fonts.Fonts;
        return style.Size * LinesPerEm > fonts[0].FontSize ? fonts[fonts.Size - 1] : fonts[0];
    }

    /// <summary>Cuts off the next stretch of one colour; false when none is left.</summary>
    private static bool TakeRun(ref ReadOnlySpan<char> rest, scoped RichText marks, out ReadOnlySpan<char> run, out Color? color)
    {
        while (marks.Read(rest) is > 0 and var mark)
        {
            rest = rest[mark..];
        }

        color = marks.Color;
        int length = 0, endMark = 0;
        while (length < rest.Length && (endMark = marks.Read(rest[length..])) == 0)
        {
            length++;
        }

        run = rest[..length];
        rest = rest[(length + endMark)..];
        return length > 0;
    }

    public readonly struct Scope(Action end) : IDisposable
    {
        public void Dispose() => end();
    }

    // The wrapper takes only strings, so runs go to the library as bytes: a tool's frame is to allocate nothing.
    private static unsafe float Draw(ReadOnlySpan<char> run, ImFontPtr font, float size, Vector2 pen, Color color)
    {
        byte* start = stackalloc byte[LongestRun];
        byte* end = Encode(run, start);
        Vector2 extent;
        ImGuiNative.ImDrawList_AddText_FontPtr(ImGui.GetBackgroundDrawList(), font, size, pen, color.Pack(), start, end, 0, null);
        ImGuiNative.ImFont_CalcTextSizeA(&extent, font, size, float.MaxValue, 0, start, end, null);
        return extent.X;
    }

    private static unsafe void Write(ReadOnlySpan<char> run)
    {
        byte* start = stackalloc byte[LongestRun];
        ImGuiNative.igTextUnformatted(start, Encode(run, start));
    }

    private static unsafe byte* Encode(ReadOnlySpan<char> run, byte* start)
    {
        System.Text.Unicode.Utf8.FromUtf16(run, new(start, LongestRun), out _, out int length);
        return start + length;
    }
}
