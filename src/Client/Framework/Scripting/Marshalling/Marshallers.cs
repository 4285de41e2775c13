/*
 * Shares one marshaller for each simple script type. Plain covers those that match a single Lua
 * type, with a fixed distance and a delegate that reads; AnyMarshaller takes whatever is there,
 * and TypeMarshaller only class tables. Read relies on Distance having accepted the value, so
 * callers must check first.
 */
namespace LuaLayer;

/// <summary>The marshallers of the types that cross by value. The generated code composes the others.</summary>
internal static class Marshallers
{
    public static readonly Marshaller<object?> Any = new AnyMarshaller();

    public static readonly Marshaller<bool> Boolean = Of("boolean", LuaType.Boolean, Fit.Exact, (stack, i) => stack.ToBoolean(i));

    public static readonly Marshaller<string> String = Of("string", LuaType.String, Fit.Exact, (stack, i) => stack.ToText(i)!);

    /// <summary>
    /// One step behind String, so a script string suits a string parameter (0) better than a byte
    /// array (1).
    /// </summary>
    public static readonly Marshaller<byte[]> Bytes = Of("string", LuaType.String, Fit.Close, (stack, i) => stack.ToBytes(i).ToArray());

    public static readonly Marshaller<LuaFunction> LuaFunction =
        Of("function", LuaType.Function, Fit.Exact, (stack, i) => new LuaFunction(stack, i));

    /// <summary>
    /// Ranks behind a class table's match with Type (0) and ahead of a list, which costs at least
    /// 2.
    /// </summary>
    public static readonly Marshaller<LuaTable> LuaTable = Of("table", LuaType.Table, Fit.Close, (stack, i) => new LuaTable(stack, i));

    public static readonly Marshaller<Type> Type = new TypeMarshaller();

    private static Plain<T> Of<T>(string name, LuaType kind, int distance, Func<LuaStack, int, T> read) => new(name, kind, distance, read);

    private sealed class Plain<T>(string name, LuaType kind, int distance, Func<LuaStack, int, T> read) : Marshaller<T>(name)
    {
        // Of two forms that take nil, a script means the one made for scripts.
        public override int NilDistance => typeof(T) == typeof(LuaFunction) ? Fit.Exact : Fit.Close;

        public override int Distance(LuaStack stack, int index, LuaType type) => type == kind ? distance : Fit.None;

        public override T Read(LuaStack stack, int index) => read(stack, index);
    }

    private sealed class AnyMarshaller() : Marshaller<object?>("anything")
    {
        public override int NilDistance => Fit.Converted;

        /// <summary>
        /// At 8 it is a worse fit than an int (0) or a list of ints (2), but a better one than a
        /// typed handler (64).
        /// </summary>
        public override int Distance(LuaStack stack, int index, LuaType type) => Fit.Loose;

        public override object? Read(LuaStack stack, int index) => stack.ToObject(index);
    }

    private sealed class TypeMarshaller() : Marshaller<Type>("class")
    {
        public override int Distance(LuaStack stack, int index, LuaType type) =>
            type == LuaType.Table && stack.State.Classes.TypeAt(stack, index) is not null ? Fit.Exact : Fit.None;

        /// <summary>
        /// Distance has already found the class for an accepted value, hence no null check.
        /// </summary>
        public override Type Read(LuaStack stack, int index) => stack.State.Classes.TypeAt(stack, index)!;
    }
}
