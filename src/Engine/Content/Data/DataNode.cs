using System.Globalization;

namespace Engine.Content;

public enum DataKind
{
    /// <summary>Nothing, "~" or "null".</summary>
    Null,
    Scalar,
    List,
    Map,
}

/// <summary>One entry of a map. The key is a node too, so that a complaint about it has the right line.</summary>
public readonly record struct DataEntry(DataNode KeyNode, DataNode Value)
{
    public string Key => KeyNode.Text;
}

/// <summary>
/// A value of a YAML or JSON file that knows where it stands. Asking it for what it is not throws a <see cref="ContentException"/>.
/// </summary>
public sealed class DataNode
{
    private readonly object? _value;

    internal DataNode(string file, int line, object? value) => (File, Line, _value) = (file, line, value);

    public string File { get; }

    public int Line { get; }

    public DataKind Kind => _value switch
    {
        null => DataKind.Null,
        string => DataKind.Scalar,
        List<DataNode> => DataKind.List,
        _ => DataKind.Map,
    };

    public bool IsNull => _value is null;

    public bool IsScalar => _value is string;

    public bool IsList => Kind == DataKind.List;

    public bool IsMap => Kind == DataKind.Map;

    public string Text => _value as string ?? throw Expected("a text");

    public float Float => Number<float>("a number");

    public int Int => Number<int>("a whole number");

    public bool Bool => _value switch
    {
        "true" => true,
        "false" => false,
        _ => throw Expected("true or false"),
    };

    /// <summary>Of a list; none for an empty value.</summary>
    public IReadOnlyList<DataNode> Items => IsNull ? [] : _value as List<DataNode> ?? throw Expected("a list");

    /// <summary>Of a map, in the file's order; none for an empty value.</summary>
    public IReadOnlyList<DataEntry> Entries => IsNull ? [] : _value as List<DataEntry> ?? throw Expected("a map");

    /// <summary>The value of a map's key, or null when the key is absent.</summary>
    public DataNode? this[string key] => Entries.FirstOrDefault(entry => entry.Key == key).Value;

    /// <summary><paramref name="file"/> only serves error messages.</summary>
    public static DataNode Parse(string text, string file) => new YamlReader(text, file).ReadDocument();

    public DataNode Required(string key) => this[key] ?? throw Error($"\"{key}\" is missing.");

    /// <summary>Throws at the first key of this map that is none of these.</summary>
    public void AllowOnly(params string[] keys)
    {
        foreach (var entry in Entries.Where(entry => !keys.Contains(entry.Key)))
        {
            throw entry.KeyNode.Error($"\"{entry.Key}\" is not known here. There are: {string.Join(", ", keys)}.");
        }
    }

    /// <summary>This map less the keys that the caller has dealt with.</summary>
    public DataNode Without(params string[] keys) => new(File, Line, Entries.Where(entry => !keys.Contains(entry.Key)).ToList());

    public ContentException Error(string problem, Exception? cause = null) => new(File, Line, problem, cause);

    public ContentException Expected(string what) => Error($"Expected {what}, found {this}.");

    public override string ToString() => Kind switch
    {
        DataKind.Null => "nothing",
        DataKind.Scalar => $"\"{_value}\"",
        DataKind.List => $"a list of {Items.Count}",
        _ => "a map",
    };

    internal T Number<T>(string what) where T : INumber<T>
    {
        if (_value is string text)
        {
            bool hex = text.StartsWith("0x", StringComparison.Ordinal) && T.One / (T.One + T.One) == T.Zero;
            var style = hex ? NumberStyles.AllowHexSpecifier : NumberStyles.Float;
            if (T.TryParse(text.AsSpan(hex ? 2 : 0), style, CultureInfo.InvariantCulture, out var number))
            {
                return number;
            }
        }

        throw Expected(what);
    }
}
