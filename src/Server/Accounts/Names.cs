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
        _ => ErrorId.None,
    };

    // "|" separates fields in the client's texts, and angle brackets begin their marks. What is invisible could fake another's name.
    private static bool IsShown(Rune letter) => letter.Value is not ('|' or '<' or '>') && letter != Rune.ReplacementChar
        && (letter.Value == ' ' || !Rune.IsWhiteSpace(letter))
        && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned);
}
