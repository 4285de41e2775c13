/*
 * Compiles the tables and checks the waves once, in the constructor, then offers them in two
 * forms: as password-protected archives and in the clear for the server. AddBuiltInTexts puts the
 * index of the tables, the configuration and the built-in tables into the built-in bundle, the
 * first two encrypted. AddTraditionalLocale derives one locale from another. Faulty texts are
 * reported to the shared problems and mostly left out, so that one run can show several.
 */
using System.Text.Json.Nodes;
using Client.Resources;
using ContentBuilder.Tables;
using Protocol;

namespace ContentBuilder;

/// <summary>A password-protected archive of texts by entry name.</summary>
internal sealed record TextArchive(string Name, IReadOnlyDictionary<string, string> Texts, string Password);

/// <summary>The texts that do not travel as they are: tables, waves, the configuration and the index of the tables.</summary>
internal sealed class TextPacker
{
    /// <summary>
    /// The number in the archive's name and the key in the index, which must agree for a table to
    /// be found.
    /// </summary>
    private const int TableArchive = 1;
    private const string Configuration = $"{Layout.BuiltInFolder}/{GameConst.APP_CONFIG}.json";

    private readonly SourceTree _sources;
    private readonly BuildSettings _keys;
    private readonly Problems _problems;
    private readonly TraditionalChinese? _traditional;
    private readonly List<(string Name, string Json)> _tables;

    public TextPacker(SourceTree sources, BuildSettings keys, Problems problems)
    {
        (_sources, _keys, _problems) = (sources, keys, problems);
        // Has to be read before the tables, since Compile hands it to the table compiler.
        _traditional = TraditionalChinese.Read(sources, problems);
        // One CSV file can yield several tables, hence the flattening.
        _tables = [.. sources.Files(Layout.TableFolder, "*.csv", deep: false).SelectMany(Compile)];
        List<ContentFile> waves =
            [.. sources.Files("waves", "*.json", deep: false).Select(sources.Read).Where(file => problems.Try(() => TextChecks.Check(file)))];
        TextArchive[] archives =
        [
            new($"MetaData_{TableArchive}", _tables.ToDictionary(table => $"{table.Name}.json", table => table.Json), keys.TableKey),
            new("WaveData", waves.ToDictionary(file => Path.GetFileName(file.Path), file => file.Text), keys.TableKey),
        ];
        // Without tables or waves the archive is not made at all, rather than made empty.
        Archives = [.. archives.Where(archive => archive.Texts.Count > 0)];
        // Tables with an @ in their name go into the archive only, not to the server.
        ForServer =
        [
            .. _tables.Where(table => !table.Name.Contains('@')).Select(table => (GameContent.TablePath(table.Name), table.Json)),
            .. waves.Select(file => (GameContent.WavePath(Path.GetFileNameWithoutExtension(file.Path)), file.Text)),
        ];
    }

    /// <summary>Tables and waves in the clear, by their paths in the server's folder.</summary>
    public IReadOnlyList<(string Path, string Text)> ForServer { get; }

    public IReadOnlyList<TextArchive> Archives { get; }

    /// <summary>
    /// Layout leaves out the built-in files that this accepts, because AddBuiltInTexts adds them in
    /// another form; the two must stay in step.
    /// </summary>
    public static bool IsPackedSpecially(string path) => path == Configuration || Path.GetExtension(path) == ".csv";

    public void AddBuiltInTexts(BundlePlan builtIn)
    {
        var index = new Dictionary<int, string[]> { [TableArchive] = [.. _tables.Select(table => table.Name)] };
        builtIn.AddText(ResConst.META_DATA_CLASSIFYING, Encrypt(Json.Write(index)));
        if (_sources.Exists(Configuration))
        {
            _problems.Try(() => builtIn.AddText(GameConst.APP_CONFIG, Encrypt(CheckedConfiguration())));
        }

        foreach (string path in _sources.Files(Layout.BuiltInFolder, "*.csv"))
        {
            // Keeps the folder below the built-in one with its slash: builtin/ui/a.csv gives
            // "ui/", and builtin/a.csv gives an empty prefix.
            string folder = path[(Layout.BuiltInFolder.Length + 1)..^Path.GetFileName(path).Length];
            Compile(path).ForEach(table => builtIn.AddText(folder + table.Name, table.Json));
        }
    }

    /// <summary>Makes the traditional locale from the Chinese one.</summary>
    public void AddTraditionalLocale(BundlePlan? locales)
    {
        if (_traditional is not null
            && locales?.Listed.Find(listing => listing.Name == Languages.LocaleOf(Languages.Chinese)) is { } chinese)
        {
            // The Chinese file is read again from its source and the result added as a generated
            // text. Without a word file or a Chinese locale, nothing is added.
            _problems.Try(() => locales.AddText(
                Languages.LocaleOf(Languages.ChineseTraditional)!,
                Json.Write(_traditional.Write(TextChecks.Parse<JsonObject>(_sources.Read(chinese.Path))!))));
        }
    }

    /// <summary>
    /// TableKey is also the password of the archives, so changing it affects both.
    /// </summary>
    private string Encrypt(string text) => AESHelper.AESEncrypt(text, _keys.TableKey, _keys.TableVector);

    // The game ignores a key that it does not know, and a misspelt one would go unnoticed.
    private string CheckedConfiguration()
    {
        var file = _sources.Read(Configuration);
        // Taken from the serializer's own type information, so these are the names as JSON spells
        // them, even where they differ from the members.
        string[] known = [.. Json.Options.GetTypeInfo(typeof(AppConfig)).Properties.Select(member => member.Name)];
        // The result is not needed: the call is there to throw when a value does not fit
        // AppConfig.
        TextChecks.Parse<AppConfig>(file);
        file.Data.AllowOnly(known);
        return file.Text;
    }

    private List<(string Name, string Json)> Compile(string path) =>
        [.. TableCompiler.Compile(_sources.FullPath(path), (line, problem) => _problems.Add(path, line, problem), _traditional)];
}
