using System.Diagnostics;

namespace Play.Tests.Resources;

/// <summary>The test assembly as a program: a client that is killed in the midst of its start, with no chance to tidy up.</summary>
internal static class DoomedClient
{
    /// <summary>Progress reports after the chosen one at which the kill comes at the latest, however loaded the machine is.</summary>
    public const int Grace = 6;

    /// <summary>Kills a start at some moment after its report number <paramref name="report"/>, and waits for the end.</summary>
    public static void Run(string data, string home, int report, int microseconds)
    {
        string[] arguments = [typeof(DoomedClient).Assembly.Location, data, home, $"{report}", $"{microseconds}"];
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.Equal("doomed", output);
    }

    private static void Main(string[] args)
    {
        var (report, delay) = (int.Parse(args[2]), TimeSpan.FromMicroseconds(int.Parse(args[3])));
        using var self = Process.GetCurrentProcess();
        using var due = new ManualResetEventSlim();

        // From a thread of its own, so that it strikes wherever the main thread happens to be.
        var killer = new Thread(() =>
        {
            due.Wait();
            for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < delay;)
            {
            }

            self.Kill();
        })
        { IsBackground = true };
        killer.Start();

        using var run = new PipelineRun(args[0], args[1]);
        run.Progressed += () =>
        {
            if (run.Shown.Count == report)
            {
                Console.Write("doomed");
                due.Set();
            }
            else if (run.Shown.Count == report + Grace)
            {
                killer.Join();
            }
        };
        run.Finish();
        Console.Write(" but alive");
    }
}
