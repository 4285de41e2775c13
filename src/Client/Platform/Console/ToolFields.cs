using System.Globalization;
using ImGuiNET;

namespace Client.Platform;

/// <summary>The text fields of the developer tools.</summary>
internal static class ToolFields
{
    private const int Longest = 64;

    public static void Text(string id, ref string text, float width)
    {
        ImGui.SetNextItemWidth(width);
        ImGui.InputText("##" + id, ref text, Longest);
    }

    public static void Digits(string id, ref string text, float width)
    {
        ImGui.SetNextItemWidth(width);
        ImGui.InputText("##" + id, ref text, Longest, ImGuiInputTextFlags.CharsDecimal);
        text = string.Concat(text.Where(char.IsAsciiDigit));
    }

    /// <summary>Null for an empty field, and for a number that is too large.</summary>
    public static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : null;
}
