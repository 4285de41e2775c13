namespace ContentBuilder.Tables;

/// <summary>The tables' cells with their lines, for checks that span files. What is wrong with a file itself, its compiler reports.</summary>
internal sealed class TableCells(SourceTree sources)
{
    private readonly Dictionary<string, CsvFile> _files = [];
    private readonly Dictionary<string, HashSet<string>> _keys = [];

    public static string PathOf(string table) => $"{Layout.TableFolder}/{table}.csv";

    /// <summary>The one value, the entries of a list, or the keys or values of a map.</summary>
    public static IEnumerable<string> Items(string cell, bool values = false) =>
        cell.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(item => item.Split('=', 2, StringSplitOptions.TrimEntries)[values ? ^1 : 0]);

    /// <summary>Empty for a table that has no file.</summary>
    public CsvFile Of(string table)
    {
        if (!_files.TryGetValue(table, out var csv))
        {
            csv = sources.Exists(PathOf(table)) ? CsvFile.Read(sources.FullPath(PathOf(table)), report: (_, _) => { }) : new([], []);
            _files[table] = csv = TableShape.Of(table) is { Key: [] } ? csv.ToSingleRow() : csv;
        }

        return csv;
    }

    public IEnumerable<TableRow> Rows(string table) => Of(table).Rows.Select(cells => new TableRow(Of(table).Header, cells));

    /// <summary>For a table whose key is one column.</summary>
    public bool HasRow(string table, string key)
    {
        if (!_keys.TryGetValue(table, out var keys))
        {
            _keys[table] = keys = [.. Of(table).FilledCells(TableShape.Of(table)!.Key[0]).Select(cell => cell.Text)];
        }

        return keys.Contains(key);
    }
}

internal readonly record struct TableRow(Cell[] Header, Cell[] Cells)
{
    public int Line => Cells[0].Line;

    /// <summary>The global parameters' one row has a line for each column.</summary>
    public int LineOf(string column) => Cells[Math.Max(0, Array.FindIndex(Header, title => title.Text == column))].Line;

    /// <summary>Empty when the table has no such column.</summary>
    public string Text(string column) => Array.FindIndex(Header, title => title.Text == column) is >= 0 and var index ? Cells[index].Text : "";

    /// <inheritdoc cref="TableCells.Items"/>
    public IEnumerable<string> Items(string column, bool values = false) => TableCells.Items(Text(column), values);
}
