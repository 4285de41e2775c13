/*
 * Times how long the content builder takes to bring a package up to date after one script or one
 * table changes. Run copies the content into a temporary folder, builds it once in full, then
 * edits a file and builds again for each figure. Build starts the builder as a separate process,
 * so its start-up is part of the time.
 */
using System.Diagnostics;
using ContentBuilder;

namespace Bench;

/// <summary>From a saved file to the finished package, with the builder's own start, on a copy of the real content.</summary>
internal sealed class ContentBenchmark : IBenchmark
{
    public string Name => "content";

    public IEnumerable<Figure> Run()
    {
        var folder = Directory.CreateTempSubdirectory("lantern-river-bench-");
        try
        {
            string content = Path.Combine(folder.FullName, "content");
            CopyTree(Repository.Content, content);
            // The first build only fills the data folder that the later ones start from; its time
            // is dropped.
            Build(folder.FullName);

            File.AppendAllText(Path.Combine(content, "scripts/Main.lua"), "-- changed\n");
            yield return Figure.AtMost("a changed script is in the package after", Build(folder.FullName), 2, "s");

            string tips = Path.Combine(content, "tables/XiaoTieShiMetaData.csv");
            // Dropping the last row changes the table while the remaining lines stay as they were.
            File.WriteAllLines(tips, File.ReadAllLines(tips)[..^1]);
            yield return Figure.AtMost("a changed table is in the package after", Build(folder.FullName), 2, "s");
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static double Build(string folder)
    {
        string[] arguments = [typeof(Builder).Assembly.Location, Path.Combine(folder, "data"), Path.Combine(folder, "content")];
        long start = Stopwatch.GetTimestamp();
        using var builder = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        // Read to the end before waiting: a builder blocked on a full output pipe would never
        // exit.
        string report = builder.StandardOutput.ReadToEnd();
        builder.WaitForExit();
        // A build that succeeds without reporting written files is an error too, as its time would
        // say nothing about the change.
        return builder.ExitCode == 0 && report.Contains("files written", StringComparison.Ordinal)
            ? Stopwatch.GetElapsedTime(start).TotalSeconds
            : throw new InvalidOperationException($"The builder wrote nothing: {report}");
    }

    private static void CopyTree(string from, string to)
    {
        foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(Path.Combine(to, Path.GetRelativePath(from, file)));
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
        }
    }
}
