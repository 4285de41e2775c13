/*
 * Finds the benchmarks of this assembly by reflection, runs those named on the command line, or
 * without names those not marked OnlyByName, and prints each figure as it arrives. The exit code
 * is 0 when all figures hold, 1 when one does not, and 2 for an unknown name, which is reported
 * before anything runs.
 */
using System.Globalization;

namespace Bench;

internal static class Program
{
    private static int Main(string[] names)
    {
        // StartBenchmark parses a number printed by a child process that also passes here, so both
        // sides agree on the decimal point.
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        var all = typeof(Program).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(IBenchmark)) && !type.IsAbstract)
            .Select(type => (IBenchmark)Activator.CreateInstance(type)!)
            .OrderBy(benchmark => benchmark.Name, StringComparer.Ordinal)
            .ToList();

        if (names.FirstOrDefault(name => all.All(benchmark => benchmark.Name != name)) is { } unknown)
        {
            Console.Error.WriteLine($"There is no benchmark \"{unknown}\". There are: {string.Join(", ", all.Select(b => b.Name))}.");
            return 2;
        }

        bool allHold = true;
        foreach (var benchmark in all.Where(b => names.Length == 0 ? !b.OnlyByName : names.Contains(b.Name)))
        {
            foreach (var figure in benchmark.Run())
            {
                Console.WriteLine($"{benchmark.Name,-14}{figure}");
                allHold &= figure.Holds;
            }
        }

        return allHold ? 0 : 1;
    }
}
