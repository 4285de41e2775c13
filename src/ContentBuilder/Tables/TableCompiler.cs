/*
 * Compiles one table in one pass over its rows. ReadHeader first settles the usable columns, which
 * decide the languages and so the number of tables. Each row is then filled from the columns
 * without a language and gets its key from these; under that key, Translate adds a version to each
 * language's table. Problems go to the report action and don't stop the pass, so the caller must
 * watch the reports: the returned JSON lacks whatever was refused.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Client.Resources;

namespace ContentBuilder.Tables;

/// <summary>Checks a table's comma-separated file against its row class and turns it into the JSON that the client reads.</summary>
public sealed class TableCompiler
{
    private static readonly JsonSerializerOptions Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly string _table;
    private readonly TableShape _shape;
    private readonly Action<int, string> _report;
    private readonly TraditionalChinese? _traditional;
    /// <summary>
    /// Filled once by ReadHeader, so an instance serves a single compilation. Refused columns are
    /// missing here, and their cells are never read.
    /// </summary>
    private readonly List<Column> _columns = [];

    private TableCompiler(string table, TableShape shape, Action<int, string> report, TraditionalChinese? traditional) =>
        (_table, _shape, _report, _traditional) = (table, shape, report, traditional);

    /// <summary>
    /// The table under the file's name and, for each language that has columns such as "Prompt@Chinese", once more under
    /// "name@Chinese". Each problem is reported with its line.
    /// </summary>
    /// <param name="traditional">Makes the traditional table from the Chinese one; its own columns go before that.</param>
    public static IReadOnlyList<(string Name, string Json)> Compile(
        string csvPath, Action<int, string> report, TraditionalChinese? traditional = null)
    {
        string table = Path.GetFileNameWithoutExtension(csvPath);
        if (TableShape.Of(table) is not { } shape)
        {
            report(1, $"there is no row class {table}");
            return [];
        }

        var csv = CsvFile.Read(csvPath, report);
        // A shape without key columns means a file with one value per line; it is turned into one
        // wide row so that the rest can treat it like any other table.
        return new TableCompiler(table, shape, report, traditional).Compile(shape.Key.Length == 0 ? csv.ToSingleRow() : csv);
    }

    private List<(string, string)> Compile(CsvFile csv)
    {
        ReadHeader(csv.Header);
        // The empty name stands for the table without a language, which is made even if no column
        // was accepted.
        var languages = _columns.Select(column => column.Language).Prepend("").ToHashSet();
        if (_traditional is not null && languages.Contains(Languages.Chinese))
        {
            languages.Add(Languages.ChineseTraditional);
        }

        var tables = languages.ToDictionary(name => name, _ => new JsonObject());
        foreach (var cells in csv.Rows)
        {
            var row = Fill([], cells, language: "");
            // A row whose key is refused is left out of every language's table. The key must be
            // checked before the row is added, or it would count as its own duplicate.
            if (KeyOf(row, cells, tables[""]) is { } key)
            {
                foreach (var (language, table) in tables)
                {
                    table[key] = Finish(Translate(row, cells, language));
                }
            }
        }

        return [.. tables.Select(pair => (pair.Key == "" ? _table : $"{_table}@{pair.Key}", pair.Value.ToJsonString(Compact)))];
    }

    private void ReadHeader(Cell[] header)
    {
        foreach (var (index, (line, title)) in header.Index())
        {
            var (field, language) = title.Split('@') is [var name, var suffix] ? (name, suffix) : (title, "");
            if (!_shape.Columns.TryGetValue(field, out var type))
            {
                _report(line, $"unknown column \"{title}\"");
            }
            else if (language != "" && Languages.LocaleOf(language) is null)
            {
                _report(line, $"unknown language in \"{title}\"");
            }
            else if (_columns.Exists(column => column.Field == field && column.Language == language))
            {
                _report(line, $"the column \"{title}\" stands twice");
            }
            else
            {
                _columns.Add(new(index, field, language, type));
            }
        }
    }

    /// <summary>
    /// A translation starts from a copy of the base row, so fields without a column in that
    /// language keep the base text. The copy is also needed because a JSON node can have only one
    /// parent, and the base row itself goes into the first table.
    /// </summary>
    private JsonObject Translate(JsonObject row, Cell[] cells, string language) => language switch
    {
        "" => row,
        Languages.ChineseTraditional when _traditional is not null =>
            Fill(_traditional.Write(Translate(row, cells, Languages.Chinese)), cells, language),
        _ => Fill(row.DeepClone().AsObject(), cells, language),
    };

    // An empty cell leaves its field at the default.
    private JsonObject Fill(JsonObject row, Cell[] cells, string language)
    {
        foreach (var column in _columns.Where(column => column.Language == language))
        {
            var (line, text) = cells[column.Index];
            try
            {
                if (text.Length > 0)
                {
                    row[column.Field] = CellValue.Parse(text, column.Type);
                }
                else if (row.ContainsKey(column.Field))
                {
                    // The field is already there only if the row being translated has a value for
                    // it. So an empty translation of an empty base cell is no problem, but one of
                    // a filled cell is.
                    _report(line, $"{column.Field} has no {language} text");
                }
            }
            catch (FormatException problem)
            {
                // The field keeps what it had before: nothing in a base row, the text translated
                // from in another. A key field that fails here is therefore reported again by
                // KeyOf as missing.
                _report(line, $"{column.Field}: {problem.Message}");
            }
        }

        return row;
    }

    private string? KeyOf(JsonObject row, Cell[] cells, JsonObject earlierRows)
    {
        if (_shape.Key.Length == 0)
        {
            return MetaDataConst.GLOBAL_PARAM_KEY;
        }

        // Several key fields are joined: 3 and 7 give "3#7".
        string key = string.Join('#', _shape.Key.Select(field => row[field]));
        // The first problem that applies is the one reported. Only accepted tips are counted:
        // after tip 1, a row with key 3 is refused and the count stays at 1, so 4 is refused as
        // well.
        string? problem =
            !_shape.Key.All(row.ContainsKey) ? $"the row has no {string.Join(" or no ", _shape.Key)}"
            : earlierRows.ContainsKey(key) ? $"the key {key} stands twice"
            : _table == MetaDataConst.LOADING_TIP && key != $"{earlierRows.Count + 1}" ? "tips are numbered from 1 without gaps"
            : null;
        if (problem is not null)
        {
            _report(cells[0].Line, problem);
        }

        return problem is null ? key : null;
    }

    /// <summary>
    /// The prompt codes' table holds bare texts instead of rows. The text still belongs to its row,
    /// so it must be cloned before another object can take it.
    /// </summary>
    private JsonNode? Finish(JsonObject row) =>
        _table == MetaDataConst.PROMPT_CODE ? row[nameof(XiaoTieShiMetaData.Prompt)]?.DeepClone() : row;

    private sealed record Column(int Index, string Field, string Language, Type Type);
}
