namespace GameData;

/// <summary>
/// The tables, waves and grounds that the content builder writes for the server. Each is read when it is first asked for.
/// One thread at a time: a ground has one path search.
/// </summary>
/// <param name="read">Gives a file by its path in the folder, or null.</param>
public sealed class GameContent(Func<string, byte[]?> read)
{
    /// <summary>Its name in the builder's output.</summary>
    public const string Folder = "Server";

    public const string TimingPath = "Timings.json";

    private const string GlobalKey = "__global";

    private readonly Dictionary<Type, object> _tables = [];
    private readonly Dictionary<(int Copy, int Wave), Wave?> _waves = [];
    private readonly Dictionary<string, WalkMesh?> _grounds = [];
    private Dictionary<int, SkillTiming>? _timings;

    public GlobalParamMetaData Global => field ??= Find<GlobalParamMetaData>(GlobalKey) ?? new();

    /// <param name="folder">The builder's output.</param>
    public static GameContent Load(string folder)
    {
        string root = Path.Combine(folder, Folder);
        return Directory.Exists(root)
            ? new(path => File.Exists(Path.Combine(root, path)) ? File.ReadAllBytes(Path.Combine(root, path)) : null)
            : throw new DirectoryNotFoundException($"There is no built content in {root}.");
    }

    public static string TablePath(string table) => $"Tables/{table}.json";

    public static string WavePath(string name) => $"Waves/{name}.json";

    public static string GroundPath(string scene) => $"Grounds/{scene}.ground";

    /// <summary>In the order of the table's file; none when there is no such file.</summary>
    public IReadOnlyList<TRow> Rows<TRow>() where TRow : class => TableOf<TRow>().Rows;

    public TRow? Find<TRow>(int id) where TRow : class => TableOf<TRow>().ById.GetValueOrDefault(id);

    public TRow? Find<TRow>(string? key) where TRow : class => key is null ? null : TableOf<TRow>().ByKey.GetValueOrDefault(key);

    /// <summary>For an id that the content itself gave; one that a client names goes through <see cref="Find{TRow}(int)"/>.</summary>
    public TRow Row<TRow>(int id) where TRow : class => Find<TRow>(id) ?? throw new KeyNotFoundException($"{typeof(TRow).Name} has no row {id}.");

    public WaveMetaData? WaveRow(int copyId, int waveId) => Find<WaveMetaData>($"{copyId}#{waveId}");

    public Wave? Wave(int copyId, int waveId = 1)
    {
        if (!_waves.TryGetValue((copyId, waveId), out var wave)
            && read(WavePath(GameData.Wave.FileName(copyId, waveId))) is { } bytes)
        {
            _waves[(copyId, waveId)] = wave = GameData.Wave.Parse(Text(bytes));
        }

        return wave;
    }

    /// <summary>The navigation mesh of the scene that the copy's first wave names.</summary>
    public WalkMesh? Ground(int copyId) => Wave(copyId)?.common.mapResName is { } scene ? Ground(scene) : null;

    public WalkMesh? Ground(string scene)
    {
        if (!_grounds.TryGetValue(scene, out var ground))
        {
            _grounds[scene] = ground = read(GroundPath(scene)) is { } bytes ? WalkMeshBuilder.FromBytes(bytes).Build() : null;
        }

        return ground;
    }

    /// <summary>Of the skills of heroes, their companions and their great forms.</summary>
    public SkillTiming? TimingOf(int skillId) =>
        (_timings ??= read(TimingPath) is { } bytes ? DataJson.Read<Dictionary<int, SkillTiming>>(Text(bytes)) : []).GetValueOrDefault(skillId);

    private static string Text(byte[] bytes) => System.Text.Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    private Table<TRow> TableOf<TRow>()
    {
        if (!_tables.TryGetValue(typeof(TRow), out object? table))
        {
            var rows = read(TablePath(typeof(TRow).Name)) is { } bytes ? DataJson.Read<Dictionary<string, TRow>>(Text(bytes)) : [];
            _tables[typeof(TRow)] = table = new Table<TRow>(rows);
        }

        return (Table<TRow>)table;
    }

    private sealed class Table<TRow>(Dictionary<string, TRow> rows)
    {
        public List<TRow> Rows { get; } = [.. rows.Values];

        public Dictionary<string, TRow> ByKey => rows;

        public Dictionary<int, TRow> ById { get; } =
            rows.Where(row => int.TryParse(row.Key, out _)).ToDictionary(row => int.Parse(row.Key), row => row.Value);
    }
}
