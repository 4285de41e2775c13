/*
 * Runs one build from the command line: sorts the arguments, calls Builder, then writes the
 * problems to the error stream and a summary with the time to the output.
 */
using System.Diagnostics;
using System.Runtime;

namespace ContentBuilder;

internal static class Program
{
    private const string Anyway = "--anyway";

    private const string Usage = $"""
        Usage: ContentBuilder [{Anyway}] [OUTPUT [CONTENT]]
          OUTPUT    the data folder to make; artifacts/content by default
          CONTENT   the sources; content by default
          {Anyway}  write the package although some content is faulty
        """;

    private static int Main(string[] arguments)
    {
        // The switch is taken out first, so it may stand anywhere; any other argument that begins
        // with a dash brings up the usage and exit code 2.
        string[] folders = [.. arguments.Where(argument => argument != Anyway)];
        if (folders.Length > 2 || folders.Any(folder => folder.StartsWith('-')))
        {
            Console.Error.WriteLine(Usage);
            return 2;
        }

        // A small build is mostly the compiling of the builder's own code, which the last run's record lets another core do ahead.
        ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
        ProfileOptimization.StartProfile("Build.profile");

        long start = Stopwatch.GetTimestamp();
        // Repository searches for the working copy only when a folder is not named, so with both
        // named the program also runs elsewhere.
        string content = folders.ElementAtOrDefault(1) ?? Repository.Content;
        var result = Builder.Build(content, folders.ElementAtOrDefault(0) ?? Repository.Output, arguments.Contains(Anyway));
        string shown = Path.GetRelativePath(Environment.CurrentDirectory, content);
        foreach (var problem in result.Problems)
        {
            Console.Error.WriteLine(Path.Combine(shown, problem.Message));
        }

        Console.WriteLine($"{result} ({Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s)");
        // The problems alone decide the exit code, not whether --anyway was given.
        return result.Problems.Count == 0 ? 0 : 1;
    }
}
