using System.Globalization;
using System.Text;

namespace Server;

internal static class Names
{
    private const int LongestAccountName = 32;
    private const int LongestCharacterName = 12;

    /// <summary>Names that differ only in case are the same.</summary>
    public static StringComparer Comparer => StringComparer.OrdinalIgnoreCase;

    public static bool IsAccountName(string name) =>
        name.Length is > 0 and <= LongestAccountName && name.All(unit => char.IsLetterOrDigit(unit) || unit is '_' or '-' or '.' or '@');

    public static ErrorId CheckCharacterName(string name) => name switch
    {
        _ when string.IsNullOrWhiteSpace(name) => ErrorId.NameEmpty,
        _ when name.EnumerateRunes().Count() > LongestCharacterName => ErrorId.NameTooLong,
        _ when name != name.Trim() || !name.EnumerateRunes().All(IsShown) => ErrorId.NameInvalid,

        // One spelling for each look: composed letters, none of the wide or styled twins, single spaces.
        _ when !name.IsNormalized(NormalizationForm.FormKC) || name.Contains("  ") || !name.EnumerateRunes().Any(Rune.IsLetterOrDigit) =>
            ErrorId.NameInvalid,
        _ => ErrorId.None,
    };

    // "|" separates fields in the client's texts, and angle brackets begin their marks. What is invisible could fake another's name.
    private static bool IsShown(Rune letter) => letter.Value is not ('|' or '<' or '>') && letter != Rune.ReplacementChar
        && (letter.Value == ' ' || !Rune.IsWhiteSpace(letter))
        && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned
            or UnicodeCategory.PrivateUse)
        && !IsBlank(letter.Value);

    // Unicode's default-ignorable letters and marks, and the empty Braille cell.
    private static bool IsBlank(int letter) => letter is 0x034F or 0x115F or 0x1160 or 0x17B4 or 0x17B5 or (>= 0x180B and <= 0x180F)
        or 0x2800 or 0x3164 or (>= 0xFE00 and <= 0xFE0F) or 0xFFA0 or (>= 0xE0000 and <= 0xE0FFF);
}
