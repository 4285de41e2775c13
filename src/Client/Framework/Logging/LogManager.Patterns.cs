/*
 * Builds the text of error, debug and alert lines from fixed tables of formats. The logging
 * methods pick a table and call its Fill, which chooses one of four forms by whether there is a
 * tag and a time, then fills the gaps from left to right.
 */
using System.Globalization;

namespace Client.Framework;

public static partial class LogManager
{
    /// <summary>
    /// The order is bare, timed, tagged, tagged and timed. The middle two both have two gaps, so
    /// swapping them compiles but prints the wrong layout.
    /// </summary>
    private static readonly Patterns ErrorLines = new(
        "[Error] {0}",
        "[Error] {0} {1}.",
        "[Error] [{0}] {1}.",
        "[Error] [{0}] {1} {2}.");

    private static readonly Patterns DebugLines = new(
        "<color=blue>[Debug]</color> {0}.",
        "<color=blue>[Debug]</color> {0} {1}.",
        "<color=blue>[Debug]</color> [<color=teal>{0}</color>] {1}.",
        "<color=blue>[Debug]</color> [<color=teal>{0}</color>] {1} {2}.");

    /// <summary>
    /// Gap 0 is the colour, so Fill needs a level for this table; without one, each value would
    /// slide one gap to the left.
    /// </summary>
    private static readonly Patterns AlertLines = new(
        "<color={0}>[Alert]</color> {1}.",
        "<color={0}>[Alert]</color> {1} {2}.",
        "<color={0}>[Alert]</color> [<color=teal>{1}</color>] {2}.",
        "<color={0}>[Alert]</color> [<color=teal>{1}</color>] {2} {3}.");

    private static readonly Patterns DebugAlertLines = new(
        "<color=blue>[Debug]</color><color={0}>[Alert]</color> {1}.",
        "<color=blue>[Debug]</color><color={0}>[Alert]</color> {1} {2}.",
        "<color=blue>[Debug]</color><color={0}>[Alert]</color> [<color=teal>{1}</color>] {2}.",
        "<color=blue>[Debug]</color><color={0}>[Alert]</color> [<color=teal>{1}</color>] {2} {3}.");

    private static readonly Patterns HarmlessAlertLines = new(
        "<color=blue>[Debug]</color><color={0}>[AlertNoharm]</color> {1}.",
        "<color=blue>[Debug]</color><color={0}>[AlertNoharm]</color> {1} {2}.",
        "<color=blue>[Debug]</color><color={0}>[AlertNoharm]</color> [<color=teal>{1}</color>] {2}.",
        "<color=blue>[Debug]</color><color={0}>[AlertNoharm]</color> [<color=teal>{1}</color>] {2} {3}.");

    /// <summary>The forms of one kind of line. Their gaps take colour, tag, content and time, as far as the line has them.</summary>
    private sealed record Patterns(string Bare, string Timed, string Tagged, string TaggedAndTimed)
    {
        public string Fill(string? content, string? tag, bool timed, AlertLevel? level = null)
        {
            bool tagged = !string.IsNullOrEmpty(tag);
            string pattern = tagged ? timed ? TaggedAndTimed : Tagged : timed ? Timed : Bare;
            // Null content becomes an empty text, because a null is dropped below and the time
            // would then move into the content's gap.
            object?[] values = [level is { } given ? GetAlertColor(given) : null, tagged ? tag : null, content ?? "", Now()];
            // Dropping nulls lines the values up with the gaps: with no level and no tag, content
            // is {0} and time {1}; with both, they are {2} and {3}. An untimed form simply ignores
            // the surplus time.
            return string.Format(CultureInfo.InvariantCulture, pattern, Array.FindAll(values, value => value is not null));
        }
    }
}
