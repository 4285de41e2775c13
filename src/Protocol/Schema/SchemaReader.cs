/*
 * Turns .proto text into a MessageSchema, line by line. Read uses a single reader for all files,
 * so names, codes and references are checked across them, and ReadLine picks a handler by the
 * line's pattern and by whether a message is open. Type names are looked up only after the last
 * file. The first fault ends the reading through Require, which puts the file and line held in
 * _place before the message.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Protocol;

/// <summary>
/// Reads the part of proto2 that the schema uses: flat messages, one field a line, the code in a comment behind the opening line.
/// Whatever else it meets is a <see cref="FormatException"/> in the form of a compiler's error, so nothing is left out unnoticed.
/// </summary>
public sealed partial class SchemaReader
{
    private readonly Dictionary<string, RecordSchema> _records = [];
    private readonly Dictionary<string, short> _codes = [];
    /// <summary>
    /// Fields that name a record, kept with their place until all files are read, since the record
    /// may be declared later.
    /// </summary>
    private readonly List<(string Place, string Type)> _references = [];
    /// <summary>
    /// Null between messages; otherwise the same list that the open RecordSchema holds, so what is
    /// added or sorted here shows there.
    /// </summary>
    private List<FieldSchema>? _openFields;
    private string _place = "";

    private SchemaReader()
    {
    }

    public static MessageSchema Read(IEnumerable<(string Name, string Text)> files)
    {
        var reader = new SchemaReader();
        foreach (var (name, text) in files)
        {
            foreach (var (index, line) in text.Split('\n').Index())
            {
                reader._place = $"{name}({index + 1})";
                // Trimming also removes the carriage return that a Windows line end leaves after
                // the split.
                reader.ReadLine(line.Trim());
            }

            reader.Require(reader._openFields is null, "the last message is not closed");
        }

        foreach (var (place, type) in reader._references)
        {
            // Goes back to the line of the use, so that the error does not point at the last line
            // read.
            reader._place = place;
            reader.Require(reader._records.ContainsKey(type), $"there is no type {type}");
        }

        return new MessageSchema([.. reader._records.Values], reader._codes);
    }

    private void ReadLine(string line)
    {
        if (_openFields is null && Opening().Match(line) is { Success: true } opening)
        {
            Open(opening.Groups);
        }
        else if (_openFields is not null && Field().Match(line) is { Success: true } field)
        {
            AddField(_openFields, field.Groups);
        }
        else if (_openFields is not null && line == "}")
        {
            _openFields.Sort((a, b) => a.Tag.CompareTo(b.Tag));
            _openFields = null;
        }
        else if (BareCode().Match(line) is { Success: true } bare)
        {
            // Tested before Ignored, which accepts any comment and would drop the code unnoticed.
            AddCode(bare.Groups);
        }
        else
        {
            Require(Ignored().IsMatch(line), $"cannot read \"{line}\"");
        }
    }

    private void Open(GroupCollection parts)
    {
        string name = parts["name"].Value;
        List<FieldSchema> fields = [];
        Require(!_records.ContainsKey(name), $"{name} is declared twice");
        _records[name] = new RecordSchema(name, parts["code"].Success ? AddCode(parts) : null, fields);
        // "message Ping {} // 7" closes on its own line: it gets code 7 and no fields, and nothing
        // stays open.
        _openFields = parts["closed"].Success ? null : fields;
    }

    private short AddCode(GroupCollection parts)
    {
        // 32767 still passes; 32768 does not fit a short and is refused.
        Require(short.TryParse(parts["code"].Value, CultureInfo.InvariantCulture, out short code), "a code has 15 bits");
        Require(!_codes.ContainsValue(code), $"code {code} is used twice");
        return _codes[parts["name"].Value] = code;
    }

    private void AddField(List<FieldSchema> fields, GroupCollection parts)
    {
        var field = new FieldSchema(
            int.Parse(parts["tag"].Value, CultureInfo.InvariantCulture),
            parts["name"].Value,
            Enum.Parse<FieldLabel>(parts["label"].Value, ignoreCase: true),
            parts["type"].Value,
            parts["default"].Success ? parts["default"].Value : null);
        Require(fields.All(other => other.Tag != field.Tag), $"tag {field.Tag} is used twice");
        fields.Add(field);
        if (field.IsRecord)
        {
            _references.Add((_place, field.Type));
        }
    }

    private void Require(bool condition, string otherwise)
    {
        if (!condition)
        {
            throw new FormatException($"{_place}: error SCHEMA: {otherwise}");
        }
    }

    [GeneratedRegex(@"^message (?<name>\w+) \{(?<closed>\})?( // (?<code>\d+))?$")]
    private static partial Regex Opening();

    /// <summary>
    /// "optional int32 id = 3 [default = 5];" gives tag 3 and default 5. At most eight digits keep
    /// the tag within an int.
    /// </summary>
    [GeneratedRegex(@"^(?<label>required|optional|repeated) (?<type>\w+) (?<name>\w+) = (?<tag>\d{1,8})"
        + @"( \[default = (?<default>.+)\])?;( //.*)?$")]
    private static partial Regex Field();

    [GeneratedRegex(@"^// (?<name>(C2S|S2C)_\w+) (?<code>\d+):")]
    private static partial Regex BareCode();

    [GeneratedRegex(@"^($|//|syntax |package |import )")]
    private static partial Regex Ignored();
}
