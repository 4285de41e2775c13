namespace Server;

/// <summary>How often a skill may hit one victim by its row alone: for blows whose casts the server cannot follow.</summary>
internal sealed class HitRate
{
    // Reports that the network has delivered in a bunch.
    private const double Jitter = 1.5;

    private readonly Dictionary<(int Skill, int Victim), double> _paidUntil = [];

    /// <summary>A leaky bucket that holds two of the client's windows.</summary>
    public bool TryHit(SkillMetaData skill, int victimId, double now)
    {
        if (skill.damageTimes <= 0 || skill.damageInterval <= 0)
        {
            return true;
        }

        double cost = 0.9 * skill.damageInterval / skill.damageTimes;
        double paidUntil = Math.Max(now, _paidUntil.GetValueOrDefault((skill.skillID, victimId))) + cost;
        if (paidUntil - now > skill.damageInterval + Math.Max(Jitter, skill.damageInterval))
        {
            return false;
        }

        if (_paidUntil.Count > 64)
        {
            _paidUntil.Where(entry => entry.Value < now).ToList().ForEach(entry => _paidUntil.Remove(entry.Key));
        }

        _paidUntil[(skill.skillID, victimId)] = paidUntil;
        return true;
    }
}
