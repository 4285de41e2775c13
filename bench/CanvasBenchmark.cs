/*
 * Counts how many widgets rebuild their mesh after one label changes, then weighs the time and
 * memory of such a frame. BuildCanvas makes the widgets, a BuildCounter on each node tallies its
 * rebuilds, and ChangeOne, which sets the label and steps the host, serves the count, the timings
 * and the allocation figure alike. The figures come lazily from one host, which lives until the
 * enumeration ends.
 */
using Engine.Rendering;
using Engine.Ui;

namespace Bench;

/// <summary>One label changes on a canvas of 2,000 widgets.</summary>
internal sealed class CanvasBenchmark : IBenchmark
{
    private const int Widgets = 2000;

    private static readonly string[] Values = ["灯河 1024", "灯河 77"];

    public string Name => "canvas";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        var graphics = BuildCanvas();
        var label = graphics.OfType<Text>().First();
        var counter = graphics.ConvertAll(graphic => graphic.Node.AddComponent<BuildCounter>());
        // The first builds must be over before the count is read, or they would be charged to the
        // one change.
        host.Run(0.1f);
        int before = counter.Sum(each => each.Builds);
        ChangeOne();
        int built = counter.Sum(each => each.Builds) - before;
        yield return Figure.AtMost("graphics built when one label of 2,000 widgets changes", built, 1, "");

        double one = Measure.Microseconds(20, ChangeOne);
        double all = Measure.Microseconds(5, () =>
        {
            graphics.ForEach(graphic => graphic.MarkDirty());
            host.Step();
        });
        yield return Figure.AtMost("that frame against one that builds all", one / all, 0.35, "times");
        yield return Figure.AtMost("that frame, with hit test and draw list", one, 1000, "µs");
        yield return Figure.AtMost("that frame allocates", Measure.Bytes(50, ChangeOne), 0, "bytes");

        void ChangeOne()
        {
            // The text alternates with the frame number, so consecutive frames give the label a
            // different value and it has something to rebuild.
            label.Value = Values[Time.FrameCount % 2];
            host.Step();
        }
    }

    private static List<Graphic> BuildCanvas()
    {
        var root = new Node("Canvas");
        new Node("Camera", root).AddComponent<Camera>();
        root.AddComponent<Canvas>();
        root.AddComponent<Raycaster>();
        var frame = new Sprite(new Texture(32, 32)) { Border = new(4, 4, 4, 4) };
        for (int i = 0; i < Widgets / 2; i++)
        {
            var cell = new Node("Cell", root);
            // Twenty cells to a row: cell 25 sits in column 5, row 1, at offset (320, 14).
            cell.Add(new UiRect { Anchor = Alignment.TopLeft, Offset = new(i % 20 * 64, i / 20 * 14), Size = new(62, 13) });
            cell.Add(new Image { Sprite = frame });
            new Node("Label", cell).Add(new Text { Value = $"灯河 {i}", Size = 11 });
        }

        return root.GetComponentsInChildren<Graphic>();
    }

    private sealed class BuildCounter : MeshModifier
    {
        public int Builds { get; private set; }

        public override void ModifyMesh(UiMesh mesh) => Builds++;
    }
}
