using System.Runtime;
using Engine.Content;
using Engine.Platform;

namespace Client.Flow;

/// <summary>What the program, or a test that plays it, does once its host exists. The first scene does all the rest.</summary>
public static class Launch
{
    public const string ProductName = "Lantern River";

    private const string FirstScene = "GameMain";

    /// <summary>The player's files, unless the command line names another place.</summary>
    public static string UsualHome => Folders.OfUser("LanternRiver");

    /// <summary>
    /// For a program's first lines. Half of a start is the compiling of its own code: the runtime notes in that folder
    /// what a run has needed, and the next one compiles it ahead on another core.
    /// </summary>
    public static void CompileAhead(string home)
    {
        ProfileOptimization.SetProfileRoot(home);
        ProfileOptimization.StartProfile("Start.profile");
    }

    /// <param name="package">The data folder that the content builder has made.</param>
    /// <param name="home">The folder for everything that the client writes.</param>
    /// <returns>False when there is no package in that folder.</returns>
    public static bool Start(string package, string home)
    {
        UseFolders(package, home);
        return BuiltIn.LoadScene(FirstScene);
    }

    /// <summary>Like <see cref="Start"/>, but into the copy that the tool names, and without a server.</summary>
    public static bool StartLevelTest(string package, string home, GameTool tool)
    {
        if (!Start(package, home) || Node.Find(Facade.RootName) is not { } root)
        {
            return false;
        }

        root.GetComponent<GameMain>()?.Destroy();
        root.Add(tool);
        return true;
    }

    public static void UseFolders(string package, string home)
    {
        Folders.Data = package;
        Folders.Persistent = Directory.CreateDirectory(Path.Combine(home, "Files")).FullName;
        Preferences.Open(Path.Combine(home, "Preferences.json"));
        Device.Current.ProductName = ProductName;
    }
}
