using Engine.Content;

namespace Engine.Rendering;

internal sealed class ShaderReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".shader"];

    public Asset Read(AssetFile file) => Shader.Parse(file.Text, reference => file.Include(reference).Text);
}

/// <summary>A map from the declared names of shaders to their variants, each a list of keywords. The plain variant need not be listed.</summary>
internal sealed class ShaderVariantsReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".shadervariants"];

    public Asset Read(AssetFile file) => new ShaderVariants([.. file.Data.Entries.SelectMany(
        entry => entry.Value.Items.Select(file.Read<string[]>).Prepend([]),
        (entry, keywords) => new ShaderVariant(entry.Key, keywords))]);
}
