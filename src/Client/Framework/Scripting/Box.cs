namespace LuaLayer;

/// <summary>
/// Where a parameter takes any object, as the body of a notification does, a script's number arrives as a double and its
/// table as a <see cref="LuaTable"/>. A box arrives as exactly what it holds: <c>Box.Array { "UI_Open", Box.Float(0.5) }</c>.
/// </summary>
[Exported]
public sealed class Box
{
    private Box(object value) => Value = value;

    internal object Value { get; }

    public static Box Int(int value) => new(value);

    public static Box Float(float value) => new(value);

    public static Box Ints(int[] values) => new(values);

    public static Box Floats(float[] values) => new(values);

    public static Box Texts(string[] values) => new(values);

    public static Box Array(object?[] values) => new(values);
}
