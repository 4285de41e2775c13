using System.Runtime.InteropServices;

namespace Engine.Interaction;

/// <summary>
/// For a host whose window queues pressed keys and typed characters apart: reports them to the <see cref="InputFeed"/> in the
/// order in which they came.
/// </summary>
public sealed class KeyMerger(Func<Key, bool> isDown, TimeProvider clock)
{
    private readonly Queue<(Key Key, bool Prints)> _pressed = new();
    private readonly Queue<int> _typed = new();
    private readonly List<Key> _held = [];
    private readonly CompositionWatch _composition = new(clock);
    private bool _controlIsFresh;

    public ReadOnlySpan<Key> Held => CollectionsMarshal.AsSpan(_held);

    /// <summary><see cref="Key.None"/> stands for keys that can only print.</summary>
    public void Press(Key key, bool prints) => _pressed.Enqueue((key, prints));

    public void Type(int character)
    {
        _typed.Enqueue(character);

        // A letter that the input method has handed back came before the keys that are waiting.
        if (character < 128)
        {
            _composition.End();
        }
    }

    /// <summary>A click ends whatever an input method has begun.</summary>
    public void NoteClick() => _composition.End();

    /// <summary>Without word from the system whether Control was down, it is taken to have been if it went down just before.</summary>
    public void ReportNextPress(bool? withControl = null)
    {
        if (!_pressed.TryDequeue(out var next))
        {
            return;
        }

        // A key that is struck with Control types nothing.
        bool types = next.Prints && _typed.Count > 0 && !(withControl ?? _controlIsFresh);
        if (types)
        {
            ReportReleases();
        }

        if (withControl == false)
        {
            Release(Key.Control);
        }

        if (next.Key != Key.None && (types || HoldsModifier() || !_composition.Takes(next.Key)))
        {
            Release(next.Key);
            _held.Add(next.Key);
            InputFeed.SetKey(next.Key, true);
        }

        if (types)
        {
            TypeNext();
        }

        _controlIsFresh = next.Key == Key.Control || (_controlIsFresh && next.Key is Key.Shift or Key.Alt);
    }

    public void ReportRest()
    {
        while (_pressed.Count > 0)
        {
            ReportNextPress();
        }

        _controlIsFresh = false;
        ReportReleases();
        while (_typed.Count > 0)
        {
            TypeNext();
        }
    }

    private bool HoldsModifier() => _held.Contains(Key.Control) || _held.Contains(Key.Alt);

    private void ReportReleases()
    {
        for (int i = _held.Count - 1; i >= 0; i--)
        {
            if (!isDown(_held[i]))
            {
                Release(_held[i]);
            }
        }
    }

    private void Release(Key key)
    {
        if (_held.Remove(key))
        {
            InputFeed.SetKey(key, false);
        }
    }

    private void TypeNext()
    {
        _composition.End();
        InputFeed.Type(char.ConvertFromUtf32(_typed.Dequeue()));
    }
}
