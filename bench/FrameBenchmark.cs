/*
 * Compares a frame of the engine with the bare work done in it. Of 10,000 components on 5,000
 * nodes, 500 override OnFrame; the same 500 are first called directly, and that time sets the
 * limit for the host's step.
 */
namespace Bench;

/// <summary>What the frame itself costs: hooks that nobody overrides must be free, and the others little more than a call.</summary>
internal sealed class FrameBenchmark : IBenchmark
{
    public string Name => "frame";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        List<Busy> busy = [];
        for (int i = 0; i < 5000; i++)
        {
            var node = new Node();
            node.AddComponent<Idle>();
            // Every tenth node gets a Busy, which makes 500; the list keeps them for the direct
            // calls.
            if (node.Add<Component>(i % 10 == 0 ? new Busy() : new Idle()) is Busy added)
            {
                busy.Add(added);
            }
        }

        double bare = Measure.Microseconds(200, () => busy.ForEach(static component => component.Work()));
        double frame = Measure.Microseconds(200, () => host.Step());
        // If the direct calls take 20 µs, the frame may take 2 × 20 + 50 = 90 µs.
        yield return Figure.AtMost("a frame of 5,000 nodes, 10,000 components, 500 hooks", frame, 2 * bare + 50, "µs");
        yield return Figure.AtMost("allocated by that frame", Measure.Bytes(200, () => host.Step()), 0, "bytes");
    }

    private sealed class Idle : Component;

    private sealed class Busy : Component
    {
        public void Work() => Transform.LocalPosition += Vector3.Forward * Time.Delta;

        protected override void OnFrame() => Work();
    }
}
