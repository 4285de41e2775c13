using Engine.Content;

namespace Engine.Audio;

/// <summary>Reads sound files. A "sounds.json" one folder up may give each, by name, its volume in the mix.</summary>
internal sealed class SoundReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".ogg", ".wav"];

    public Asset Read(AssetFile file)
    {
        var clip = file.Bytes.AsSpan().StartsWith("OggS"u8) ? AudioClip.FromOgg(file.Bytes) : AudioClip.FromWav(file.Bytes);
        clip.Volume = file.Path.Contains('/') ? file.TryInclude("../sounds.json")?.Data[file.Stem]?["volume"]?.Float ?? 1 : 1;
        return clip;
    }
}
