namespace LuaLayer;

internal enum MemberKind
{
    Method,
    Getter,
    Setter,
    Adder,
    Remover,
}

/// <summary>What the generated code tells about one type: the members that it declares itself.</summary>
/// <param name="isGlobal">False for a base class that is only known through its exported heirs.</param>
internal sealed class ExportedClass(Type type, bool isGlobal)
{
    public Type Type => type;

    public bool IsGlobal => isGlobal;

    public List<Overload> Overloads { get; } = [];

    public void Add(MemberKind kind, bool isStatic, string name, Parameter[] parameters, HostFunction call) =>
        Overloads.Add(new(kind, isStatic, name, parameters, call));
}
