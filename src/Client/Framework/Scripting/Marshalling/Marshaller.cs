namespace LuaLayer;

/// <summary>How well a script value suits a parameter. The distances of a call's arguments add up.</summary>
internal static class Fit
{
    public const int Exact = 0;
    public const int Close = 1;
    public const int Converted = 2;
    public const int Loose = 8;
    public const int None = 1 << 16;
}

/// <summary>Judges script values for one parameter type.</summary>
internal abstract class Marshaller(string name)
{
    /// <summary>The type as error texts call it.</summary>
    public string Name => name;

    /// <summary>For a parameter that may be absent.</summary>
    public virtual int NilDistance => Fit.Close;

    /// <summary>For a value that is present, at a positive index.</summary>
    public abstract int Distance(LuaStack stack, int index, LuaType type);

    public bool Accepts(LuaStack stack, int index) => Distance(stack, index, stack.TypeAt(index)) < Fit.None;
}

internal abstract class Marshaller<T>(string name) : Marshaller(name)
{
    /// <summary>Reads a value that it accepts.</summary>
    public abstract T Read(LuaStack stack, int index);

    public T ReadOr(LuaStack stack, int index, T absent) => stack.IsAbsent(index, stack.TypeAt(index)) ? absent : Read(stack, index);
}
