/*
 * Declares the calls into LuaJIT on which the stack and the function wrappers are built. Arguments
 * and results travel over the stack of the given thread: a positive index counts from the bottom,
 * a negative one from the top, so -1 is the topmost value. The caller keeps the balance, since a
 * push or pop happens as each function defines it and nothing here checks it. Load brings the
 * library into the process's global scope, so it must run before a script loads a C module.
 */
using System.Runtime.InteropServices;

namespace LuaLayer;

/// <summary>
/// The values are LuaJIT's own type tags, returned by lua_type without conversion, so their order
/// and the gap before CData must stay. None means that the index holds no value at all.
/// </summary>
internal enum LuaType
{
    None = -1,
    Nil,
    Boolean,
    LightUserdata,
    Number,
    String,
    Table,
    Function,
    Userdata,
    Thread,
    CData = 10,
}

/// <summary>
/// The part of LuaJIT's C interface that can't raise a script error, which would unwind through managed frames:
/// tables are touched raw only, and code runs under <c>lua_pcall</c> only.
/// What allocates may run finalizers, which call back; everything else skips the runtime's transition.
/// </summary>
internal static unsafe partial class LuaApi
{
    /// <summary>
    /// Pseudo-indices: they go where a stack index is expected but name a place outside the stack.
    /// </summary>
    public const int Registry = -10000;
    public const int Globals = -10002;
    public const int FirstUpvalue = -10003;
    public const int Collect = 2;
    public const int CountKilobytes = 3;

    private const string Library = "libluajit-5.1.so.2";
    /// <summary>
    /// On Linux this is the sum of RTLD_NOW, 2, and RTLD_GLOBAL, 0x100.
    /// </summary>
    private const int BindNowAndGlobally = 0x102;

    /// <summary>C modules are not linked against LuaJIT: they expect its symbols in the process's global scope.</summary>
    public static void Load()
    {
        // The handle is not kept or closed, so the library stays loaded until the process ends.
        if (dlopen(Library, BindNowAndGlobally) == 0)
        {
            throw new DllNotFoundException($"{Library} is missing: please install the package libluajit-5.1-2.");
        }
    }

    [LibraryImport(Library)]
    public static partial nint luaL_newstate();

    [LibraryImport(Library)]
    public static partial void luaL_openlibs(nint l);

    [LibraryImport(Library)]
    public static partial void lua_close(nint l);

    [LibraryImport(Library)]
    public static partial int lua_gc(nint l, int what, int data);

    /// <summary>
    /// Compiles without running. It leaves the function on the stack and returns zero, or leaves an
    /// error text and returns another number.
    /// </summary>
    [LibraryImport(Library)]
    public static partial int luaL_loadbuffer(nint l, byte* code, nint length, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);

    /// <summary>
    /// Takes the arguments and the function below them off the stack. Zero means that the results
    /// lie there instead; otherwise a single error value does, whatever number of results was asked
    /// for.
    /// </summary>
    [LibraryImport(Library)]
    public static partial int lua_pcall(nint l, int arguments, int results, int handler);

    /// <summary>
    /// LuaJIT copies the bytes, so the buffer may be reused at once.
    /// </summary>
    [LibraryImport(Library)]
    public static partial void lua_pushlstring(nint l, byte* bytes, nint length);

    /// <summary>
    /// Pops the given number of values and ties them to the closure, which finds the first at
    /// FirstUpvalue.
    /// </summary>
    [LibraryImport(Library)]
    public static partial void lua_pushcclosure(nint l, delegate* unmanaged<nint, int> function, int upvalues);

    [LibraryImport(Library)]
    public static partial void lua_createtable(nint l, int items, int fields);

    [LibraryImport(Library)]
    public static partial void* lua_newuserdata(nint l, nint size);

    /// <summary>
    /// A further import may carry SuppressGCTransition only if it is short, does not block and
    /// can't call back into managed code.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial int lua_gettop(nint l);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_settop(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_remove(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial LuaType lua_type(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial int lua_toboolean(nint l, int index);

    /// <summary>
    /// Gives zero for what is not a number, so check the type first where zero has a meaning.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial double lua_tonumber(nint l, int index);

    /// <summary>
    /// For strings only: a number would be turned into a string in place, which allocates. The
    /// bytes belong to LuaJIT and hold only while the string is referenced there.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial byte* lua_tolstring(nint l, int indexOfString, nint* length);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void* lua_topointer(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial nint lua_objlen(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_pushnil(nint l);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_pushboolean(nint l, int value);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_pushnumber(nint l, double value);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_pushvalue(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_rawget(nint l, int table);

    /// <summary>
    /// Expects the value on top and the key below it and pops both. A nil or NaN key raises an
    /// error, so the caller must sort these out.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_rawset(nint l, int table);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_rawgeti(nint l, int table, int position);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void lua_rawseti(nint l, int table, int position);

    /// <summary>
    /// Replaces the key on top by the next key and its value; at the end it pops the key, pushes
    /// nothing and returns zero. A walk starts with nil as the key.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial int lua_next(nint l, int table);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial int lua_getmetatable(nint l, int index);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial int lua_setmetatable(nint l, int index);

    /// <summary>
    /// Pops the value and returns the integer under which the table now holds it; luaL_unref frees
    /// that integer for reuse.
    /// </summary>
    [LibraryImport(Library), SuppressGCTransition]
    public static partial int luaL_ref(nint l, int table);

    [LibraryImport(Library), SuppressGCTransition]
    public static partial void luaL_unref(nint l, int table, int reference);

    [LibraryImport("libdl.so.2", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string file, int mode);
}
