/*
 * Keeps one slot for each typeface and fills it when Face first meets it empty: Locate then
 * searches the folders and the result goes to a new FontFace. Files, the slots and the enum share
 * one order, so a typeface must be added at the same place in both lists. Dispose empties the
 * slots too, so a later Face would open the font again.
 */
namespace Engine.Ui;

/// <summary>Finds the typefaces among the system's fonts and opens each on first use.</summary>
internal sealed class Fonts : IDisposable
{
    private static readonly string[] Files = ["NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc", "NotoSerifCJK-Bold.ttc"];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts",
        "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
    ];

    private readonly FontFace?[] _faces = new FontFace?[Files.Length];

    public static FontFace Face(Typeface typeface) => Services.Get<Fonts>()._faces[(int)typeface] ??= new(Locate(typeface));

    public void Dispose()
    {
        for (int i = 0; i < _faces.Length; i++)
        {
            _faces[i]?.Dispose();
            _faces[i] = null;
        }
    }

    public static string? Locate(Typeface typeface)
    {
        // Any other installed face stands in for a missing one; with none at all the path is null.
        string? path = Search(Files[(int)typeface]) ?? Files.Select(Search).FirstOrDefault(other => other is not null);
        if (path is null)
        {
            Log.Error($"The font {Files[(int)typeface]} is not installed (Debian: fonts-noto-cjk); texts stay blank.");
        }

        return path;
    }

    /// <summary>
    /// Lazy: the walk through the folders stops at the first match.
    /// </summary>
    private static string? Search(string file) => Folders
        .Where(Directory.Exists)
        .SelectMany(folder => Directory.EnumerateFiles(folder, file, new EnumerationOptions { RecurseSubdirectories = true }))
        .FirstOrDefault();
}
