/*
 * Measure turns the text into letters with advances, and Break groups them into lines and sets
 * their X. Break can run again at other widths without a new Measure, but must follow each one,
 * since Measure leaves the old lines standing. Lines join without gaps: each starts where the one
 * before ended, and a '\n' belongs to the line it ends.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.Ui;

/// <summary>A character that is shown. <see cref="Index"/> is its place in the text; lengths are ems.</summary>
internal record struct Letter(int Character, int Index, int Glyph, float Advance, Color? Color)
{
    /// <summary>From the beginning of its line.</summary>
    public float X { get; set; }

    /// <summary>Moves the glyph alone, not its neighbours.</summary>
    public Vector2 Shift { get; init; }
}

/// <summary>The letters from <see cref="Start"/> up to <see cref="End"/>; blanks at the end do not count as width.</summary>
internal readonly record struct TextLine(int Start, int End, float Width);

/// <summary>Measures a text and breaks it into lines, in ems, so that one measuring serves every size.</summary>
internal sealed class TextLayout
{
    private const int KernedBelow = 0x250;
    /// <summary>
    /// Keeps rounding in the summed advances from breaking a line that fits exactly.
    /// </summary>
    private const float Slack = 0.001f;

    private readonly List<Letter> _letters = [];
    private readonly List<TextLine> _lines = [];

    /// <summary>
    /// A view of the list's own storage; do not hold it while letters are added.
    /// </summary>
    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(_letters);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    /// <summary>Of the widest line.</summary>
    public float Width { get; private set; }

    /// <summary>A word was too long for a line and had to be cut.</summary>
    public bool CutsAWord { get; private set; }

    public void Measure(ReadOnlySpan<char> text, FontFace face, bool rich)
    {
        using var _ = ListPool<Color>.Rent(out var colors);
        var marks = new RichText(colors);
        bool western = WesternForms.Suit(text);
        _letters.Clear();
        for (int index = 0, length; index < text.Length; index += length)
        {
            // A mark adds no letter but still moves the index on, so Letter.Index counts places in
            // the text with its marks.
            length = rich && text[index] == '<' ? marks.Read(text[index..]) : 0;
            if (length == 0)
            {
                // A surrogate pair gives one letter and a length of 2; a lone surrogate gives the
                // replacement character and 1, so the loop always advances.
                Rune.DecodeFromUtf16(text[index..], out var rune, out length);
                Append(rune.Value, index, face, marks.Color);
                _letters[^1] = western ? WesternForms.Apply(_letters[^1], face) : _letters[^1];
            }
        }
    }

    public void Break(float width)
    {
        _lines.Clear();
        CutsAWord = false;
        int start = 0;
        // Runs once even without letters, so there is at least one line, which Text relies on when
        // it reads the first.
        do
        {
            int end = FindEnd(start, width + Slack);
            start = AddLine(FindCompany(start, end, width + Slack), end);
        }
        while (start < _letters.Count);

        // "a\n" ends with its first line; the caret and the height still need the empty one after
        // it.
        if (_letters is [.., { Character: '\n' }])
        {
            AddLine(start, start);
        }

        Width = 0;
        foreach (var line in _lines)
        {
            Width = MathF.Max(Width, line.Width);
        }
    }

    private void Append(int character, int index, FontFace face, Color? color)
    {
        var (glyph, advance) = face.Find(character < ' ' ? ' ' : character);
        // Kerning belongs to the gap, so it goes into the advance of the letter on the left, which
        // is already in the list.
        if (character < KernedBelow && _letters is [.., { Character: >= ' ' and < KernedBelow } last])
        {
            _letters[^1] = last with { Advance = last.Advance + face.Kerning(last.Glyph, glyph) };
        }

        _letters.Add(new(character, index, glyph, character is '\n' or '\r' ? 0 : advance, color));
    }

    private int FindEnd(int start, float width)
    {
        var letters = Letters;
        int lastChance = start;
        float x = 0;
        for (int i = start; i < letters.Length; i++)
        {
            int character = letters[i].Character;
            if (character == '\n')
            {
                return i + 1;
            }

            if (i > start && LineBreaks.Between(letters[i - 1].Character, character))
            {
                lastChance = i;
            }

            x += letters[i].Advance;
            // Blanks may hang over the edge. With letters and blanks of 1 em and a width of 5, "ab
            // cd ef" breaks before the "e", and the blank after "cd" does not count. The first
            // letter is taken however wide it is, or Break would never end.
            if (x > width && i > start && !LineBreaks.IsBlank(character))
            {
                CutsAWord |= lastChance == start;
                return lastChance > start ? lastChance : i;
            }
        }

        return letters.Length;
    }

    // A word that would stand alone on a paragraph's last line gets others from the line before.
    private int FindCompany(int start, int end, float width)
    {
        var letters = Letters;
        // An empty range occurs only without letters, where the first test holds and keeps the
        // index from going below 0.
        bool isLast = end == letters.Length || letters[end - 1].Character == '\n';
        if (!isLast || _lines is not [.., var before] || letters[start - 1].Character == '\n' || HasCompany(start, end))
        {
            return start;
        }

        float x = 0;
        foreach (var letter in letters[start..end])
        {
            x += letter.Advance;
        }

        // Walks back into the line before, leaving it at least one letter, while the last line
        // still fits. At width 8, "aa bb cc / dd" becomes "aa bb / cc dd".
        for (int i = start - 1; i > before.Start && (x += letters[i].Advance) <= width; i--)
        {
            if (LineBreaks.Between(letters[i - 1].Character, letters[i].Character) && HasCompany(i, end))
            {
                // The line before must not end up with a lone word in turn; then both stay as they
                // were.
                if (HasCompany(before.Start, i))
                {
                    // The line before is replaced by a shorter one, whose end is the new start for
                    // the line that Break is about to add.
                    _lines.RemoveAt(_lines.Count - 1);
                    return AddLine(before.Start, i);
                }

                break;
            }
        }

        return start;
    }

    // Most Chinese words have two characters.
    private bool HasCompany(int start, int end)
    {
        var letters = Letters;
        // Counts the break places needed inside the range: two after a wide first character, so
        // two Chinese characters still count as alone and three do not.
        int places = start < end && LineBreaks.IsWide(letters[start].Character) ? 2 : 1;
        for (int i = start + 1; i < end && places > 0; i++)
        {
            places -= LineBreaks.Between(letters[i - 1].Character, letters[i].Character) ? 1 : 0;
        }

        return places == 0;
    }

    private int AddLine(int start, int end)
    {
        float x = 0, width = 0;
        foreach (ref var letter in CollectionsMarshal.AsSpan(_letters)[start..end])
        {
            letter.X = x;
            x += letter.Advance;
            // Width catches up with x at the next visible letter, so blanks within the line count
            // and those at its end do not.
            width = LineBreaks.IsBlank(letter.Character) ? width : x;
        }

        _lines.Add(new(start, end, width));
        return end;
    }
}
