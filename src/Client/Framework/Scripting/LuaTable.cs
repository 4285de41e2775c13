/*
 * Reads a script table through its kept reference. Access goes through Read, which pushes the
 * table, lets a callback convert what it needs and restores the stack's height, so callbacks
 * needn't pop. After release Read gives the default, which makes the length 0 and an item null.
 */
namespace LuaLayer;

/// <summary>A script table, read without its metatable. Numbers come as doubles; a released table is empty.</summary>
public sealed class LuaTable : LuaReference
{
    internal LuaTable(LuaStack stack, int index) : base(stack, index)
    {
    }

    public int Length => Read(0, static (stack, _) => stack.LengthOf(-1));

    /// <summary>Positions count from 1.</summary>
    public object? this[int position] => Read(position, Field);

    public object? this[string name] => Read(name, Field);

    /// <summary>
    /// Takes the length once; a nil item becomes null.
    /// </summary>
    public object?[] ToArray() => [.. Enumerable.Range(1, Length).Select(position => this[position])];

    /// <summary>Every key with its value, in no particular order.</summary>
    public IReadOnlyList<(object Key, object? Value)> Pairs() => Read(0, static (stack, _) =>
    {
        List<(object, object?)> pairs = [];
        int table = stack.Top;
        for (stack.PushNil(); LuaApi.lua_next(stack.Thread, table) != 0; stack.Pop())
        {
            // The key lies just above the table and the value above the key, which the pop leaves
            // for lua_next.
            pairs.Add((stack.ToObject(table + 1)!, stack.ToObject(table + 2)));
        }

        return pairs;
    }) ?? [];

    private static object? Field<TKey>(LuaStack stack, TKey key)
    {
        stack.Push(key);
        // The key is on top, so the table is at -2; the value then replaces the key.
        LuaApi.lua_rawget(stack.Thread, -2);
        return stack.ToObject(stack.Top);
    }

    private TResult? Read<TKey, TResult>(TKey key, Func<LuaStack, TKey, TResult> read)
    {
        if (!IsAlive)
        {
            return default;
        }

        var stack = State.Stack;
        int top = stack.Top;
        stack.PushKept(Key);
        var result = read(stack, key);
        stack.Top = top;
        return result;
    }
}
