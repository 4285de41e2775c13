using System.Text;

namespace Client.Resources;

/// <summary>Writes a file list line by line, beside the old one until <see cref="Publish"/> puts it in its place.</summary>
internal sealed class ListWriter : IDisposable
{
    private FileStream? _stream;
    private string _path = "";

    public void Open(string path)
    {
        Dispose();
        _path = path;

        // Unbuffered: a line is on its way to the disk, or has failed, when Write returns.
        _stream = new FileStream(path + ".new", FileMode.Create, FileAccess.Write, FileShare.Read | FileShare.Delete, bufferSize: 0);
    }

    public void Write(MyAsset file) => _stream?.Write(Encoding.UTF8.GetBytes(file.File + Environment.NewLine));

    public void Write(IEnumerable<MyAsset> files)
    {
        foreach (var file in files)
        {
            Write(file);
        }
    }

    /// <summary>Further lines may follow.</summary>
    public void Publish() => File.Move(_path + ".new", _path, overwrite: true);

    public void Dispose()
    {
        _stream?.Dispose();
        _stream = null;
    }
}
