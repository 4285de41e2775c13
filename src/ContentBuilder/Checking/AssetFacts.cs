namespace ContentBuilder;

/// <summary>An asset that a file names without referring to its path.</summary>
internal sealed record Expectation(string Kind, string Name, int Line);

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

    /// <summary>Of a template with an animator: its states, each with the earliest normalised time at which it ends by itself.</summary>
    public Dictionary<string, float?> StateExits { get; set; } = [];

    /// <summary>Of a template with timelines: how what begins with a state runs.</summary>
    public Dictionary<string, SkillTiming> Timings { get; set; } = [];

    /// <summary>Of a scene that can be walked in: what its navigation mesh is built from.</summary>
    public byte[]? Ground { get; set; }

    public IEnumerable<string> References => ReferenceStamps.Keys;
}
