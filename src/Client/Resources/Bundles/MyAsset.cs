using System.Globalization;

namespace LuaLayer;

/// <summary>One line of a file list: "name|md5|size".</summary>
[Exported]
public sealed class MyAsset(string name, string md5, string size, string file)
{
    public MyAsset(string name, string md5, string size) : this(name, md5, size, $"{name}|{md5}|{size}")
    {
    }

    /// <summary>The whole line. Two files are the same when their lines are.</summary>
    public string File => file;

    /// <summary>The path within the packaged or the persistent folder.</summary>
    public string Name => name;

    public string Md5 => md5;

    public string Size => size;

    internal long Bytes => long.Parse(size, CultureInfo.InvariantCulture);

    /// <summary>Scripts and archives are opened as plain files and must lie in the persistent folder; the rest is read in place.</summary>
    internal bool IsCopiedOut => name.Contains("lua/") || name.Contains("MetaData") || name.Contains("WaveData");

    /// <summary>Null for a malformed line, and for a name that would leave the folder.</summary>
    internal static MyAsset? Parse(string line) =>
        line.Split('|') is [var name, var md5, var size]
        && StaysInside(name.Trim())
        && long.TryParse(size, NumberStyles.None, CultureInfo.InvariantCulture, out _)
            ? new MyAsset(name.Trim(), md5, size, line)
            : null;

    private static bool StaysInside(string name) =>
        !name.AsSpan().ContainsAny('\\', ':', '\0') && name.Split('/').All(part => part.TrimEnd('.', ' ').Length > 0);
}
