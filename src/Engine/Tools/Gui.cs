using Engine.Ui;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>How one control's text looks. The skin that all share is <c>ImGui.GetStyle()</c>.</summary>
public sealed record TextStyle(Color Color, int Size);

/// <summary>What the developer tools need beyond ImGui's own windows, groups, fields, tab bars and scroll views.</summary>
public static class Gui
{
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
        return new Scope(() =>
        {
            font.Scale = 1;
            ImGui.PopStyleColor();
            ImGui.PopFont();
        });
    }

    /// <summary>A line of rich text at the rectangle's top left. It takes no clicks.</summary>
    public static void Label(Rect area, string text, TextStyle style)
    {
        var (font, size, pen) = (FontFor(style), style.Size * LinesPerEm, area.Min);
        foreach (var (run, color) in Runs(text, style.Color))
        {
            ImGui.GetBackgroundDrawList().AddText(font, size, pen, color.Pack(), run);
            pen.X += font.CalcTextSizeA(size, float.MaxValue, 0, run).X;
        }
    }

    /// <summary>Rich text in the running layout.</summary>
    public static void Label(string text, Color? color = null)
    {
        foreach (var (run, runColor) in Runs(text, color ?? Color.Unpack(ImGui.GetColorU32(ImGuiCol.Text))))
        {
            ImGui.PushStyleColor(ImGuiCol.Text, runColor.Pack());
            ImGui.TextUnformatted(run);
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

    /// <summary>Rows of equal buttons of which one is chosen; returns the choice.</summary>
    public static int SelectionGrid(int chosen, IReadOnlyList<string> captions, int columns, float height = 0)
    {
        float width = (ImGui.GetContentRegionAvail().X - (columns - 1) * ImGui.GetStyle().ItemSpacing.X) / columns;
        int choice = chosen;
        for (int i = 0; i < captions.Count; i++)
        {
            if (i % columns > 0)
            {
                ImGui.SameLine();
            }

            ImGui.PushStyleColor(ImGuiCol.Button, ImGui.GetColorU32(i == chosen ? ImGuiCol.ButtonActive : ImGuiCol.Button));
            choice = ImGui.Button($"{captions[i]}##{i}", new Vector2(width, height)) ? i : choice;
            ImGui.PopStyleColor();
        }

        return choice;
    }

    private static ImFontPtr FontFor(TextStyle style)
    {
        var fonts = ImGui.GetIO().Fonts.Fonts;
        return style.Size * LinesPerEm > fonts[0].FontSize ? fonts[fonts.Size - 1] : fonts[0];
    }

    private static List<(string Run, Color Color)> Runs(string text, Color plain)
    {
        var marks = new RichText([]);
        List<(string, Color)> runs = [];
        for (int start = 0, end = 0; end <= text.Length;)
        {
            var color = marks.Color ?? plain;
            int mark = end < text.Length ? marks.Read(text.AsSpan(end)) : 1;
            if (mark > 0 && end > start)
            {
                runs.Add((text[start..end], color));
            }

            end += Math.Max(mark, 1);
            start = mark > 0 ? end : start;
        }

        return runs;
    }

    public readonly struct Scope(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
