using Server;

namespace Play.Tests.Servers;

/// <summary>
/// A scripted client's fight: the strongest skill that is ready, else the combo's next move. At pace 1 it does what the best
/// player could, at any other it casts and hits that many times as fast.
/// </summary>
internal sealed class Striker(Server.World world, Hero hero, float pace)
{
    private readonly SkillMetaData[] _moves =
        [.. world.Fights.Skills.FamilyOf(world.Content.Row<SkillMetaData>(world.Content.Row<RoleMetaData>(hero.Class).att![0]))];

    private readonly Dictionary<SkillMetaData, double> _readyAt =
        world.Content.Row<RoleMetaData>(hero.Class).skill!.ToDictionary(world.Content.Row<SkillMetaData>, _ => 0.0);

    private readonly PriorityQueue<string, double> _blows = new();
    private double _freeAt = world.Now;
    private int _move;

    /// <summary>All that is due by now.</summary>
    public void Act(Action<int> cast, Action<string> hit)
    {
        while (true)
        {
            if (_blows.TryPeek(out string? blow, out double at) && at <= Math.Min(_freeAt, world.Now))
            {
                _blows.Dequeue();
                hit(blow);
            }
            else if (_freeAt <= world.Now)
            {
                Begin(cast);
            }
            else
            {
                return;
            }
        }
    }

    private void Begin(Action<int> cast)
    {
        var skill = _readyAt.Where(entry => entry.Value <= _freeAt && Worth(entry.Key) > 0).Select(entry => entry.Key).MaxBy(Worth);
        if (skill is null)
        {
            skill = _moves[_move++ % _moves.Length];
        }
        else
        {
            _readyAt[skill] = _freeAt + (skill.CD / 1000.0 / pace);
        }

        cast(skill.skillID);
        var timing = world.Content.TimingOf(skill.skillID)!;
        foreach (var (row, times) in timing.Blows)
        {
            _blows.EnqueueRange(times.Take(skill.damageTimes).Select(seconds => (row, _freeAt + (seconds / pace))));
        }

        _freeAt += timing.Seconds / pace;
    }

    private float Worth(SkillMetaData skill) =>
        world.Content.TimingOf(skill.skillID)!.Blows.Sum(blow => blow.Value.Length * world.Content.Find<DamageMetaData>(blow.Key)!.DamagePercent);
}
