using System.Diagnostics;
using System.Text.RegularExpressions;
using Fixtures;
using message;
using Message;
using Server;

namespace Bench;

/// <summary>The server as a process of its own, with 500 clients that walk five steps a second and ping every three.</summary>
internal sealed class CrowdBenchmark : IBenchmark
{
    private const int Clients = 500;
    private const int Seconds = 300;
    private const int StepsBetweenPings = 15;

    // Five a second of 49 others.
    private const int StepsToSee = 5 * 49 * Seconds;

    private static readonly TimeSpan Step = TimeSpan.FromMilliseconds(200);

    public string Name => "crowd";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        var folder = Directory.CreateTempSubdirectory("crowd-");
        string[] arguments = [typeof(LocalServer).Assembly.Location, "--data", folder.FullName, "--login-port", "0", "--gateway-port", "0"];
        using var server = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        try
        {
            int loginPort = int.Parse(Regex.Match(server.StandardOutput.ReadLine()!, @"login (\d+)").Groups[1].Value);
            return MeasureAsync(server, loginPort).Result;
        }
        finally
        {
            server.Kill();
            server.WaitForExit();
            folder.Delete(recursive: true);
        }
    }

    private static async Task<Figure[]> MeasureAsync(Process server, int loginPort)
    {
        var walkers = new Walker[Clients];
        var fewAtATime = new ParallelOptions { MaxDegreeOfParallelism = 4 };
        await Parallel.ForAsync(0, Clients, fewAtATime, async (i, _) => walkers[i] = await Walker.EnterAsync(loginPort, i));

        var walking = Task.WhenAll(walkers.Select(walker => walker.WalkAsync()));
        List<double> megabytes = [];
        while (await Task.WhenAny(walking, Task.Delay(1000)) != walking)
        {
            server.Refresh();
            megabytes.Add(server.WorkingSet64 / 1048576.0);
        }

        await walking;
        double[] waits = [.. walkers.SelectMany(walker => walker.Waits).Order()];

        // The first minute is the compiler's and the collector's.
        double early = megabytes[60..120].Average();
        double late = megabytes[^60..].Average();
        return
        [
            Figure.AtMost($"longest wait for a pong, of {waits.Length}", waits[^1], 50, "ms"),
            Figure.AtMost("99 of 100 pongs come within", waits[waits.Length * 99 / 100], 50, "ms"),
            Figure.AtLeast("steps that reach the others in the room", 100 * walkers.Average(w => w.StepsSeen) / StepsToSee, 98, "%"),
            Figure.AtMost($"server's memory in the last minute, against {early:0} MB in the second", late / early, 1.1, "x"),
        ];
    }

    private sealed class Walker(ScriptedClient client, int number)
    {
        public List<double> Waits { get; } = [];

        public long StepsSeen { get; private set; }

        public static async Task<Walker> EnterAsync(int loginPort, int number)
        {
            var (client, _) = await ScriptedClient.AtGatewayAsync(loginPort, $"walker{number}");
            await client.EnterGameAsync((await client.CreateAsync($"Walker {number}")).characterInfo!.characterGUID);
            return new Walker(client, number);
        }

        public async Task WalkAsync()
        {
            using var link = client;
            client.Wants = code =>
            {
                StepsSeen += code == MessageCode.S2C_SyncPos ? 1 : 0;
                return code == MessageCode.S2C_Pong;
            };
            await Task.Delay(Step * StepsBetweenPings * number / Clients);
            using var steps = new PeriodicTimer(Step);
            client.Send(new C2S_EnterScene());
            for (int left = (int)(Seconds / Step.TotalSeconds) / StepsBetweenPings; left > 0; left--)
            {
                // Reading goes on all the while, so the others' steps do not pile up in front of the pong.
                var pong = client.NextAsync<S2C_Pong>();
                for (int i = 0; i < StepsBetweenPings && await steps.WaitForNextTickAsync(); i++)
                {
                    client.Send(new C2S_SyncPos { curX = i, curZ = number % 10, curHeading = 90, toX = i + 1, toZ = number % 10 });
                }

                long sent = Stopwatch.GetTimestamp();
                client.Send(new C2S_Ping());
                await pong;
                Waits.Add(Stopwatch.GetElapsedTime(sent).TotalMilliseconds);
            }
        }
    }
}
