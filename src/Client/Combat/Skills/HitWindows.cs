/*
 * Admits or refuses hits for each pair of skill and victim. Admit opens a window at the first hit
 * and counts later ones against it; Sweep, on a repeating timer, drops windows whose interval has
 * passed. The timer is needed only while windows are open: Admit starts it, and Sweep or Clear
 * removes it.
 */
namespace Client.Combat;

/// <summary>A fixed-window rate limit: so many hits of one skill on one victim, counted from the first.</summary>
internal sealed class HitWindows
{
    private readonly Dictionary<(int Skill, int Victim), SkillDamageTimes> _open = [];
    private int _sweeper = TimerManager.NoTimer;

    public bool Admit(int skillID, int victimID)
    {
        if (_open.TryGetValue((skillID, victimID), out var window))
        {
            // With damageTimes 3 the first hit set the count to 1, so hits two and three pass and
            // the fourth is refused.
            return ++window.curTimes <= window.maxTimes;
        }

        var skill = MetaDataManager.Instance.GetSkillMetaData(skillID);
        if (skill is { damageInterval: > 0, damageTimes: > 0 })
        {
            _open[(skillID, victimID)] = new()
            {
                startTime = Time.RealSinceStart,
                interval = skill.damageInterval,
                maxTimes = skill.damageTimes,
                curTimes = 1,
            };
            if (_sweeper == TimerManager.NoTimer)
            {
                _sweeper = TimerUtil.Every(SkillProxy.DAMAGE_TIMER_INTERVAL, Sweep);
            }
        }

        // A known skill without both limits passes uncounted; an unknown one is refused.
        return skill is not null;
    }

    public void Clear()
    {
        _open.Clear();
        TimerUtil.Remove(ref _sweeper);
    }

    private void Sweep(object? param, float passTime)
    {
        foreach (var (key, window) in _open)
        {
            if (Time.RealSinceStart - window.startTime >= window.interval)
            {
                _open.Remove(key);
            }
        }

        if (_open.Count == 0)
        {
            TimerUtil.Remove(ref _sweeper);
        }
    }
}
