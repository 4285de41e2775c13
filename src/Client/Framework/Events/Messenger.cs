/*
 * Maps each text key to one combined delegate and does the untyped work behind the public
 * overloads. Add and Remove replace the stored delegate, Check searches it, and Listeners casts it
 * back to the type the sender expects. The dictionary and the list of lasting keys live together
 * in a State taken from Services, and Cleanup empties the first except for the keys named in the
 * second.
 */
namespace Client.Framework;

public sealed class ListenerException(string message) : Exception(message);

public sealed class BroadcastException(string message) : Exception(message);

/// <summary>
/// Direct, typed signals between components, for everybody or for one node. Listeners live for one scene.
/// Misuse throws, so a destroy hook checks before it removes: the bus may have been emptied already.
/// </summary>
public static partial class Messenger
{
    /// <summary>All listeners of a key are of one type.</summary>
    public static Dictionary<string, Delegate?> EventDict => Services.Get<State>().Events;

    /// <summary>Keys that survive <see cref="Cleanup"/>.</summary>
    public static List<string> PermanentMessages => Services.Get<State>().Permanent;

    /// <summary>
    /// A lasting key keeps its whole list of listeners. The keys to drop are copied to an array
    /// first, so the loop does not walk the dictionary it is removing from.
    /// </summary>
    public static void Cleanup()
    {
        foreach (string key in EventDict.Keys.Except(PermanentMessages).ToArray())
        {
            EventDict.Remove(key);
        }
    }

    /// <summary>
    /// For example, "CombatSkillOn" and an InstanceId of 42 give "CombatSkillOn42".
    /// </summary>
    private static string KeyOf(Node node, string name) => $"{name}{node.InstanceId}";

    private static void Add(string key, Delegate handler)
    {
        // Null means that this is the first listener, and its type then binds the later ones.
        var listeners = EventDict.GetValueOrDefault(key);
        if (listeners is not null && listeners.GetType() != handler.GetType())
        {
            throw new ListenerException(
                $"Attempting to add listener with inconsistent signature for event type {key}. Current listeners have type {NameOf(listeners)} and listener being added has type {NameOf(handler)}");
        }

        EventDict[key] = Delegate.Combine(listeners, handler);
    }

    private static void Remove(string key, Delegate handler)
    {
        if (!EventDict.TryGetValue(key, out var listeners))
        {
            throw new ListenerException(
                $"Attempting to remove listener for type \"{key}\" but Messenger doesn't know about this event type.");
        }

        if (listeners is null)
        {
            throw new ListenerException($"Attempting to remove listener with for event type \"{key}\" but current listener is null.");
        }

        if (listeners.GetType() != handler.GetType())
        {
            throw new ListenerException(
                $"Attempting to remove listener with inconsistent signature for event type {key}. Current listeners have type {NameOf(listeners)} and listener being removed has type {NameOf(handler)}");
        }

        // Delegate.Remove takes out the last matching entry and returns null when none remain. The
        // key then goes too, which frees it for listeners of another type and makes a further
        // removal throw.
        if ((EventDict[key] = Delegate.Remove(listeners, handler)) is null)
        {
            EventDict.Remove(key);
        }
    }

    /// <summary>
    /// Delegates compare by target and method, so a fresh delegate for the same method of the same
    /// object is found.
    /// </summary>
    private static bool Check(string key, Delegate handler) =>
        EventDict.GetValueOrDefault(key)?.GetInvocationList().Contains(handler) == true;

    /// <summary>
    /// No listeners is a normal case and gives null; only listeners of another type throw.
    /// </summary>
    private static T? Listeners<T>(string key) where T : Delegate => EventDict.GetValueOrDefault(key) switch
    {
        null => null,
        T matching => matching,
        _ => throw new BroadcastException($"Broadcasting message \"{key}\" but listeners have a different signature than the broadcaster."),
    };

    // With the argument types, since those are what usually differs.
    private static string NameOf(Delegate handler) => handler.GetType().GenericTypeArguments is [_, ..] arguments
        ? $"Callback<{string.Join(", ", arguments.Select(type => type.Name))}>"
        : "Callback";

    private sealed class State
    {
        public Dictionary<string, Delegate?> Events { get; } = [];

        public List<string> Permanent { get; } = [];
    }
}
