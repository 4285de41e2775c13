/*
 * Checks how a Binder fills a Sample from text, and how it reports faults. Tests go through Read,
 * which parses the text under the file name "a.yaml" and binds the resulting DataNode to a Sample.
 * The nested types supply the cases to bind: an enum, an abstract record with one subclass, a
 * struct with a short form, and members marked as transient or serialized. Members that the text
 * leaves out keep what the initialisers of Sample gave them.
 */
using Engine.Content;

namespace Engine.Tests.Content;

public sealed class BinderTests
{
    public enum Mood
    {
        Calm,
        Wild,
    }

    [Fact]
    public void Every_kind_of_member_is_read_and_the_rest_keeps_its_constructor_value()
    {
        var read = Read("""
            count: 0x10
            mood: wild
            place: [1, 2, 3]
            size: 2
            turn: [0, 90, 0]
            tint: ["#ff0000", 0.5]
            fade: [[0, 0], [2, 4]]
            spans: [3, [1, 5], { low: 7, high: 8 }]
            empty: []
            byNumber:
              2: &two two
              1: *two
            inner: { count: 5 }
            shape: { type: Disc, radius: 2 }
            hidden: 9
            """);

        Assert.Equal((16, Mood.Wild, new Vector3(1, 2, 3), new Vector2(2)), (read.Count, read.Mood, read.Place, read.Size));
        Assert.True(read.Turn.IsNear(Quaternion.Euler(0, 90, 0)));
        Assert.Equal((new Color(1, 0, 0, 0.5f), 2f), (read.Tint, read.Fade!.Evaluate(1)));
        // The three spans use three forms: the scalar 3 and the list [1, 5] go through
        // FromShortForm, while the map is bound by the names Low and High.
        Assert.Equal([new(3, 3), new(1, 5), new(7, 8)], read.Spans!);
        Assert.Empty(read.Empty!);
        // Key 1 is an alias of the text anchored at key 2, so both hold "two".
        Assert.Equal("two", read.ByNumber![1]);
        Assert.Equal((5, "kept", null), (read.Inner!.Count, read.Inner.Title, read.Inner.Empty));
        Assert.Equal((new Disc(2), 9), (read.Shape, read.Hidden));
    }

    [Theory]
    [InlineData("count: 1\ncuont: 2", 2, "has no \"cuont\"")]
    [InlineData("\ncount: 1.5", 2, "Expected a whole number")]
    [InlineData("mood: 7", 1, "Calm, Wild")]
    [InlineData("inner:\n  inner:\n    place: [1, 2]", 3, "3 numbers")]
    [InlineData("tint: #ff0000", 1, "in quotes")]
    [InlineData("count: 1\ncount: 2", 2, "twice")]
    [InlineData("runTime: 1", 1, "has no \"runTime\"")]
    [InlineData("shape: { type: Square }", 1, "no Shape class")]
    [InlineData("spans:\n  - { low: 1 }", 2, "needs \"High\"")]
    [InlineData("count: 1\n  title: x: y", 2, "")]
    public void A_fault_is_named_with_its_file_and_line(string text, int line, string problem)
    {
        var fault = Assert.Throws<ContentException>(() => Read(text));

        Assert.StartsWith($"a.yaml:{line}: ", fault.Message);
        Assert.Contains(problem, fault.Message);
    }

    [Fact]
    public void A_map_changes_a_copy_of_a_default_record()
    {
        var read = Read("usual: { count: 1 }");

        Assert.Equal((1, "usual"), (read.Usual.Count, read.Usual.Title));
        // Usual starts out as the very object in Default, so writing the count into it directly
        // would change the default for every later Sample.
        Assert.Equal(0, Sample.Default.Count);
    }

    private static Sample Read(string text) => new Binder().Read<Sample>(DataNode.Parse(text, "a.yaml"));

    public abstract record Shape;

    public sealed record Disc(float Radius) : Shape;

    public readonly record struct Span(float Low, float High) : IShortForm<Span>
    {
        /// <summary>
        /// A scalar serves as both ends, so 3 becomes (3, 3).
        /// </summary>
        public static Span FromShortForm(DataNode data, Binder binder) =>
            data.IsScalar ? new(data.Float, data.Float) : new(data.Items[0].Float, data.Items[1].Float);
    }

    public sealed class Sample
    {
        public static readonly Sample Default = new() { Title = "usual" };

        public int Count;
        public string Title = "kept";
        public Mood Mood;
        public Vector3 Place;
        public Vector2 Size;
        public Quaternion Turn;
        public Color Tint;
        public Curve? Fade;
        public Span[]? Spans;
        public List<int>? Empty;
        public Dictionary<int, string>? ByNumber;
        public Sample? Inner;
        public Sample Usual = Default;
        public Shape? Shape;

        [Transient]
        public int RunTime;

        [Serialized]
        public int Hidden { get; }
    }
}
