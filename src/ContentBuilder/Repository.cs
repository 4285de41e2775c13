namespace ContentBuilder;

/// <summary>The folders of the working copy that the running program was built in.</summary>
public static class Repository
{
    private static readonly Lazy<string> Built = new(() =>
    {
        Builder.Build(Content, Output).ThrowIfFaulty();
        return Output;
    });

    public static string Root => field ??= FindRoot(new DirectoryInfo(AppContext.BaseDirectory));

    public static string Content => Path.Combine(Root, "content");

    public static string Output => Path.Combine(Root, "artifacts", "content");

    /// <summary>The real data folder, brought up to date once in a process: for tests and benchmarks, which only read it.</summary>
    public static string Package => Built.Value;

    private static string FindRoot(DirectoryInfo? folder) => folder switch
    {
        null => throw new DirectoryNotFoundException("This program does not lie in a working copy: name the folders."),
        _ when File.Exists(Path.Combine(folder.FullName, "LanternRiver.slnx")) => folder.FullName,
        _ => FindRoot(folder.Parent),
    };
}
