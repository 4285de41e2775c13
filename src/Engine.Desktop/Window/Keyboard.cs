using Engine.Interaction;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The window library queues pressed keys and typed characters apart; this reports them in the order in which they came.</summary>
internal sealed class Keyboard
{
    private static readonly Dictionary<KeyboardKey, Key> Keys = MapKeys();

    private readonly List<KeyboardKey> _held = [];
    private readonly Queue<KeyboardKey> _pressed = new();
    private readonly Queue<int> _typed = new();
    private readonly CompositionWatch _composition = new(TimeProvider.System);
    private bool _controlIsFresh;

    /// <summary>A click ends whatever an input method has begun.</summary>
    public void NoteClick() => _composition.End();

    /// <summary>After the library has taken the system's events, which it forgets when it takes the next.</summary>
    public void Take()
    {
        while (Raylib.GetKeyPressed() is not 0 and var key)
        {
            _pressed.Enqueue((KeyboardKey)key);
        }

        foreach (var held in _held)
        {
            if (Raylib.IsKeyPressedRepeat(held))
            {
                InputFeed.SetKey(Keys[held], true);
            }
        }

        while (Raylib.GetCharPressed() is not 0 and var character)
        {
            _typed.Enqueue(character);

            // A letter that the input method has handed back came before the keys that are waiting.
            if (character < 128)
            {
                _composition.End();
            }
        }
    }

    /// <summary>Does nothing when no press is left: a repeating key is no new one.</summary>
    public void ReportNextPress()
    {
        if (!_pressed.TryDequeue(out var pressed))
        {
            return;
        }

        var key = Keys.GetValueOrDefault(pressed);

        // A key that is struck with Control types nothing.
        bool types = Prints(pressed) && _typed.Count > 0 && !_controlIsFresh;
        if (types)
        {
            ReportReleases();
        }

        if (key != Key.None && (types || HoldsModifier() || !_composition.Takes(key)))
        {
            Press(pressed, key);
        }

        if (types)
        {
            TypeNext();
        }

        _controlIsFresh = key == Key.Control || (_controlIsFresh && key is Key.Shift or Key.Alt);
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

    private static bool Prints(KeyboardKey key) =>
        key is (>= KeyboardKey.Space and <= KeyboardKey.Grave) or (>= KeyboardKey.Kp0 and <= KeyboardKey.KpAdd);

    private static Dictionary<KeyboardKey, Key> MapKeys()
    {
        Dictionary<KeyboardKey, Key> keys = new()
        {
            [KeyboardKey.KpEnter] = Key.Enter,
            [KeyboardKey.LeftShift] = Key.Shift,
            [KeyboardKey.RightShift] = Key.Shift,
            [KeyboardKey.LeftControl] = Key.Control,
            [KeyboardKey.RightControl] = Key.Control,
            [KeyboardKey.LeftAlt] = Key.Alt,
            [KeyboardKey.RightAlt] = Key.Alt,
        };
        foreach (var key in Enum.GetValues<Key>())
        {
            if (key is >= Key.Digit0 and <= Key.Digit9)
            {
                keys[KeyboardKey.Zero + (key - Key.Digit0)] = key;
            }
            else if (Enum.TryParse(key.ToString(), out KeyboardKey namesake))
            {
                keys[namesake] = key;
            }
        }

        return keys;
    }

    private bool HoldsModifier() => _held.Exists(static held => Keys[held] is Key.Control or Key.Alt);

    private void Press(KeyboardKey pressed, Key key)
    {
        if (_held.Remove(pressed))
        {
            InputFeed.SetKey(key, false);
        }

        _held.Add(pressed);
        InputFeed.SetKey(key, true);
    }

    private void ReportReleases()
    {
        for (int i = _held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyUp(_held[i]))
            {
                InputFeed.SetKey(Keys[_held[i]], false);
                _held.RemoveAt(i);
            }
        }
    }

    private void TypeNext()
    {
        _composition.End();
        InputFeed.Type(char.ConvertFromUtf32(_typed.Dequeue()));
    }
}
