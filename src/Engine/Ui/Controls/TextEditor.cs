/*
 * Keeps the text, caret and mark of one edited line and changes them by keystroke. Apply chooses
 * the action, and the text changes only in Insert, which replaces what lies between Caret and
 * Mark; deleting, cutting and SetText first set that range and then call it. Both ends are char
 * offsets from 0 to Text.Length, and equal ends mean that nothing is selected.
 */
using System.Globalization;
using System.Text;
using Engine.Interaction;

namespace Engine.Ui;

/// <summary>One line of text with a caret and a selection, and what the keyboard does to them.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Mark { get; private set; }

    /// <summary>In characters; 0 sets none.</summary>
    public int Limit { get; set; }

    /// <summary>Nothing is copied out of it, and it gives no hint of its words.</summary>
    public bool IsSecret { get; set; }

    public int SelectionStart => Math.Min(Caret, Mark);

    public int SelectionEnd => Math.Max(Caret, Mark);

    public void SetText(string text)
    {
        SelectAll();
        Insert(text);
    }

    public void SelectAll() => (Mark, Caret) = (0, Text.Length);

    public void SelectWord()
    {
        // The mark is sought from the new caret: in "one two" a caret at 5 goes to 7, and the mark
        // from there to 4.
        Caret = WordEdge(Caret, 1);
        Mark = WordEdge(Caret, -1);
    }

    public void MoveCaret(int to, bool selecting)
    {
        Caret = Math.Clamp(to, 0, Text.Length);
        Mark = selecting ? Mark : Caret;
    }

    /// <summary>Replaces the selection with as much of the text as the limit allows; control characters are left out.</summary>
    public void Insert(string text)
    {
        string rest = Text.Remove(SelectionStart, SelectionEnd - SelectionStart);
        // The limit counts runes, so a surrogate pair uses up one. If the rest is already longer
        // than the limit, room is negative and Take yields nothing.
        int room = Limit > 0 ? Limit - rest.EnumerateRunes().Count() : int.MaxValue;
        string taken = string.Concat(text.EnumerateRunes().Where(rune => !Rune.IsControl(rune)).Take(room));
        Text = rest.Insert(SelectionStart, taken);
        MoveCaret(SelectionStart + taken.Length, selecting: false);
    }

    /// <summary>False for a key that means nothing here.</summary>
    public bool Apply(Keystroke stroke)
    {
        switch (stroke)
        {
            case { Key: Key.None }:
                Insert(stroke.Text);
                break;
            // A plain arrow only drops the selection, at its left or right edge. This must come
            // before the next case, which would step on from the caret.
            case { Key: Key.Left or Key.Right, Shift: false, Control: false } when Caret != Mark:
                MoveCaret(stroke.Key == Key.Left ? SelectionStart : SelectionEnd, selecting: false);
                break;
            case { Key: Key.Left or Key.Right }:
                MoveCaret(Next(stroke.Key == Key.Left ? -1 : 1, stroke.Control), stroke.Shift);
                break;
            case { Key: Key.Home or Key.End }:
                MoveCaret(stroke.Key == Key.Home ? 0 : Text.Length, stroke.Shift);
                break;
            case { Key: Key.Backspace or Key.Delete }:
                // With nothing selected the caret moves and Mark stays, which makes the selection
                // that Insert then removes.
                Caret = Caret == Mark ? Next(stroke.Key == Key.Backspace ? -1 : 1, stroke.Control) : Caret;
                Insert("");
                break;
            case { Key: Key.A, Control: true }:
                SelectAll();
                break;
            case { Key: Key.C or Key.X, Control: true }:
                Copy(cut: stroke.Key == Key.X);
                break;
            case { Key: Key.V, Control: true } or { Key: Key.Insert, Shift: true }:
                Insert(Clipboard.Text);
                break;
            default:
                // The blank comes as typed text; its key must not submit.
                return stroke.Key == Key.Space;
        }

        return true;
    }

    private void Copy(bool cut)
    {
        if (!IsSecret && Caret != Mark)
        {
            Clipboard.Text = Text[SelectionStart..SelectionEnd];
            if (cut)
            {
                Insert("");
            }
        }
    }

    private int Next(int direction, bool byWord)
    {
        if (byWord)
        {
            // To the right from 3 in "one, two", Skip reaches 5 and WordEdge then 8.
            return WordEdge(Skip(Caret, direction, letters: false), direction);
        }

        int next = direction > 0 ? Caret + StringInfo.GetNextTextElementLength(Text.AsSpan(Caret)) : 0;
        // Text elements are measured forwards only, so a step back walks from the start and keeps
        // the last edge before the caret.
        for (int edge = 0; direction < 0 && edge < Caret; edge += StringInfo.GetNextTextElementLength(Text.AsSpan(edge)))
        {
            next = edge;
        }

        return next;
    }

    private int WordEdge(int from, int direction) => IsSecret ? (direction > 0 ? Text.Length : 0) : Skip(from, direction, letters: true);

    private int Skip(int from, int direction, bool letters)
    {
        // Beyond either end the lookup gives '\0', which stops the loop; Insert lets no such
        // character into the text. Both halves of a surrogate pair count as letters, so no word
        // edge falls between them.
        while (Text.ElementAtOrDefault(direction > 0 ? from : from - 1) is not '\0' and var next
            && (char.IsLetterOrDigit(next) || char.IsSurrogate(next) || next == '_') == letters)
        {
            from += direction;
        }

        return from;
    }
}
