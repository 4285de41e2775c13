using System.Text;
using static LuaLayer.LuaApi;

namespace LuaLayer;

/// <summary>The value stack of one script thread. This half reads it.</summary>
internal readonly unsafe partial struct LuaStack(LuaState state, nint thread)
{
    /// <summary>Deeper tables are taken to contain themselves.</summary>
    public const int DeepestNesting = 32;

    public LuaState State => state;

    public nint Thread => thread;

    public int Top
    {
        get => lua_gettop(thread);
        set => lua_settop(thread, value);
    }

    public LuaType TypeAt(int index) => lua_type(thread, index);

    public bool IsNil(int index) => TypeAt(index) <= LuaType.Nil;

    public void Pop(int count = 1) => lua_settop(thread, -count - 1);

    public bool ToBoolean(int index) => lua_toboolean(thread, index) != 0;

    public double ToNumber(int index) => lua_tonumber(thread, index);

    /// <summary>The bits of a 64-bit integer, or a number cut to one.</summary>
    public long ToInt64(int index) => TypeAt(index) == LuaType.CData ? *(long*)lua_topointer(thread, index) : (long)ToNumber(index);

    /// <summary>Of a string; valid while it stays on the stack.</summary>
    public ReadOnlySpan<byte> ToBytes(int index)
    {
        nint length;
        byte* bytes = lua_tolstring(thread, index, &length);
        return new(bytes, (int)length);
    }

    public string? ToText(int index) => TypeAt(index) == LuaType.String ? Encoding.UTF8.GetString(ToBytes(index)) : null;

    /// <summary>The identity of a table or function.</summary>
    public nint AddressOf(int index) => (nint)lua_topointer(thread, index);

    public int LengthOf(int table) => (int)lua_objlen(thread, table);

    /// <summary>The object that a handle stands for, or its <see cref="Remains"/>; null for any other value.</summary>
    public object? ToHandled(int index) => state.Handles.Find(this, index);

    /// <summary>Nil, or a destroyed object.</summary>
    public bool IsAbsent(int index, LuaType type) => type <= LuaType.Nil || (type == LuaType.Userdata && ToHandled(index) is Remains);

    /// <summary>The object of an instance member, which the overload's choice has checked.</summary>
    public T Self<T>() => (T)ToHandled(1)!;

    /// <summary>Any value in its natural form: numbers as doubles, tables and functions as references, the destroyed as null.</summary>
    public object? ToObject(int index) => TypeAt(index) switch
    {
        LuaType.None or LuaType.Nil => null,
        LuaType.Boolean => ToBoolean(index),
        LuaType.Number => ToNumber(index),
        LuaType.String => ToText(index),
        LuaType.Function => new LuaFunction(this, index),
        LuaType.Table => state.Shapes.Read(this, index) ?? new LuaTable(this, index),
        LuaType.CData => IsUnsigned(index) ? (ulong)ToInt64(index) : (object)ToInt64(index),
        _ => ToHandled(index) switch
        {
            null => new LuaReference(this, index),
            Box box => box.Value,
            Remains => null,
            var handled => handled,
        },
    };

    /// <summary>What a script's author would call the value, for error texts.</summary>
    public string Describe(int index) => TypeAt(index) switch
    {
        LuaType.None => "nil",
        LuaType.Number => $"number {ToNumber(index)}",
        LuaType.CData => "64-bit integer",
        LuaType.Userdata when ToHandled(index) is { } handled => handled is Remains ? $"{handled}" : handled.GetType().Name,
        var type => type.ToString().ToLowerInvariant(),
    };

    /// <summary>Pushes a table's field. Like every operation on a table here, it needs an index that a push does not move.</summary>
    public LuaType PushField(int table, ReadOnlySpan<byte> name)
    {
        PushBytes(name);
        lua_rawget(thread, table);
        return TypeAt(-1);
    }

    public void PushItem(int table, int position) => lua_rawgeti(thread, table, position);

    /// <summary>Keeps the value from the collector and returns its key in the registry.</summary>
    public int Keep(int index)
    {
        lua_pushvalue(thread, index);
        return luaL_ref(thread, Registry);
    }

    public void PushKept(int key) => lua_rawgeti(thread, Registry, key);

    private bool IsUnsigned(int index)
    {
        int value = index < 0 ? Top + index + 1 : index;
        PushKept(state.Prelude.IsUnsigned);
        lua_pushvalue(thread, value);
        bool unsigned = lua_pcall(thread, 1, 1, 0) == 0 && ToBoolean(-1);
        Pop();
        return unsigned;
    }
}
