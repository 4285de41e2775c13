namespace Server;

/// <summary>One creature's recent casts and hits, by which the next ones are judged.</summary>
internal sealed class CastLog
{
    /// <summary>The longest skill, its projectile's flight and a slow link.</summary>
    public const float SecondsOfHits = 6;

    // Reports that the network has delivered in a bunch: a lost packet holds up all behind it for a second.
    private const double Jitter = 1.5;

    private readonly List<Cast> _casts = [];
    private readonly Dictionary<int, double> _readyAt = [];
    private readonly Dictionary<(int Skill, int Victim), double> _hitsPaidUntil = [];

    public double TransformedUntil { get; set; }

    /// <summary>Until then the companion may answer the server's call for its skill.</summary>
    public double CompanionCalledUntil { get; set; }

    /// <summary>When the link last came back. What was under way on the old one is lost, and so are the casts made without one.</summary>
    public double ReconnectedAt { get; set; } = double.NegativeInfinity;

    public bool IsReady(SkillMetaData skill, double now) => now >= _readyAt.GetValueOrDefault(skill.skillID);

    /// <summary>A cast may come a little early, but the next one is then due no sooner for it.</summary>
    public bool TryStartCooldown(SkillMetaData skill, double seconds, double now)
    {
        double readyAt = _readyAt.GetValueOrDefault(skill.skillID);
        if (now < readyAt - Jitter)
        {
            return false;
        }

        _readyAt[skill.skillID] = Math.Max(now, readyAt) + seconds;
        return true;
    }

    public void ClearCooldowns() => _readyAt.Clear();

    public void Add(SkillMetaData root, Vector3 from, double now)
    {
        _casts.RemoveAll(cast => cast.HasEnded(now) || cast.Root == root);
        _casts.Add(new(root, from, now));
    }

    public bool MayHaveGaps(double now) => now - ReconnectedAt <= SecondsOfHits;

    /// <summary>Casts do not outlast their room.</summary>
    public void Forget()
    {
        _casts.Clear();
        _hitsPaidUntil.Clear();
        TransformedUntil = CompanionCalledUntil = 0;
    }

    /// <summary>The newest cast of the skill that can still hit.</summary>
    public Cast? Find(SkillMetaData root, double now) => _casts.FindLast(cast => cast.Root == root && !cast.HasEnded(now));

    /// <summary>Counts a hit against the skill's rate on that victim, as a leaky bucket that holds two of the client's windows.</summary>
    public bool TryHit(SkillMetaData skill, int victimId, double now)
    {
        if (skill.damageTimes <= 0 || skill.damageInterval <= 0)
        {
            return true;
        }

        double cost = 0.9 * skill.damageInterval / skill.damageTimes;
        double paidUntil = Math.Max(now, _hitsPaidUntil.GetValueOrDefault((skill.skillID, victimId))) + cost;
        if (paidUntil - now > skill.damageInterval + Math.Max(Jitter, skill.damageInterval))
        {
            return false;
        }

        if (_hitsPaidUntil.Count > 64)
        {
            _hitsPaidUntil.Where(entry => entry.Value < now).ToList().ForEach(entry => _hitsPaidUntil.Remove(entry.Key));
        }

        _hitsPaidUntil[(skill.skillID, victimId)] = paidUntil;
        return true;
    }
}

internal sealed class Cast(SkillMetaData root, Vector3 from, double at)
{
    private const int ShortestCountedCooldown = 1000;

    private Dictionary<(int Skill, int Victim), int>? _hits;

    public SkillMetaData Root => root;

    /// <summary>Where its reach is measured from.</summary>
    public Vector3 From { get; set; } = from;

    public bool HasHit { get; private set; }

    public bool HasEnded(double now) => now - at > CastLog.SecondsOfHits;

    /// <summary>A skill with a cooldown has only so many hits for each victim.</summary>
    public bool TryHit(SkillMetaData skill, int victimId)
    {
        HasHit = true;
        if (root.CD < ShortestCountedCooldown || skill.damageTimes <= 0)
        {
            return true;
        }

        _hits ??= [];
        return (_hits[(skill.skillID, victimId)] = _hits.GetValueOrDefault((skill.skillID, victimId)) + 1) <= skill.damageTimes;
    }
}
