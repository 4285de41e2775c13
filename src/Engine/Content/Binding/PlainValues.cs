/*
 * Converts single data nodes to plain .NET values for Binder. Read returns null for a type it does
 * not know, which sends Binder on to its other ways; data that does not fit a known type throws
 * instead. Guess serves members of type object and tries the narrowest reading first: bool, then
 * int, then float, then text, so "3" becomes an int and "3.5" is left for float.
 */
namespace Engine.Content;

/// <summary>How files write numbers, texts, enumerations and the types of the engine's maths.</summary>
internal static class PlainValues
{
    private const string Whole = "a whole number";

    /// <summary>
    /// Looked up by exact type, so a subclass or a nullable type finds nothing here; Binder unwraps
    /// nullables beforehand.
    /// </summary>
    private static readonly Dictionary<Type, Func<DataNode, object>> Readers = new()
    {
        [typeof(string)] = data => data.Text,
        [typeof(bool)] = data => data.Bool,
        [typeof(float)] = data => data.Float,
        [typeof(double)] = data => data.Number<double>("a number"),
        [typeof(int)] = data => data.Int,
        [typeof(uint)] = data => data.Number<uint>($"{Whole} from 0"),
        [typeof(long)] = data => data.Number<long>(Whole),
        [typeof(ulong)] = data => data.Number<ulong>($"{Whole} from 0"),
        [typeof(short)] = data => data.Number<short>($"{Whole} of 16 bits"),
        [typeof(ushort)] = data => data.Number<ushort>($"{Whole} from 0 to 65535"),
        [typeof(byte)] = data => data.Number<byte>($"{Whole} from 0 to 255"),
        [typeof(char)] = data => data.Text is [var only] ? only : throw data.Expected("one character"),
        [typeof(Vector2)] = data => new Vector2(Floats(data, 2)),
        [typeof(Vector3)] = data => new Vector3(Floats(data, 3)),
        [typeof(Vector4)] = data => new Vector4(Floats(data, 4)),
        [typeof(Quaternion)] = data => Rotation(data),
        [typeof(Color)] = data => Colour(data),
        [typeof(Type)] = data => ContentTypes.Find(data.Text, typeof(object), data),
    };

    /// <summary>Null when the type is none of these.</summary>
    public static object? Read(DataNode data, Type type) =>
        type.IsEnum ? Enumerated(data, type) : Readers.GetValueOrDefault(type)?.Invoke(data);

    /// <summary>For members that take anything.</summary>
    public static object Guess(DataNode data) => data.Text switch
    {
        "true" or "false" => data.Bool,
        var text when int.TryParse(text, out int whole) => whole,
        var text when float.TryParse(text, out float number) => number,
        var text => text,
    };

    /// <summary>
    /// One number fills all places: 2 for a Vector3 gives (2, 2, 2). A list must have exactly the
    /// right count.
    /// </summary>
    private static float[] Floats(DataNode data, int count) => data switch
    {
        { IsScalar: true } => [.. Enumerable.Repeat(data.Float, count)],
        { IsList: true } when data.Items.Count == count => [.. data.Items.Select(item => item.Float)],
        _ => throw data.Expected($"{count} numbers, or one for all"),
    };

    /// <summary>
    /// The length decides the meaning: three numbers are Euler angles, four are the quaternion's
    /// own parts.
    /// </summary>
    private static Quaternion Rotation(DataNode data) => data switch
    {
        { IsList: true, Items: [var x, var y, var z] } => Quaternion.Euler(x.Float, y.Float, z.Float),
        { IsList: true, Items: [var x, var y, var z, var w] } => new Quaternion(x.Float, y.Float, z.Float, w.Float),
        _ => throw data.Expected("three angles or the four numbers of a quaternion"),
    };

    /// <summary>
    /// In a pair the first item is read by this method again, so it may be a name or a list itself:
    /// [[1, 0, 0], 0.5] is red at half alpha.
    /// </summary>
    private static Color Colour(DataNode data) => data switch
    {
        { IsScalar: true } when Color.TryParse(data.Text, out var colour) => colour,
        { IsList: true, Items: [var colour, var alpha] } => Colour(colour).WithAlpha(alpha.Float),
        { IsList: true, Items: [var r, var g, var b] } => new Color(r.Float, g.Float, b.Float),
        { IsList: true, Items: [var r, var g, var b, var a] } => new Color(r.Float, g.Float, b.Float, a.Float),
        _ => throw data.Expected("a colour (\"#RRGGBB\" in quotes, a name, [colour, alpha] or [r, g, b, a])"),
    };

    private static object Enumerated(DataNode data, Type type)
    {
        bool flags = type.IsDefined(typeof(FlagsAttribute), inherit: false);
        // Enum.TryParse reads names joined by commas as a combination, so with A = 1 and B = 2 the
        // list [A, B] gives 3. An empty list becomes "0", no flags set.
        string text = flags && data.IsList ? string.Join(',', data.Items.Select(item => item.Text).DefaultIfEmpty("0")) : data.Text;
        // TryParse also accepts bare numbers, so without IsDefined a plain enum would take values
        // that it has no name for. Flags skip that test, because a combination such as 3 need not
        // have a name.
        return Enum.TryParse(type, text, ignoreCase: true, out object? value) && (flags || Enum.IsDefined(type, value))
            ? value
            : throw data.Expected($"one of {string.Join(", ", Enum.GetNames(type))}");
    }
}
