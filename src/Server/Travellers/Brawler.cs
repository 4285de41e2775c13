namespace Server;

/// <summary>How a traveller fights: its combo, a skill now and then, and a breath between, which a person does not need.</summary>
internal sealed class Brawler
{
    private const float SecondsOfMove = 0.65f;
    private const float SecondsOfSkill = 1.7f;
    private const float SecondsOfBreath = 0.9f;
    private const float LongestChase = 25;

    private readonly Player _player;
    private readonly World _world;
    private readonly SkillMetaData[] _combo;
    private readonly SkillMetaData[] _skills;
    private int _move;

    public Brawler(Player player)
    {
        (_player, _world) = (player, player.World);
        var role = _world.Content.Row<RoleMetaData>(player.Hero.Class);
        _combo = [.. (role.att ?? []).Select(_world.Content.Row<SkillMetaData>).SelectMany(_world.Fights.Skills.FamilyOf)];

        // A leap would carry the figure that clients see away from where the server has it.
        _skills = [.. (role.skill ?? []).Select(_world.Content.Row<SkillMetaData>)
            .Where(skill => skill is { isMove: 0, firstAct.Count: 1 } && skill.unlockLv <= player.Hero.Level)];
    }

    public Creature? Target { get; set; }

    public float Range => Math.Max(2, _combo.FirstOrDefault()?.attackDis ?? 0);

    public bool IsInRange(Creature target) => _player.DistanceTo(target) <= Range + 0.5f;

    /// <summary>The one that it fights already, else a monster that is after it or its leader, else in a battle the nearest enemy.</summary>
    public Creature? FindTarget(Player? leader, bool seeksFights)
    {
        if (Target is { } old && !(IsFair(old) && (seeksFights || _player.DistanceTo(old) <= LongestChase)))
        {
            (Target, _move) = (null, 0);
        }

        // In a battle it turns to whoever is nearest after each combo.
        if (Target is null || (seeksFights && _move == 0))
        {
            Target = _player.InSight.OfType<Creature>().Where(other => IsWanted(other) && IsFair(other)).MinBy(_player.DistanceTo);
        }

        return _combo.Length > 0 ? Target : null;

        bool IsWanted(Creature other) => seeksFights
            || (other is Monster monster && _player.DistanceTo(monster) <= LongestChase
                && (monster.Mind?.Target == _player || (leader is not null && (monster.Mind?.Target == leader || monster.Foes.Contains(leader)))));
    }

    /// <summary>Returns the seconds that it takes.</summary>
    public float Strike(Creature target)
    {
        var log = _player.Combat.Casts;
        _player.Legs.Face(target.Position);
        if (_move == 0 && !_player.Combat.Has(BuffEffect.Silence) && _player.Room.Chance.Happens(0.5f)
            && _skills.Where(skill => log.IsReady(skill, _world.Now)).ToArray() is [_, ..] ready)
        {
            var skill = _player.Room.Chance.OneOf(ready);
            log.TryStartCooldown(skill, skill.CD / 1000.0, _world.Now);
            Play(skill, _world.Fights.Skills.FamilyOf(skill), target, SecondsOfSkill * 0.4f);
            _player.Room.After(SecondsOfSkill, ShowPlace);
            return SecondsOfSkill + SecondsOfBreath;
        }

        Play(_combo[_move], [_combo[_move]], target, SecondsOfMove * 0.5f);
        _move = (_move + 1) % _combo.Length;
        return SecondsOfMove + (_move == 0 ? SecondsOfBreath : 0);
    }

    // Its own shelter is no reason to leave a foe alone: it walks out of it.
    private bool IsFair(Creature other) => other is { IsDead: false, IsPresent: true } && other.Room == _player.Room
        && (other is Player hero ? _world.Fights.Pk.MayFight(_player, hero) && !PkRules.IsSheltered(hero) : other is Monster);

    // As a client does when a skill ends: onlookers may have seen it begin before the last step was done.
    private void ShowPlace()
    {
        if (_player is { IsPresent: true, HasStopped: true, IsDead: false })
        {
            Walking.ShowStop(_player);
        }
    }

    private void Play(SkillMetaData skill, IEnumerable<SkillMetaData> parts, Creature target, float secondsToHit)
    {
        _world.Fights.Casts.Begin(_player, skill, target);
        Casts.Show(_player, skill, target.Position);

        // Who steps out of the way in time is missed.
        _player.Room.After(secondsToHit, () =>
        {
            foreach (var part in _player.DistanceTo(target) <= Range + 1.5f ? parts : [])
            {
                _world.Fights.Blows.Roll(_player, target, part);
            }
        });
    }
}
