/*
 * Checks that Json writes and reads a Row in the same way whatever the culture of the system, and
 * how it treats missing, unknown and null members.
 */
using System.Globalization;
using System.Text.Json;
using Engine.Content;

namespace Engine.Tests.Content;

public sealed class JsonTests
{
    [Fact]
    public void Members_are_written_in_their_declared_order_with_seven_digits_also_on_a_German_system()
    {
        // German writes 250.5 as "250,5". The plain interpolation below follows the current
        // culture, so it gives a point only if that is no longer German once the host exists.
        CultureInfo.CurrentCulture = new("de-DE");
        using var host = new HeadlessHost();

        Assert.Equal("250.5 0.3333333", $"{250.5f} {(1f / 3).ToText()}");
        Assert.Equal(
            """{"share":0.3333333,"Title":"灯河","place":{"x":250.5,"y":0,"z":0},"byId":null}""",
            Json.Write(new Row { share = 1f / 3, place = new(250.5f, 0, 0) }));
    }

    [Fact]
    public void Missing_members_keep_their_values_unknown_ones_are_ignored_and_null_is_kept()
    {
        // The text starts with a byte order mark, which must be skipped. Names are case-sensitive:
        // "title" is unknown and leaves Title alone.
        var row = Json.Read<Row>("\uFEFF" + """{"share":2,"title":"other","byId":{"7":{"Title":null,"place":{"y":1}}}}""")!;

        Assert.Equal((2, "灯河"), (row.share, row.Title));
        Assert.Equal((null, Vector3.UnitY), (row.byId![7].Title, row.byId[7].place));
    }

    [Theory]
    [InlineData("error")]
    [InlineData("")]
    [InlineData("""{"share":"x"}""")]
    public void Faulty_text_throws_one_kind_of_exception(string text) => Assert.ThrowsAny<JsonException>(() => Json.Read<Row>(text));

    public sealed class Row
    {
        public float share;

        public string? Title { get; set; } = "灯河";

        public Vector3 place;
        public Dictionary<int, Row>? byId;

        /// <summary>
        /// Without a setter it has no place in the written text.
        /// </summary>
        public bool IsWhole => share == 1;
    }
}
