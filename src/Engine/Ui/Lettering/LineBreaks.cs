/*
 * Judges a gap by the two characters beside it alone; TextLayout asks this at each gap and picks
 * the line ends.
 */
namespace Engine.Ui;

/// <summary>Where a line may end: Latin between words, Chinese between any two characters, neither beside the wrong punctuation.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = ",.;:!?)]}%，。、；：！？）】》〉」』〕］｝”’…—·～％℃";
    private const string NeverLast = "([{（【《〈「『〔［｛“‘￥";

    public static bool IsWide(int character) =>
        character is (>= 0x2E80 and <= 0x9FFF) or (>= 0xF900 and <= 0xFAFF) or (>= 0xFE30 and <= 0xFF60) or (>= 0x20000 and <= 0x3FFFF);

    public static bool IsBlank(int character) => character is ' ' or '\t' or '\u3000' or '\r' or '\n';

    /// <summary>
    /// A blank never begins a line, so it stays at the end of the one before. "well-known" may
    /// break after its hyphen, "-5" may not.
    /// </summary>
    public static bool Between(int before, int after) =>
        !IsBlank(after) && !IsAmong(after, NeverFirst) && !IsAmong(before, NeverLast)
        && (IsBlank(before) || IsWide(before) || IsWide(after) || (before is '-' or '—' && after is not (>= '0' and <= '9')));

    /// <summary>
    /// Without the range check the cast would cut a larger code point down to an unrelated
    /// character.
    /// </summary>
    private static bool IsAmong(int character, string set) => character <= char.MaxValue && set.Contains((char)character);
}
