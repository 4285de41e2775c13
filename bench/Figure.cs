/*
 * Pairs a measurement with its limit, an upper one from AtMost or a lower one from AtLeast, and
 * prints both on one aligned line.
 */
namespace Bench;

/// <summary>A measured number and the limit that it must keep.</summary>
internal sealed record Figure(string What, double Value, string Unit, double Limit, bool LimitIsFloor)
{
    public static Figure AtMost(string what, double value, double limit, string unit) => new(what, value, unit, limit, false);

    public static Figure AtLeast(string what, double value, double limit, string unit) => new(what, value, unit, limit, true);

    /// <summary>
    /// A value exactly at the limit holds; NaN fails either way.
    /// </summary>
    public bool Holds => LimitIsFloor ? Value >= Limit : Value <= Limit;

    public override string ToString() =>
        $"{What,-64}{Value,10:0.###} {Unit,-6}{(LimitIsFloor ? "at least" : "at most"),9} {Limit:0.###}{(Holds ? "" : "  MISSED")}";
}
