using Engine.Content;
using Engine.Platform;
using Protocol;

namespace Client.Resources;

/// <summary>The client's way to the keys of its build. A test supplies its own with <see cref="Services.Set"/>.</summary>
internal static class BuildKeys
{
    public static BuildSettings Current =>
        Services.Find<BuildSettings>() ?? Services.Set(BuildSettings.Load(Path.Combine(Folders.Data, BuildSettings.FileName)));

    /// <summary>A built-in text of encrypted JSON. Every failure reaches the caller.</summary>
    public static T? ReadEncrypted<T>(TextAsset asset) =>
        Json.Read<T>(AESHelper.AESDecrypt(asset.Text, ResConst.META_DATA_KEY, ResConst.META_DATA_VEC));
}
