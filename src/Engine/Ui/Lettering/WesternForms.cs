namespace Engine.Ui;

/// <summary>
/// The fonts draw some punctuation the Chinese way: a whole em wide, or in the middle of the line.
/// In a text without Chinese it is set as a Western reader expects.
/// </summary>
internal static class WesternForms
{
    public static bool Suit(ReadOnlySpan<char> text) => !text.ContainsAnyInRange('\u2E80', '\uFF60');

    public static Letter Apply(Letter letter, FontFace face) => letter.Character switch
    {
        '‘' or '’' => DrawnAs('\'', letter, face),
        '“' or '”' => DrawnAs('"', letter, face),
        '…' => letter with { Shift = new(0, -0.32f) },
        '•' => letter with { Shift = new(-0.25f, 0), Advance = 0.5f },
        _ => letter,
    };

    private static Letter DrawnAs(char other, Letter letter, FontFace face)
    {
        var (glyph, advance) = face.Find(other);
        return letter with { Glyph = glyph, Advance = advance };
    }
}
