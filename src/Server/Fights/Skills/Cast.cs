namespace Server;

/// <summary>One use of a skill, and what its hits have taken from it.</summary>
/// <param name="timing">Null for a creature that the server drives.</param>
internal sealed class Cast(SkillMetaData root, SkillSource source, SkillTiming? timing, Vector3 from, double beginsAt)
{
    // The longest skill, its projectile's flight and a slow link; for a transformation also the cutscene and the form's five seconds.
    private const float SecondsOfHits = 6;
    private const float SecondsTransformed = 12;

    // Of what the timelines say: a client that has fallen behind can catch up.
    private const float Haste = 0.97f;

    private readonly Dictionary<(string Row, int Victim), int> _hits = [];

    public SkillMetaData Root => root;

    public SkillSource Source => source;

    /// <summary>Where its reach is measured from.</summary>
    public Vector3 From { get; set; } = from;

    public double BeginsAt { get; set; } = beginsAt;

    /// <summary>Until then its hits can arrive.</summary>
    public double EndsAt { get; set; } = beginsAt + (source == SkillSource.Transformation ? SecondsTransformed : SecondsOfHits);

    /// <summary>The seconds for which it has certainly kept its user's body busy.</summary>
    public double Held { get; set; }

    public bool HasHit => _hits.Count > 0;

    public bool HasRow(string damageId) => timing?.Blows.ContainsKey(damageId) == true;

    /// <summary>A move of the combo gives way to any other skill at once, and a form to whatever ends it.</summary>
    public double FreeAt(SkillSource next) => BeginsAt
        + (source == SkillSource.Transformation || (source == SkillSource.Combo && next != SkillSource.Combo) ? Held : Haste * (timing?.Seconds ?? 0));

    /// <summary>The seconds from its beginning to the next hit that it has for that victim; null when there is none left.</summary>
    public double? NextHit(string damageId, int victimId, int mostHits) =>
        timing?.Blows.GetValueOrDefault(damageId) is { } blows && _hits.GetValueOrDefault((damageId, victimId)) is var count
            && count < Math.Min(blows.Length, mostHits > 0 ? mostHits : int.MaxValue)
            ? Haste * blows[count]
            : null;

    public void CountHit(string damageId, int victimId) =>
        _hits[(damageId, victimId)] = _hits.GetValueOrDefault((damageId, victimId)) + 1;
}
