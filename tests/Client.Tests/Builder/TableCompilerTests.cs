/*
 * Compiles one small CSV file per case and checks that its single fault is reported with the right
 * line. The file goes into a temporary folder of the test, and the compiler hands each problem to
 * a callback, which collects them as text.
 */
using ContentBuilder.Tables;

namespace Client.Tests.Builder;

public sealed class TableCompilerTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-river-table-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData("Role", "ID,colour\n1,red", "1: unknown column \"colour\"")]
    [InlineData("Role", "ID,map,map\n1,2,3", "1: the column \"map\" stands twice")]
    [InlineData("Role", "ID,map\n1,2\n\n2,two\n3,4", "4: map: \"two\" is not a whole number")]
    [InlineData("Role", "ID,description,x\r\n1,\"two\r\nlines\",NaN\r\n", "2: x: \"NaN\" is not a number")]
    [InlineData("Role", "ID,csAttribute\n1,1=2;3", "2: csAttribute: \"3\" is not of the form key=value")]
    [InlineData("Role", "ID,map\n1,2\n1,3", "3: the key 1 stands twice")]
    [InlineData("Role", "ID,map\n,2", "2: the row has no ID")]
    [InlineData("Role", "ID,map\n1,2,3", "2: 3 cells stand under 2 columns")]
    [InlineData("Role", "ID,jobName,jobName@Chinese\n1,Seer,", "2: jobName has no Chinese text")]
    [InlineData("Role", "ID,jobName,jobName@Chinees\n1,Seer,x", "1: unknown language in \"jobName@Chinees\"")]
    [InlineData("Role", "ID,jobName\n1,\u00B5\u00C6\u00BA", "2: this is not UTF-8; have the spreadsheet save it as \"CSV UTF-8\"")]
    [InlineData("XiaoTieShi", "ID\n1\n3", "3: tips are numbered from 1 without gaps")]
    [InlineData("GlobalParam", "name,value\nlevelMax,60\nlevelMin,1", "3: unknown column \"levelMin\"")]
    [InlineData("Unheard", "ID\n1", "1: there is no row class UnheardMetaData")]
    public void A_fault_is_named_with_its_line(string table, string text, string expected)
    {
        string path = Path.Combine(_folder.FullName, $"{table}MetaData.csv");
        // Latin-1 writes each character as one byte, which makes the three accented ones invalid
        // as UTF-8 and leaves the plain ASCII cases unchanged.
        File.WriteAllText(path, text, System.Text.Encoding.Latin1);
        List<string> problems = [];

        TableCompiler.Compile(path, (line, problem) => problems.Add($"{line}: {problem}"));

        Assert.Equal([expected], problems);
    }
}
