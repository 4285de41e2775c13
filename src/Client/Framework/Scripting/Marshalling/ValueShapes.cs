/*
 * Converts small float structs to Lua tables and back. Learn has to run before any other use: for
 * each shape it keeps a reference to the metatable, which pushing attaches, and its address, by
 * which reading recognises a table. In both directions the value travels as a Vector4, whose
 * components follow the order of the shape's field names. ShapeMarshaller offers one struct type
 * to the marshalling layer, using the same recognition to decide whether a table fits.
 */
using System.Runtime.CompilerServices;
using System.Text;

namespace LuaLayer;

/// <summary>Vectors, rotations, colours and rectangles: up to four floats, which scripts hold as tables with a known metatable.</summary>
internal sealed class ValueShapes
{
    /// <summary>
    /// The position of a name is the component it uses, so in Rect "width" is Z and "height" is W.
    /// The order must agree with TryPush and with the box function.
    /// </summary>
    private readonly Shape[] _shapes =
    [
        new(typeof(Vector3), "x y z", v => v.AsVector3()),
        new(typeof(Vector2), "x y", v => v.AsVector2()),
        new(typeof(Color), "r g b a", v => Color.FromVector(v)),
        new(typeof(Quaternion), "x y z w", v => v.AsQuaternion()),
        new(typeof(Vector4), "x y z w", v => v),
        new(typeof(Rect), "x y width height", v => new Rect(v.X, v.Y, v.Z, v.W)),
    ];

    /// <summary>The prelude's global of each name is also its metatable.</summary>
    public void Learn(LuaStack stack)
    {
        foreach (var shape in _shapes)
        {
            // The type's own name is the key, so Vector3 looks up the global "Vector3".
            stack.PushField(LuaApi.Globals, Encoding.UTF8.GetBytes(shape.Type.Name));
            (shape.Metatable, shape.Address) = (stack.Keep(-1), stack.AddressOf(-1));
            stack.Pop();
        }
    }

    /// <summary>
    /// Matches the runtime type. On true one new table is left on top of the stack; on false, also
    /// for null, nothing has been pushed.
    /// </summary>
    public bool TryPush<T>(LuaStack stack, T value) => value switch
    {
        Vector3 vector => Push<Vector3>(stack, vector.AsVector4()),
        Vector2 vector => Push<Vector2>(stack, vector.AsVector4()),
        Color color => Push<Color>(stack, color.ToVector()),
        Quaternion rotation => Push<Quaternion>(stack, rotation.AsVector4()),
        Vector4 vector => Push<Vector4>(stack, vector),
        Rect rect => Push<Rect>(stack, new(rect.X, rect.Y, rect.Width, rect.Height)),
        _ => false,
    };

    public Type? TypeAt(LuaStack stack, int table) => ShapeAt(stack, table)?.Type;

    /// <summary>Null for a table of no shape.</summary>
    public object? Read(LuaStack stack, int table) => ShapeAt(stack, table) is { } shape ? shape.Box(Floats(stack, table, shape)) : null;

    /// <summary>
    /// Avoids the boxing of the other Read. The table's shape must already be known to be T, as
    /// Distance establishes.
    /// </summary>
    public T Read<T>(LuaStack stack, int table) where T : struct
    {
        var floats = Floats(stack, table, ShapeAt(stack, table)!);
        // Reinterprets the leading bytes of the Vector4 as T, so T must store its floats in the
        // order of the shape's names and be no larger than four of them.
        return Unsafe.As<Vector4, T>(ref floats);
    }

    private static Vector4 Floats(LuaStack stack, int table, Shape shape)
    {
        // Turns an index relative to the top into an absolute one, which pushes cannot shift: with
        // a top of 5, -1 becomes 5 and -2 becomes 4.
        int index = table < 0 ? stack.Top + table + 1 : table;
        // Components without a field stay 0, such as Z and W of a Vector2.
        Vector4 floats = default;
        for (int i = 0; i < shape.Fields.Length; i++)
        {
            stack.PushField(index, shape.Fields[i]);
            floats[i] = (float)stack.ToNumber(-1);
            stack.Pop();
        }

        return floats;
    }

    private bool Push<T>(LuaStack stack, Vector4 floats)
    {
        var shape = Array.Find(_shapes, static shape => shape.Type == typeof(T))!;
        int table = stack.PushTable(fields: shape.Fields.Length);
        for (int i = 0; i < shape.Fields.Length; i++)
        {
            stack.PushBytes(shape.Fields[i]);
            stack.PushNumber(floats[i]);
            stack.SetField(table);
        }

        // Setting the metatable pops it again, so only the finished table remains.
        stack.PushKept(shape.Metatable);
        LuaApi.lua_setmetatable(stack.Thread, table);
        return true;
    }

    private Shape? ShapeAt(LuaStack stack, int table)
    {
        // A result of 0 means that nothing was pushed, so this path must not pop.
        if (LuaApi.lua_getmetatable(stack.Thread, table) == 0)
        {
            return null;
        }

        nint address = stack.AddressOf(-1);
        stack.Pop();
        foreach (var shape in _shapes)
        {
            if (shape.Address == address)
            {
                return shape;
            }
        }

        return null;
    }

    private sealed class Shape(Type type, string fields, Func<Vector4, object> box)
    {
        public Type Type => type;

        public byte[][] Fields { get; } = [.. fields.Split(' ').Select(Encoding.UTF8.GetBytes)];

        public Func<Vector4, object> Box => box;

        public int Metatable { get; set; }

        public nint Address { get; set; }
    }
}

internal sealed class ShapeMarshaller<T>() : Marshaller<T>(typeof(T).Name) where T : struct
{
    /// <summary>
    /// The metatable decides, not the fields: Quaternion and Vector4 both have x, y, z and w, yet
    /// neither is accepted for the other.
    /// </summary>
    public override int Distance(LuaStack stack, int index, LuaType type) =>
        type == LuaType.Table && stack.State.Shapes.TypeAt(stack, index) == typeof(T) ? Fit.Exact : Fit.None;

    public override T Read(LuaStack stack, int index) => stack.State.Shapes.Read<T>(stack, index);
}
