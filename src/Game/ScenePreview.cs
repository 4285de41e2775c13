using Client.Framework;
using Engine.Content;
using Engine.Platform;
using Engine.Rendering;

namespace Game;

/// <summary>Shows one scene of the package without the game around it: no scripts, no server, and no managers but those of effects.</summary>
internal static class ScenePreview
{
    /// <summary>False when the package has no scene of that name.</summary>
    public static bool Open(Options options)
    {
        Launch.UseFolders(options.Content, options.Data);
        foreach (string file in Directory.EnumerateFiles(Folders.Streaming, "*.upk", SearchOption.AllDirectories))
        {
            if (Bundle.Open(file) is { } bundle && file.EndsWith("shader.upk", StringComparison.Ordinal))
            {
                bundle.LoadAll(typeof(Shader));
            }
        }

        Launch.StartBare();
        return BuiltIn.LoadScene(options.Scene!);
    }
}
