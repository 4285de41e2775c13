/*
 * Gives the untyped core of the bus a typed surface. Each overload fixes the delegate type by the
 * number and types of its arguments, then passes key and handler to Add, Remove or Check, or
 * fetches the delegate with Listeners and invokes it. The node variants first join node and name
 * into one key with KeyOf, and from there use the same dictionary as the global ones. Adding,
 * removing and sending under one key must therefore agree on the type arguments.
 */
namespace Client.Framework;

// The same operations for listeners of none to three arguments.
public static partial class Messenger
{
    public delegate void Callback();

    public delegate void Callback<T>(T first);

    public delegate void Callback<T, U>(T first, U second);

    public delegate void Callback<T, U, V>(T first, U second, V third);

    /// <summary>
    /// Adding the same handler twice keeps two entries: one message then calls it twice, and it
    /// takes two removals to be rid of it.
    /// </summary>
    public static void AddGlobalListener(string key, Callback handler) => Add(key, handler);

    public static void AddGlobalListener<T>(string key, Callback<T> handler) => Add(key, handler);

    public static void AddGlobalListener<T, U>(string key, Callback<T, U> handler) => Add(key, handler);

    public static void AddGlobalListener<T, U, V>(string key, Callback<T, U, V> handler) => Add(key, handler);

    /// <summary>
    /// Throws ListenerException when the key has no listeners or has some of another type. A
    /// handler that merely is not among listeners of its own type is passed over in silence.
    /// </summary>
    public static void RemoveGlobalListener(string key, Callback handler) => Remove(key, handler);

    public static void RemoveGlobalListener<T>(string key, Callback<T> handler) => Remove(key, handler);

    public static void RemoveGlobalListener<T, U>(string key, Callback<T, U> handler) => Remove(key, handler);

    public static void RemoveGlobalListener<T, U, V>(string key, Callback<T, U, V> handler) => Remove(key, handler);

    /// <summary>
    /// Unlike removal, it answers false for an unknown key or another listener type, so it can
    /// guard a removal.
    /// </summary>
    public static bool CheckGlobalListener(string key, Callback handler) => Check(key, handler);

    public static bool CheckGlobalListener<T>(string key, Callback<T> handler) => Check(key, handler);

    public static bool CheckGlobalListener<T, U>(string key, Callback<T, U> handler) => Check(key, handler);

    public static bool CheckGlobalListener<T, U, V>(string key, Callback<T, U, V> handler) => Check(key, handler);

    /// <summary>
    /// A delegate never changes once made, so a listener that adds or removes others during the
    /// call affects only later messages. An exception from one listener stops those after it and
    /// reaches the sender.
    /// </summary>
    public static void SendGlobalMsg(string key) => Listeners<Callback>(key)?.Invoke();

    /// <summary>
    /// T is inferred from the argument's static type. With listeners of type Callback&lt;int&gt;,
    /// sending 1L infers long, and Listeners throws BroadcastException instead of converting.
    /// </summary>
    public static void SendGlobalMsg<T>(string key, T first) => Listeners<Callback<T>>(key)?.Invoke(first);

    public static void SendGlobalMsg<T, U>(string key, T first, U second) => Listeners<Callback<T, U>>(key)?.Invoke(first, second);

    public static void SendGlobalMsg<T, U, V>(string key, T first, U second, V third) =>
        Listeners<Callback<T, U, V>>(key)?.Invoke(first, second, third);

    /// <summary>
    /// The handler is stored under the joined key, so removing it takes the same node and the same
    /// name.
    /// </summary>
    public static void AddNodeListener(Node node, string name, Callback handler) => Add(KeyOf(node, name), handler);

    public static void AddNodeListener<T>(Node node, string name, Callback<T> handler) => Add(KeyOf(node, name), handler);

    public static void AddNodeListener<T, U>(Node node, string name, Callback<T, U> handler) => Add(KeyOf(node, name), handler);

    public static void AddNodeListener<T, U, V>(Node node, string name, Callback<T, U, V> handler) => Add(KeyOf(node, name), handler);

    public static void RemoveNodeListener(Node node, string name, Callback handler) => Remove(KeyOf(node, name), handler);

    public static void RemoveNodeListener<T>(Node node, string name, Callback<T> handler) => Remove(KeyOf(node, name), handler);

    public static void RemoveNodeListener<T, U>(Node node, string name, Callback<T, U> handler) => Remove(KeyOf(node, name), handler);

    public static void RemoveNodeListener<T, U, V>(Node node, string name, Callback<T, U, V> handler) =>
        Remove(KeyOf(node, name), handler);

    public static bool CheckNodeListener(Node node, string name, Callback handler) => Check(KeyOf(node, name), handler);

    public static bool CheckNodeListener<T>(Node node, string name, Callback<T> handler) => Check(KeyOf(node, name), handler);

    public static bool CheckNodeListener<T, U>(Node node, string name, Callback<T, U> handler) => Check(KeyOf(node, name), handler);

    public static bool CheckNodeListener<T, U, V>(Node node, string name, Callback<T, U, V> handler) => Check(KeyOf(node, name), handler);

    /// <summary>
    /// Reaches the listeners of this node alone; those added globally under the bare name have
    /// another key and hear nothing.
    /// </summary>
    public static void SendNodeMsg(Node node, string name) => SendGlobalMsg(KeyOf(node, name));

    public static void SendNodeMsg<T>(Node node, string name, T first) => SendGlobalMsg(KeyOf(node, name), first);

    public static void SendNodeMsg<T, U>(Node node, string name, T first, U second) => SendGlobalMsg(KeyOf(node, name), first, second);

    public static void SendNodeMsg<T, U, V>(Node node, string name, T first, U second, V third) =>
        SendGlobalMsg(KeyOf(node, name), first, second, third);
}
