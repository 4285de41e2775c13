namespace Engine.Interaction;

/// <summary>
/// For a host whose window reports keys even when an input method has used them, so that Backspace within an unfinished word
/// would also delete a finished one. Letters that have typed nothing for a moment are taken for such a word.
/// </summary>
public sealed class CompositionWatch(TimeProvider clock)
{
    // An input method hands a letter that it does not want back within this time.
    private static readonly TimeSpan Reply = TimeSpan.FromMilliseconds(60);

    private int _letters;
    private long _firstLetterAt;

    /// <summary>Text has come, or the user has clicked: no word is open.</summary>
    public void End() => _letters = 0;

    /// <summary>For every key that goes down without a modifier and types nothing. True when it was the input method's.</summary>
    public bool Takes(Key key)
    {
        if (key is >= Key.A and <= Key.Z && _letters++ == 0)
        {
            _firstLetterAt = clock.GetTimestamp();
        }

        bool edits = key is Key.Backspace or Key.Delete or Key.Enter or Key.Escape or Key.Tab or Key.Left or Key.Right or Key.Up or Key.Down;
        if (!edits || _letters == 0 || clock.GetElapsedTime(_firstLetterAt) < Reply)
        {
            return false;
        }

        _letters = key switch { Key.Backspace => _letters - 1, Key.Enter or Key.Escape => 0, _ => _letters };
        return true;
    }
}
