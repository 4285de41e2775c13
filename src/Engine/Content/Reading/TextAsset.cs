/*
 * Hands over a file's bytes unparsed for four extensions; the text is decoded from UTF-8 at each
 * access, and byte order marks at its start are dropped.
 */
using System.Text;

namespace Engine.Content;

/// <summary>A file as it is.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public TextAsset(string text) : this(Encoding.UTF8.GetBytes(text))
    {
    }

    public byte[] Bytes => bytes;

    public string Text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}

internal sealed class TextAssetReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".txt", ".json", ".bytes", ".lua"];

    public Asset Read(AssetFile file) => new TextAsset(file.Bytes);
}
