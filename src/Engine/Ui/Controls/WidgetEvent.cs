using System.Reflection;

namespace Engine.Ui;

/// <summary>A listener that a template sets: a public method, without parameters or with the event's value.</summary>
public sealed class TemplateCall
{
    /// <summary>The first component of this node that has the method is called.</summary>
    public Node? Target { get; set; }

    public string Method { get; set; } = "";

    internal void Invoke(params object?[] values)
    {
        if (Target.Alive() is not { } target)
        {
            return;
        }

        Type[] types = [.. values.Select(value => value?.GetType() ?? typeof(object))];
        foreach (var component in target.GetComponents<Component>())
        {
            if ((component.GetType().GetMethod(Method, types) ?? component.GetType().GetMethod(Method, [])) is { } method)
            {
                object?[] arguments = method.GetParameters().Length > 0 ? values : [];
                Guard.Run(component, () => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, arguments, null));
                return;
            }
        }

        Log.Error($"No component of {target.Path} has a method \"{Method}\".");
    }
}

/// <summary>
/// A widget's event. The template's listeners come first, are taken over by copies, and outlast <see cref="Clear"/>;
/// those added at run time do neither.
/// </summary>
public sealed class WidgetEvent
{
    private Action? _listeners;

    public List<TemplateCall> Calls { get; set; } = [];

    public void Add(Action listener) => _listeners += listener;

    public void Remove(Action listener) => _listeners -= listener;

    /// <summary>Removes every run-time listener.</summary>
    public void Clear() => _listeners = null;

    public void Raise()
    {
        Calls.ForEach(static call => call.Invoke());
        Guard.Raise(_listeners);
    }
}

/// <inheritdoc cref="WidgetEvent"/>
public sealed class WidgetEvent<T>
{
    private Action<T>? _listeners;

    public List<TemplateCall> Calls { get; set; } = [];

    public void Add(Action<T> listener) => _listeners += listener;

    public void Remove(Action<T> listener) => _listeners -= listener;

    /// <summary>Removes every run-time listener.</summary>
    public void Clear() => _listeners = null;

    public void Raise(T value)
    {
        foreach (var call in Calls)
        {
            call.Invoke(value);
        }

        Guard.Raise(_listeners, value);
    }
}
