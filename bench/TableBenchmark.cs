/*
 * Compares loading generated tables through ResourceManager with parsing the same JSON text
 * directly. Run takes the table names from MetaDataConst, generates rows by reflection, and
 * installs an encrypted index and an archive before any timing. Load and Read then work on the
 * same Table records, so their ratio tells what the archive and the store add to the parsing.
 */
using System.Collections;
using System.Diagnostics;
using Client.Resources;
using Engine.Content;
using Engine.Platform;
using LuaLayer;
using Protocol;

namespace Bench;

/// <summary>Every table that the store keeps, with all its columns filled in 2,000 rows, against the JSON reader alone.</summary>
internal sealed class TableBenchmark : IBenchmark
{
    private const int Rows = 2000;
    /// <summary>
    /// Odd, so that the sorted ratios have a middle one: index 9 / 2 = 4 is the median, which a
    /// single disturbed round hardly moves.
    /// </summary>
    private const int Rounds = 9;

    public string Name => "tables";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        Table[] tables = [.. TableNames().Select(Generate)];
        Install(tables);

        // The two sides take turns, so that a change of the machine's load meets both.
        double[] ratios = [.. Enumerable.Range(0, Rounds).Select(_ => Seconds(() => Load(tables)) / Seconds(() => Read(tables))).Order()];
        // A load that failed early could look fast, so a logged problem ends the benchmark instead
        // of yielding a figure.
        if (host.Problems.FirstOrDefault() is { } problem)
        {
            throw new InvalidOperationException(problem);
        }

        yield return Figure.AtMost("all tables from their archive, against the JSON reader alone", ratios[Rounds / 2], 1.5, "x");
    }

    private static IEnumerable<string> TableNames() =>
        typeof(MetaDataConst).GetFields().Select(field => (string)field.GetValue(null)!).Where(name => name.EndsWith("MetaData"));

    private static void Load(Table[] tables)
    {
        // A new store each time, so that a round does not find the tables of the round before.
        Services.Set(new MetaDataManager());
        var manager = new ResourceManager();
        Array.ForEach(tables, table => manager.LoadMetaData(table.Name, action: null));
    }

    /// <summary>
    /// KeepAlive uses the result, so the parsing can't be dropped as work without effect.
    /// </summary>
    private static void Read(Table[] tables) => GC.KeepAlive(Array.ConvertAll(tables, table => Json.Read(table.Text, table.Type)));

    private static double Seconds(Action work)
    {
        // Clears what the other side left behind, so that its garbage is not collected at this
        // side's expense.
        GC.Collect();
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>
    /// The index lists all tables under key 1, and the archive holding them is MetaData_1. Both are
    /// encrypted with the keys just registered in Services, so this has to run before the first
    /// Load.
    /// </summary>
    private static void Install(Table[] tables)
    {
        var keys = Services.Set(BuildSettings.Generate());
        string index = Json.Write(new Dictionary<int, string[]> { [1] = [.. tables.Select(table => table.Name)] });
        BuiltIn.Supply(ResConst.META_DATA_CLASSIFYING, new TextAsset(AESHelper.AESEncrypt(index, keys.TableKey, keys.TableVector)));
        var entries = tables.ToDictionary(table => table.Name + ResConst.JSON_EXT, table => table.Text);
        WholeFile.Write(Util.PersistentDataPath + "MetaData_1", ZipHelper.Zip(entries, keys.TableKey));
    }

    private static Table Generate(string name)
    {
        // A name without a row class in StaticData gets plain strings as rows.
        var row = typeof(RoleMetaData).Assembly.GetType($"{nameof(StaticData)}.{name}") ?? typeof(string);
        bool keyedByText =
            name is MetaDataConst.WAVE or MetaDataConst.DAMAGE or MetaDataConst.GLOBAL_PARAM or MetaDataConst.MONSTER_DONGTAI;
        // The fixed seed gives the same text in each run on the same runtime, so that figures can
        // be compared.
        var random = new Random(1);
        // JSON writes object keys as text anyway, so int ids serve both kinds of table; only the
        // type that is read differs.
        string text = Json.Write(Enumerable.Range(1, Rows).ToDictionary(id => id, _ => Sample(row, random)));
        return new(name, text, typeof(Dictionary<,>).MakeGenericType(keyedByText ? typeof(string) : typeof(int), row));
    }

    private static object Sample(Type type, Random random) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => random.Next(2000),
        TypeCode.Single => random.Next(2000) / 100f,
        TypeCode.Boolean => random.Next(2) == 0,
        TypeCode.String => $"灯河 lantern {random.Next(2000)}",
        _ => Fill(Activator.CreateInstance(type)!, random),
    };

    /// <summary>
    /// Sets the public fields, going back through Sample for nested types. The value stays boxed as
    /// an object, so a struct keeps what is set and is returned filled.
    /// </summary>
    private static object Fill(object value, Random random)
    {
        var type = value.GetType();
        Array.ForEach(type.GetFields(), field => field.SetValue(value, Sample(field.FieldType, random)));
        // A list gets three items and a dictionary the keys 0, 1 and 2. For other types the cast
        // gives null, and ?. then skips the arguments too, so GenericTypeArguments is not indexed
        // on a type that has none.
        for (int i = 0; i < 3; i++)
        {
            (value as IList)?.Add(Sample(type.GenericTypeArguments[0], random));
            (value as IDictionary)?.Add(i, Sample(type.GenericTypeArguments[1], random));
        }

        return value;
    }

    private sealed record Table(string Name, string Text, Type Type);
}
