using Engine.Content;

namespace Engine.Rendering;

/// <summary>
/// A picture file gives a texture and a sprite of all of it. What else there is to say stands in "NAME.yaml" beside it,
/// or, for a whole set of interface pictures, in a "slices.json" two folders up.
/// </summary>
internal sealed class PictureReader : IAssetReader
{
    // A set's measures are points; its pictures have twice as many pixels.
    private const float PixelsPerPoint = 2;

    public IEnumerable<string> Extensions => [".png", ".jpg", ".jpeg"];

    public Asset Read(AssetFile file)
    {
        var texture = Texture.Decode(file.Bytes);
        var settings = file.TryInclude($"./{file.Stem}.yaml") is { } side ? file.Read<Settings>(side.Data) : FromSet(file, texture);
        (texture.Repeats, texture.HasMips) = (settings.Repeats, settings.Mips);
        file.Add(new Sprite(texture) { Name = file.Name, Border = settings.Border, PixelsPerUnit = settings.PixelsPerUnit });
        foreach (var (name, rect) in settings.Sprites)
        {
            file.Add(new Sprite(texture, rect) { Name = name, PixelsPerUnit = settings.PixelsPerUnit });
        }

        return texture;
    }

    private static Settings FromSet(AssetFile file, Texture texture)
    {
        if (file.Path.Count(character => character == '/') < 2 || file.TryInclude("../../slices.json")?.Data is not { } set)
        {
            return new Settings();
        }

        var settings = new Settings { PixelsPerUnit = PixelsPerPoint };
        if (set["slices"]?[file.Stem]?["border"] is { } border)
        {
            var sides = file.Read<Vector4>(border) * PixelsPerPoint;
            settings.Border = new Border(Left: sides.X, Top: sides.Y, Right: sides.Z, Bottom: sides.W);
        }

        string order = set["digits"]?[file.Stem]?["order"]?.Text ?? "";
        foreach (var (index, digit) in order.Index())
        {
            float width = texture.Size.X / order.Length;
            settings.Sprites[$"{file.Name}_{digit}"] = new Rect(index * width, 0, width, texture.Height);
        }

        return settings;
    }

    private sealed class Settings
    {
        public bool Repeats { get; set; }

        public bool Mips { get; set; }

        public Border Border { get; set; }

        public float PixelsPerUnit { get; set; } = 1;

        public Dictionary<string, Rect> Sprites { get; set; } = [];
    }
}
