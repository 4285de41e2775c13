/*
 * Ties two extensions to NodeTreeReader: a template file describes one node, which becomes the
 * root, and a scene file describes several, held under one dormant node.
 */
namespace Engine.Content;

internal sealed class TemplateReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".template"];

    public Asset Read(AssetFile file) => new Template(NodeTreeReader.ReadNode(file, file.Data, file.Name));
}

internal sealed class SceneReader : IAssetReader
{
    public IEnumerable<string> Extensions => [SceneAsset.Extension];

    public Asset Read(AssetFile file) => new SceneAsset(NodeTreeReader.ReadChildren(file, file.Data, file.Name));
}
