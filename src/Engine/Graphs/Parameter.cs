using Engine.Content;

namespace Engine.Graphs;

/// <summary>
/// A value of an action that the graph may bind to a variable: "$name" is one of the machine, shared by all its actions,
/// and "$$name" one of all machines. Anything else is the action's own literal.
/// </summary>
public sealed class Parameter<T> : IShortForm<Parameter<T>>, IReadsItself
{
    [Serialized]
    private T _value = default!;

    [Serialized]
    private string? _sharedAs;

    [Transient]
    public T Value
    {
        get => _sharedAs is null ? _value : StateMachine.SharedVariable<T>(_sharedAs)._value;
        set
        {
            (_sharedAs is null ? this : StateMachine.SharedVariable<T>(_sharedAs))._value = value;
            IsSet = true;
        }
    }

    /// <summary>False while neither the constructor, the graph nor an action has given it a value or a variable.</summary>
    [Serialized]
    public bool IsSet { get; private set; }

    public static implicit operator Parameter<T>(T value) => new() { Value = value };

    static Parameter<T> IShortForm<Parameter<T>>.FromShortForm(DataNode data, Binder binder) => data switch
    {
        { IsScalar: true, Text: ['$', '$', .. var name] } => new() { _sharedAs = name, IsSet = true },
        { IsScalar: true, Text: ['$', .. var name] } => GraphScope.Of(binder, data).Variable<T>(name, data),
        _ => binder.Read<T>(data),
    };

    void IReadsItself.Read(DataNode data, Binder binder) => Value = binder.Read<T>(data);
}

/// <summary>An event that an action can send. The default one is no event.</summary>
public readonly record struct GraphEvent(string? Name) : IShortForm<GraphEvent>
{
    public bool IsSet => !string.IsNullOrEmpty(Name);

    public static implicit operator GraphEvent(string? name) => new(name);

    static GraphEvent IShortForm<GraphEvent>.FromShortForm(DataNode data, Binder binder) => GraphScope.Of(binder, data).Event(data);
}
