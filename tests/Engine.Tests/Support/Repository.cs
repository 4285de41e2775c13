namespace Engine.Tests;

/// <summary>The working copy that the tests were built in.</summary>
internal static class Repository
{
    public static string Content { get; } = Path.Combine(RootAbove(new DirectoryInfo(AppContext.BaseDirectory)), "content");

    private static string RootAbove(DirectoryInfo folder) =>
        folder.EnumerateFiles("LanternRiver.slnx").Any() ? folder.FullName : RootAbove(folder.Parent!);
}
