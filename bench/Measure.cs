using System.Diagnostics;

namespace Bench;

internal static class Measure
{
    private const int Rounds = 15;

    /// <summary>Microseconds for one call: the median of several rounds, after the compiler has had time to optimise.</summary>
    public static double Microseconds(int callsPerRound, Action action)
    {
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < 0.6;)
        {
            Repeat(callsPerRound, action);
        }

        Span<double> rounds = stackalloc double[Rounds];
        foreach (ref double round in rounds)
        {
            long start = Stopwatch.GetTimestamp();
            Repeat(callsPerRound, action);
            round = Stopwatch.GetElapsedTime(start).TotalMicroseconds / callsPerRound;
        }

        rounds.Sort();
        return rounds[Rounds / 2];
    }

    /// <summary>Bytes that one call allocates on this thread in the steady state.</summary>
    public static double Bytes(int calls, Action action)
    {
        Repeat(calls, action);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Repeat(calls, action);
        return (double)(GC.GetAllocatedBytesForCurrentThread() - before) / calls;
    }

    private static void Repeat(int times, Action action)
    {
        for (int i = 0; i < times; i++)
        {
            action();
        }
    }
}
