/*
 * Maps each event name to one combined delegate and invokes it synchronously. The public overloads
 * only fix the delegate type; Add, Remove and Find do the work. The first action under a name
 * settles its signature until the last one is removed. After that, adding or removing an action
 * that does not fit throws, while triggering with arguments that do not fit calls nothing.
 */
namespace LuaLayer;

/// <summary>Named events for actions of none to four arguments. Unlike <see cref="Messenger"/>, it outlives scenes.</summary>
public sealed class EventDispatch : Singleton<EventDispatch>
{
    public Dictionary<string, Delegate> Events { get; } = [];

    public void AddEvent(string name, Action action) => Add(name, action);

    public void AddEvent<T1>(string name, Action<T1> action) => Add(name, action);

    public void AddEvent<T1, T2>(string name, Action<T1, T2> action) => Add(name, action);

    public void AddEvent<T1, T2, T3>(string name, Action<T1, T2, T3> action) => Add(name, action);

    public void AddEvent<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4> action) => Add(name, action);

    public void RemoveEvent(string name, Action? action) => Remove(name, action);

    public void RemoveEvent<T1>(string name, Action<T1>? action) => Remove(name, action);

    public void RemoveEvent<T1, T2>(string name, Action<T1, T2>? action) => Remove(name, action);

    public void RemoveEvent<T1, T2, T3>(string name, Action<T1, T2, T3>? action) => Remove(name, action);

    public void RemoveEvent<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4>? action) => Remove(name, action);

    public void TriggerEvent(string name) => Find<Action>(name)?.Invoke();

    /// <summary>
    /// The type comes from the argument as the caller declares it: passing 1 looks for an Action of
    /// int and misses an Action of float.
    /// </summary>
    public void TriggerEvent<T1>(string name, T1 first) => Find<Action<T1>>(name)?.Invoke(first);

    public void TriggerEvent<T1, T2>(string name, T1 first, T2 second) => Find<Action<T1, T2>>(name)?.Invoke(first, second);

    public void TriggerEvent<T1, T2, T3>(string name, T1 first, T2 second, T3 third) =>
        Find<Action<T1, T2, T3>>(name)?.Invoke(first, second, third);

    public void TriggerEvent<T1, T2, T3, T4>(string name, T1 first, T2 second, T3 third, T4 fourth) =>
        Find<Action<T1, T2, T3, T4>>(name)?.Invoke(first, second, third, fourth);

    /// <summary>
    /// Null for an unknown name and for a delegate of another type alike.
    /// </summary>
    private T? Find<T>(string name) where T : Delegate => Events.GetValueOrDefault(name) as T;

    /// <summary>
    /// New actions run last, and an action added twice runs twice.
    /// </summary>
    private void Add<T>(string name, T action) where T : Delegate => Events[name] = Delegate.Combine(Matching<T>(name), action);

    private void Remove<T>(string name, T? action) where T : Delegate
    {
        if (action is null)
        {
            return;
        }

        // Takes off one occurrence, the last. When none is left the name is dropped and may take
        // another signature.
        if (Delegate.Remove(Matching<T>(name), action) is { } rest)
        {
            Events[name] = rest;
        }
        else
        {
            Events.Remove(name);
        }
    }

    /// <summary>
    /// Unlike Find, tells the two cases apart: an unknown name gives null, a wrong type throws.
    /// </summary>
    private T? Matching<T>(string name) where T : Delegate =>
        Events.ContainsKey(name) ? Find<T>(name) ?? throw new InvalidOperationException("EventDispatch evt type is null") : null;
}
