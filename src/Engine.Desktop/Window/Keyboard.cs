/*
 * Translates raylib's keys into the engine's and feeds presses, repeats and typed characters on.
 * Take empties the queue of presses into the Merger, then asks raylib which of the Merger's held
 * keys repeat, and last empties the queue of characters. Two static tables serve the two
 * directions: Keys from raylib to the engine, and Twins back, as several raylib keys can share one
 * engine key.
 */
using Engine.Interaction;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Passes on the keys that the window library has noted.</summary>
internal sealed class Keyboard
{
    private static readonly Dictionary<KeyboardKey, Key> Keys = MapKeys();
    /// <summary>
    /// Static fields are set in textual order, so this must stay below Keys, which it inverts:
    /// Shift leads back to LeftShift and RightShift.
    /// </summary>
    private static readonly Dictionary<Key, KeyboardKey[]> Twins =
        Keys.GroupBy(static pair => pair.Value, static pair => pair.Key).ToDictionary(static keys => keys.Key, static keys => keys.ToArray());

    public KeyMerger Merger { get; } = new(static key => Any(key, static twin => Raylib.IsKeyDown(twin)), TimeProvider.System);

    /// <summary>After the library has taken the system's events, which it forgets when it takes the next.</summary>
    public void Take()
    {
        while (Raylib.GetKeyPressed() is not 0 and var pressed)
        {
            var key = (KeyboardKey)pressed;
            // A key that has no entry still goes on, as the default Key.
            Merger.Press(Keys.GetValueOrDefault(key), Prints(key));
        }

        foreach (var held in Merger.Held)
        {
            if (Any(held, static twin => Raylib.IsKeyPressedRepeat(twin)))
            {
                InputFeed.SetKey(held, true);
            }
        }

        while (Raylib.GetCharPressed() is not 0 and var character)
        {
            Merger.Type(character);
        }
    }

    /// <summary>
    /// The keypad range ends at KpAdd because KpEnter, the next code, prints nothing.
    /// </summary>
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
                // Digits have other names in raylib, so they go by distance: Digit3 is 3 past
                // Digit0 and gives Zero + 3, which is Three.
                keys[KeyboardKey.Zero + (key - Key.Digit0)] = key;
            }
            else if (Enum.TryParse(key.ToString(), out KeyboardKey namesake))
            {
                keys[namesake] = key;
            }
        }

        return keys;
    }

    /// <summary>
    /// The key must have at least one raylib key in Keys, or the lookup throws.
    /// </summary>
    private static bool Any(Key key, Predicate<KeyboardKey> test) => Array.Exists(Twins[key], test);
}
