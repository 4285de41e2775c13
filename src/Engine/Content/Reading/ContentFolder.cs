namespace Engine.Content;

/// <summary>Reads assets straight from their source files, without a build: for the content builder, tools and tests.</summary>
public class ContentFolder : AssetSource
{
    private readonly Func<string, byte[]?> _read;
    private readonly Dictionary<string, ContentFile?> _files = [];

    public ContentFolder(string folder) =>
        _read = path => File.Exists(Path.Combine(folder, path)) ? File.ReadAllBytes(Path.Combine(folder, path)) : null;

    /// <summary>A folder that exists only in memory.</summary>
    public ContentFolder(params (string Path, string Text)[] files) =>
        _read = path => Array.Find(files, file => file.Path == path).Text is { } text ? System.Text.Encoding.UTF8.GetBytes(text) : null;

    /// <summary>"path" or "path#name". Faults throw a <see cref="ContentException"/>.</summary>
    public T Load<T>(string reference) where T : Asset => new AssetFile(this, new ContentFile("", []), "").Load<T>(reference);

    /// <summary>The main asset first; null when there is no such file.</summary>
    public IReadOnlyList<Asset>? LoadAll(string path) => Find(path) is { } file ? AssetsOf(file, file.Stem) : null;

    protected internal override ContentFile? Include(AssetFile from, string path) => Find(path);

    protected internal override IReadOnlyList<Asset>? Follow(AssetFile from, string path) => LoadAll(path);

    private ContentFile? Find(string path)
    {
        if (!_files.TryGetValue(path, out var file))
        {
            _files[path] = file = _read(path) is { } bytes ? new ContentFile(path, bytes) : null;
        }

        return file;
    }
}
