using System.Runtime.CompilerServices;
using Fixtures;

// A process runs one engine at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: Faults.FailTheTest]

internal static class TestRules
{
    /// <summary>Before the first test class is made: its constructor may log too.</summary>
    [ModuleInitializer]
    internal static void WatchTheLog() => Faults.Watch();
}
