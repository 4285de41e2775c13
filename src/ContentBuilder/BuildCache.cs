using System.Text.Json;
using Engine.Platform;

namespace ContentBuilder;

/// <summary>What earlier builds found out, so that only changes cost time. Deleting its file only makes the next build slower.</summary>
internal sealed class BuildCache
{
    private const string FileName = "BuildCache.json";

    // Readers and component classes decide what is valid, so other code voids what was checked.
    private static readonly string PresentCode = string.Join(
        ' ', new[] { typeof(WalkMesh), typeof(Node), typeof(Client.Resources.AESHelper), typeof(Builder) }
            .Select(type => type.Module.ModuleVersionId));

    public string Code { get; set; } = "";

    /// <summary>By content path; only of files that were read without a fault.</summary>
    public Dictionary<string, AssetFacts> Assets { get; set; } = [];

    /// <summary>By path in the data folder.</summary>
    public Dictionary<string, PackedFile> Outputs { get; set; } = [];

    public static BuildCache Load(string output)
    {
        string path = Path.Combine(output, FileName);
        var cache = (File.Exists(path) ? Parse(File.ReadAllBytes(path)) : null) ?? new();
        if (cache.Code != PresentCode)
        {
            cache.Code = PresentCode;
            cache.Assets.Clear();
        }

        return cache;
    }

    public static void Delete(string output) => File.Delete(Path.Combine(output, FileName));

    public void Save(string output) => WholeFile.Write(Path.Combine(output, FileName), Json.Write(this));

    private static BuildCache? Parse(byte[] text)
    {
        try
        {
            return Json.Read<BuildCache>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
