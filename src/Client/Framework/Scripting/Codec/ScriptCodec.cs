/*
 * Lets scripts encode and decode records by name: LayoutOf finds the layout from the first
 * argument, RecordWriter or RecordReader does the work on the second, and each function returns
 * how many results it left on the stack.
 */
using Protocol;

namespace LuaLayer;

/// <summary>The scripts' module "codec": messages as tables, by the same schema from which the message classes are made.</summary>
internal static class ScriptCodec
{
    /// <summary>
    /// Built at the first encode or decode, then shared by both.
    /// </summary>
    private static readonly Lazy<Dictionary<string, RecordLayout>> Layouts = new(() => RecordLayout.Build(MessageCatalog.Schema));

    public static void DefineModule(LuaState state) => state.DefineModule("codec", [("encode", Encode), ("decode", Decode), ("codes", Codes)]);

    private static int Encode(LuaStack stack)
    {
        // Fixes the argument count, so that a missing table is a nil at index 2 and nothing lies
        // above it.
        stack.Top = 2;
        stack.PushBytes(new RecordWriter(stack).Write(LayoutOf(stack), 2));
        return 1;
    }

    private static int Decode(LuaStack stack)
    {
        var bytes = stack.TypeAt(2) == LuaType.String ? stack.ToBytes(2) : throw new ScriptException($"takes a string, got {stack.Describe(2)}");
        new RecordReader(stack, bytes).Push(LayoutOf(stack));
        return 1;
    }

    private static int Codes(LuaStack stack)
    {
        stack.Push(MessageCatalog.Schema.Codes.ToDictionary());
        return 1;
    }

    private static RecordLayout LayoutOf(LuaStack stack) =>
        Layouts.Value.GetValueOrDefault(stack.ToText(1) ?? "") ?? throw new ScriptException($"there is no record '{stack.ToText(1)}'");
}
