namespace Server;

/// <summary>What the rules of fighting remember of one creature.</summary>
internal sealed class CombatState
{
    // How long a change may take to reach a client, and that client's next report to come back.
    private const double SecondsInFlight = 4;

    // A client goes on until it has heard of what binds its hero, and its last report takes as long to come here.
    private const double SecondsToHearOfBuff = 1;

    private readonly List<(Strength Strength, double Until)> _former = [];

    public List<Buff> Buffs { get; } = [];

    /// <summary>When each buff on a skill last ended.</summary>
    public Dictionary<BuffMetaData, double> SkillBuffEnds => field ??= [];

    public CastLog Casts { get; } = new();

    public HitRate HitRate { get; } = new();

    public Luck Luck { get; } = new();

    /// <summary>When it last struck or was struck.</summary>
    public double FoughtAt { get; set; } = double.NegativeInfinity;

    /// <summary>Until then monsters overlook it: its client is still making them.</summary>
    public double OverlookedUntil { get; set; }

    /// <summary>From a revival until the first step, which shows that the client has heard of it.</summary>
    public bool HasRisenUnseen { get; set; }

    public Strength Strength { get; private set; }

    public bool Has(BuffEffect effect) => Buffs.Exists(buff => buff.Effect == effect);

    /// <summary>For a hero: when the last such buff ends that its client must have obeyed by that time, or that time itself.</summary>
    public double FreeFrom(BuffEffect effect, double now)
    {
        double free = now;
        foreach (var buff in Buffs)
        {
            free = buff.Effect == effect && now - buff.BeganAt > SecondsToHearOfBuff ? Math.Max(free, buff.EndsAt) : free;
        }

        return free;
    }

    public void NoteStrength(Attributes attributes, int level, double now)
    {
        if (Strength.Attributes is not null)
        {
            _former.Add((Strength, now));
        }

        // Changing gear without end must not make every check long.
        _former.RemoveRange(0, Math.Max(0, _former.Count - 8));
        Strength = new(attributes, level, [.. Buffs.Where(buff => buff.ChangesSkill).Select(buff => buff.Row)]);
    }

    /// <summary>The present strength, then those that a client may still believe in.</summary>
    public IEnumerable<Strength> RecentStrengths(double now) =>
        _former.Where(former => now - former.Until <= SecondsInFlight).Select(former => former.Strength).Prepend(Strength);
}

/// <summary>All of a creature that the damage formula and the cooldowns read, at one moment.</summary>
internal readonly record struct Strength(Attributes Attributes, int Level, BuffMetaData[] SkillBuffs)
{
    public float BonusOn(int skillId, BuffEffect effect)
    {
        float sum = 0;
        foreach (var buff in SkillBuffs)
        {
            sum += buff.tlittleType == skillId && buff.buffEffectType == (int)effect ? buff.buffEffectParam1 : 0;
        }

        return sum;
    }
}
