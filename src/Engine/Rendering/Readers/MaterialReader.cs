/*
 * Turns a ".material" map into a Material. Read hands a new Material and the file's data to the
 * binder; Fill writes the queue, keywords and properties into a material it is given. Each "_"
 * entry goes on to SetProperty, which picks the setter by the value's form alone.
 */
using Engine.Content;

namespace Engine.Rendering;

/// <summary>A map of "shader" (a declared name), "keywords", "queue", and properties, whose names start with "_".</summary>
internal sealed class MaterialReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".material"];

    public static void Fill(Material material, DataNode data, Binder binder)
    {
        // Property names are allowed as they come, so a misspelt one passes here as long as it
        // starts with "_".
        data.AllowOnly(["shader", "keywords", "queue", .. data.Entries.Select(entry => entry.Key).Where(IsProperty)]);
        ShaderLibrary.Expect(binder.File, data.Required("shader"));
        // Without a "queue" entry this assigns null, clearing any earlier override.
        material.QueueOverride = data["queue"]?.Int;
        foreach (var keyword in data["keywords"]?.Items ?? [])
        {
            material.EnableKeyword(keyword.Text);
        }

        foreach (var entry in data.Entries.Where(entry => IsProperty(entry.Key)))
        {
            SetProperty(material, entry.Key, entry.Value, binder);
        }
    }

    public Asset Read(AssetFile file) => file.Binder.Fill(new Material(), file.Data);

    private static bool IsProperty(string key) => key.StartsWith('_');

    // The shader may not be loaded yet, so the form of the value must tell its kind.
    private static void SetProperty(Material material, PropertyId id, DataNode value, Binder binder)
    {
        if (value.IsMap)
        {
            value.AllowOnly("texture", "scale", "offset");
            material.SetTexture(id, binder.Read<Texture>(value.Required("texture")));
            // A missing scale or offset is written as 1 or 0, not left as it was.
            material.SetTextureScale(id, value["scale"] is { } scale ? binder.Read<Vector2>(scale) : Vector2.One);
            material.SetTextureOffset(id, value["offset"] is { } offset ? binder.Read<Vector2>(offset) : Vector2.Zero);
        }
        else if (value.IsList || Color.TryParse(value.Text, out _))
        {
            // Tested before numbers: text that parses as both becomes a colour.
            material.SetColor(id, binder.Read<Color>(value));
        }
        else if (float.TryParse(value.Text, out float number))
        {
            material.SetFloat(id, number);
        }
        else
        {
            // Whatever is left counts as a texture reference, even a mistyped number such as
            // "0.5x".
            material.SetTexture(id, binder.Read<Texture>(value));
        }
    }
}
