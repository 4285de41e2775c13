using Microsoft.VisualBasic.FileIO;

namespace ContentBuilder.Tables;

/// <summary>A cell's text and the line of the file on which its row begins.</summary>
internal readonly record struct Cell(int Line, string Text);

/// <summary>A comma-separated file: a line of column names, then rows that have a cell for each.</summary>
internal sealed record CsvFile(Cell[] Header, List<Cell[]> Rows)
{
    private const char Undecodable = '\uFFFD';

    public static CsvFile Read(string path, Action<int, string> report)
    {
        var lines = ReadLines(path, report);
        if (lines is not [var header, .. var rows])
        {
            report(1, "the line of column names is missing");
            return new([], []);
        }

        foreach (var row in rows.Where(row => row.Length != header.Length))
        {
            report(row[0].Line, $"{row.Length} cells stand under {header.Length} columns");
        }

        return new(header, rows.FindAll(row => row.Length == header.Length));
    }

    /// <summary>None when the csv has no such column.</summary>
    public IEnumerable<Cell> FilledCells(string column) => Array.FindIndex(Header, title => title.Text == column) is >= 0 and var index
        ? Rows.Select(row => row[index]).Where(cell => cell.Text.Length > 0)
        : [];

    /// <summary>Turns lines of "name, value, translations" into one wide row.</summary>
    public CsvFile ToSingleRow()
    {
        List<Cell> header = [];
        List<Cell> cells = [];
        foreach (var row in Rows)
        {
            for (int i = 1; i < row.Length; i++)
            {
                if (row[i].Text.Length > 0)
                {
                    string language = Header[i].Text.Split('@') is [_, var name] ? "@" + name : "";
                    header.Add(row[0] with { Text = row[0].Text + language });
                    cells.Add(row[i]);
                }
            }
        }

        return new([.. header], [[.. cells]]);
    }

    private static List<Cell[]> ReadLines(string path, Action<int, string> report)
    {
        List<Cell[]> lines = [];
        string text = File.ReadAllText(path).ReplaceLineEndings("\n").TrimEnd('\n');
        if (text.IndexOf(Undecodable) is >= 0 and var place)
        {
            report(text.AsSpan(0, place).Count('\n') + 1, "this is not UTF-8; have the spreadsheet save it as \"CSV UTF-8\"");
        }

        using var parser = new TextFieldParser(new StringReader(text)) { Delimiters = [","] };
        try
        {
            while (parser.ReadFields() is { } fields)
            {
                // The parser stands behind the row, and says -1 behind the last one.
                int lastLine = parser.LineNumber < 0 ? text.Count('\n') + 1 : (int)parser.LineNumber - 1;
                int line = lastLine - fields.Sum(field => field.Count('\n'));
                if (fields.Any(field => field.Length > 0))
                {
                    lines.Add([.. fields.Select(field => new Cell(line, field))]);
                }
            }
        }
        catch (MalformedLineException malformed)
        {
            report((int)malformed.LineNumber, "a quotation mark is not closed, or stands in the middle of a cell");
        }

        return lines;
    }
}
