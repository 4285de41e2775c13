namespace Server;

/// <summary>One creature's recent casts, by which its next ones and their hits are judged.</summary>
internal sealed class CastLog
{
    // Reports that the network has delivered in a bunch: a lost packet holds up all behind it for a second.
    private const double Jitter = 1.5;

    // A skill waits so long for the one before it. That gains a client nothing, since its hits wait too.
    private const double LongestWait = 4;

    // A projectile may land after the next skill has begun, and its report be held up.
    private const double SecondsInFlight = 2;

    private const double SecondsOfGaps = 6;

    private readonly List<Cast> _casts = [];
    private readonly Dictionary<int, double> _readyAt = [];

    // The last that its user's own body plays.
    private Cast? _latest;

    public double TransformedUntil { get; set; }

    /// <summary>The combo's last move.</summary>
    public SkillMetaData? LastMove { get; set; }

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

    /// <summary>A hero has one body: its next skill begins when the last is over. Null for one that comes too soon even to wait for that.</summary>
    /// <param name="now">When it was cast, as far as one can know.</param>
    /// <param name="freeFrom">When nothing else keeps the hero from it.</param>
    public Cast? TryBegin(SkillMetaData root, SkillSource source, SkillTiming? timing, double cooldown, Vector3 from, double now, double freeFrom)
    {
        double beginsAt = Math.Max(freeFrom, Math.Max(_readyAt.GetValueOrDefault(root.skillID), _latest?.FreeAt(source) ?? 0));
        if (beginsAt > now + LongestWait)
        {
            return null;
        }

        if (_latest is not null)
        {
            _latest.Held = Math.Max(_latest.Held, beginsAt - _latest.BeginsAt);
            _latest.EndsAt = Math.Min(_latest.EndsAt, now + SecondsInFlight);
        }

        _readyAt[root.skillID] = beginsAt + cooldown;
        return _latest = Add(new(root, source, timing, from, beginsAt), now);
    }

    /// <summary>For one that keeps no hero's body busy.</summary>
    public Cast Add(Cast cast, double now)
    {
        _casts.RemoveAll(old => now > old.EndsAt);
        _casts.Add(cast);
        return cast;
    }

    public bool MayHaveGaps(double now) => now - ReconnectedAt <= SecondsOfGaps;

    /// <summary>Casts do not outlast their room.</summary>
    public void Forget()
    {
        _casts.Clear();
        _latest = null;
        TransformedUntil = CompanionCalledUntil = 0;
    }

    /// <summary>The oldest that can still hit and that the condition holds for.</summary>
    public Cast? Find(Predicate<Cast> condition, double now) => _casts.Find(cast => now <= cast.EndsAt && condition(cast));

    /// <summary>Takes the hit from the cast's, and says when it lands: now, or when the skill has come so far.</summary>
    /// <param name="offset">As the cast has given it.</param>
    public double Hit(Cast cast, string damageId, int victimId, double offset, double now)
    {
        // The body can't have begun the next skill before this blow.
        if (cast != _latest && cast.Source != SkillSource.Companion)
        {
            _latest?.BeginsAt += Math.Max(0, offset - cast.Held);
        }

        cast.CountHit(damageId, victimId);
        cast.Held = Math.Max(cast.Held, offset);
        return Math.Max(now, cast.BeginsAt + offset);
    }
}
