namespace ContentBuilder;

/// <summary>An asset that a file names without referring to its path.</summary>
internal sealed record Expectation(string Kind, string Name, int Line);

/// <summary>A state of an animator.</summary>
/// <param name="Next">What follows it unasked, if anything does.</param>
/// <param name="LeftAt">The normalised time at which that begins.</param>
/// <param name="EnteredBy">The parameters that each alone lead to it from "Idle".</param>
internal sealed record StateFacts(string? Next, float? LeftAt, string[] EnteredBy);

/// <param name="EndsInSeries">Its last hit is the last of a blow that hits several times.</param>
internal sealed record StateTiming(SkillTiming Skill, bool EndsInSeries);

internal sealed record ComboMove(string State, int Skill);

/// <summary>What reading one source file has shown.</summary>
internal sealed class AssetFacts
{
    public string Stamp { get; set; } = "";

    /// <summary>The class of its main asset.</summary>
    public string Kind { get; set; } = "";

    /// <summary>The name of its main asset, which a file may declare itself.</summary>
    public string Name { get; set; } = "";

    public List<string> PartNames { get; set; } = [];

    /// <summary>The files whose assets it uses, each with its stamp then.</summary>
    public Dictionary<string, string> ReferenceStamps { get; set; } = [];

    /// <summary>The files that its reader asked for as they are, each with its stamp; an empty one for side data that is absent.</summary>
    public Dictionary<string, string> Includes { get; set; } = [];

    public List<Expectation> Expected { get; set; } = [];

    /// <summary>Of a template with an animator.</summary>
    public Dictionary<string, StateFacts> States { get; set; } = [];

    /// <summary>Of a hero's body: the moves of the combo.</summary>
    public List<ComboMove> Combo { get; set; } = [];

    /// <summary>Of a template with timelines: how what begins with a state runs.</summary>
    public Dictionary<string, StateTiming> Timings { get; set; } = [];

    /// <summary>Of a scene that can be walked in: what its navigation mesh is built from.</summary>
    public byte[]? Ground { get; set; }

    public IEnumerable<string> References => ReferenceStamps.Keys;
}
