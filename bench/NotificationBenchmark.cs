using Framwork.Patterns;

namespace Bench;

internal sealed class NotificationBenchmark : IBenchmark
{
    // Every send makes two objects that a receiver may keep: the notification (40 bytes) and its command (24).
    private const int TwoSmallObjects = 64;

    public string Name => "notification";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        AppFacade.Instance.RegisterCommand("Empty", typeof(SimpleCommand));

        yield return Figure.AtMost("a notification to an empty command", Measure.Microseconds(100_000, Send), 0.3, "µs");
        yield return Figure.AtMost("allocated by it: itself and its command", Measure.Bytes(1000, Send), TwoSmallObjects, "bytes");
    }

    private static void Send() => AppFacade.Instance.SendNotification("Empty", null, "Type");
}
