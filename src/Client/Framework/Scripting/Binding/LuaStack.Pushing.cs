/*
 * Converts managed values to script values and pushes them on the thread's stack. Push sends
 * common value types straight to TryPushPlain and the rest to PushObject, which picks a form by
 * the runtime type: a plain value, a kept reference, a class table, a copied table or a handle.
 * Collections are copied item by item through PushObject again, with the depth counted. Each
 * successful push leaves exactly one value on top, on which the table code relies.
 */
using System.Buffers;
using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;
using static LuaLayer.LuaApi;

namespace LuaLayer;

internal readonly unsafe partial struct LuaStack
{
    private const int ShortText = 256;

    public void PushNil() => lua_pushnil(thread);

    public void PushBoolean(bool value) => lua_pushboolean(thread, value ? 1 : 0);

    public void PushNumber(double value) => lua_pushnumber(thread, value);

    /// <summary>
    /// A script number is a double and exact only up to 2^53, so 64-bit integers travel as objects
    /// of their own.
    /// </summary>
    public void PushInt64(long value) => PushBits(state.Prelude.NewInt64, value);

    /// <summary>
    /// The cast keeps the bits: the largest ulong passes as -1 and is read back unsigned.
    /// </summary>
    public void PushUInt64(ulong value) => PushBits(state.Prelude.NewUInt64, (long)value);

    public void PushBytes(ReadOnlySpan<byte> bytes)
    {
        fixed (byte* start = bytes)
        {
            lua_pushlstring(thread, start, bytes.Length);
        }
    }

    /// <summary>
    /// The buffer is not zeroed. That does no harm, as only the part that GetBytes has filled is
    /// pushed.
    /// </summary>
    [SkipLocalsInit]
    public void PushText(string text)
    {
        // The worst case is three bytes for each character and one character more: 84 characters
        // need 255 and fit the stack buffer, 85 need 258 and rent an array.
        int room = Encoding.UTF8.GetMaxByteCount(text.Length);
        byte[]? rented = room > ShortText ? ArrayPool<byte>.Shared.Rent(room) : null;
        Span<byte> bytes = rented ?? stackalloc byte[ShortText];
        PushBytes(bytes[..Encoding.UTF8.GetBytes(text, bytes)]);
        if (rented is not null)
        {
            ArrayPool<byte>.Shared.Return(rented);
        }
    }

    /// <summary>Pushes an empty table and returns its index.</summary>
    public int PushTable(int items = 0, int fields = 0)
    {
        lua_createtable(thread, items, fields);
        return Top;
    }

    /// <summary>Pops a value and the key below it into the table.</summary>
    public void SetField(int table) => lua_rawset(thread, table);

    /// <summary>Pops a value into the table.</summary>
    public void SetItem(int table, int position) => lua_rawseti(thread, table, position);

    /// <summary>Pushes any value; the common value types pass without being boxed.</summary>
    public void Push<T>(T value)
    {
        // The test looks at the static type. An int given as object goes to PushObject, which
        // unpacks it through the ValueType case.
        if (typeof(T).IsValueType && TryPushPlain(value))
        {
            return;
        }

        PushObject(value, 0);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool TryPushPlain<T>(T value)
    {
        switch (value)
        {
            case bool flag:
                PushBoolean(flag);
                return true;
            case int number:
                PushNumber(number);
                return true;
            case float number:
                PushNumber(number);
                return true;
            case double number:
                PushNumber(number);
                return true;
            case long number:
                PushInt64(number);
                return true;
            case ulong number:
                PushUInt64(number);
                return true;
            default:
                return state.Shapes.TryPush(this, value);
        }
    }

    private void PushObject(object? value, int depth)
    {
        // The order of the cases matters: byte[] is also an IList and would become a table of
        // numbers if it were not caught as a string of bytes first.
        switch (value)
        {
            // Scripts see a destroyed engine object or a dead reference as plain nil.
            case null or EngineObject { IsDestroyed: true } or LuaReference { IsAlive: false }:
                PushNil();
                break;
            case string text:
                PushText(text);
                break;
            case LuaReference reference:
                PushKept(reference.Key);
                break;
            case ValueType when TryPushPlain(value):
                break;
            case Enum or byte or sbyte or short or ushort or uint or char or decimal:
                PushNumber(value is char letter ? letter : Convert.ToDouble(value));
                break;
            case byte[] bytes:
                PushBytes(bytes);
                break;
            // The condition does the work: when it holds, the class table is already pushed. An
            // unexported type falls through to a handle.
            case Type type when state.Classes.TryPushClass(this, type):
                break;
            // A copy is cut off from its source: what the script changes in the table does not
            // reach the managed collection. An exported collection type goes as a handle instead.
            case IList or IDictionary when !state.Classes.IsExported(value.GetType()):
                PushCopy((ICollection)value, depth);
                break;
            default:
                state.Handles.Push(this, value);
                break;
        }
    }

    private void PushCopy(ICollection collection, int depth)
    {
        // Stops a list that contains itself before the managed stack overflows. The half-built
        // tables stay on the script stack; HostFunctions.Enter clears them when the exception
        // reaches it.
        if (depth > DeepestNesting)
        {
            throw new ScriptException("the collection is nested too deeply");
        }

        int table = PushTable();
        if (collection is IList list)
        {
            for (int i = 0; i < list.Count; i++)
            {
                PushObject(list[i], depth + 1);
                // Script arrays start at 1. A null item leaves a hole: a, null, c fills only
                // positions 1 and 3.
                SetItem(table, i + 1);
            }

            return;
        }

        foreach (DictionaryEntry entry in (IDictionary)collection)
        {
            PushObject(entry.Key, depth + 1);

            // Nil and NaN as a key would raise a script error.
            if (IsNil(-1) || double.IsNaN(ToNumber(-1)))
            {
                // Reached for instance by a destroyed engine object as key, which was pushed as
                // nil. Its entry is missing from the copy, and the pop restores the balance.
                Pop();
                continue;
            }

            PushObject(entry.Value, depth + 1);
            SetField(table);
        }
    }

    // The C interface can't make a 64-bit integer, so the prelude makes a blank one.
    private void PushBits(int maker, long bits)
    {
        // The maker must return a new object each time, because the bits are written into its
        // memory afterwards; a shared one would change integers that were pushed before.
        PushKept(maker);
        if (lua_pcall(thread, 0, 1, 0) != 0)
        {
            throw new ScriptException(ToText(-1) ?? "no room for a 64-bit integer");
        }

        *(long*)lua_topointer(thread, -1) = bits;
    }
}
