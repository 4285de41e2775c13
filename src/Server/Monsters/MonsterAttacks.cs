namespace Server;

/// <summary>
/// Chooses and plays a monster's blows and skills. Whether they hit, the clients find out; only against the server's own
/// heroes are the dice rolled here.
/// </summary>
internal sealed class MonsterAttacks
{
    private const float UsualSeconds = 1;
    private const float SecondsBeforeFirstSkill = 2;

    private readonly Monster _monster;
    private readonly World _world;
    private readonly SkillMetaData? _blow;
    private readonly SkillMetaData[] _skills;
    private readonly List<(int Percent, SkillMetaData Skill)> _lastResorts = [];
    private double _busyUntil;
    private double _nextSkill = double.PositiveInfinity;

    public MonsterAttacks(Monster monster)
    {
        (_monster, _world) = (monster, monster.Room.World);
        _blow = _world.Content.Find<SkillMetaData>(monster.Row.attackID);
        _skills = [.. (monster.Row.Skill ?? []).Select(_world.Content.Row<SkillMetaData>)];
        StrikingRange = Math.Max(1.5f, (_blow ?? _skills.FirstOrDefault())?.attackDis ?? 0);
        LongestRange = _skills.Select(skill => (float)skill.attackDis).Append(StrikingRange).Max();
        Reset();
    }

    public float StrikingRange { get; }

    public float LongestRange { get; }

    public bool IsBusy => _world.Now < _busyUntil;

    /// <summary>Its skill has been announced on the ground, and it must stay there.</summary>
    public bool IsCasting { get; private set; }

    public void Reset()
    {
        _nextSkill = double.PositiveInfinity;
        _lastResorts.Clear();
        _lastResorts.AddRange((_monster.Row.conditionSkill ?? []).Select(entry => (entry.Key, _world.Content.Row<SkillMetaData>(entry.Value))));
    }

    /// <summary>What is ready and in range, the strongest first.</summary>
    public SkillMetaData? Choose(Player target)
    {
        float distance = _monster.DistanceTo(target);

        // What reaches far opens the fight, or it would never be seen in flight.
        bool opensFromAfar = double.IsInfinity(_nextSkill) && distance > StrikingRange + 1;
        _nextSkill = Math.Min(_nextSkill, _world.Now + (opensFromAfar ? 0 : SecondsBeforeFirstSkill));
        if (_world.Now >= _nextSkill && !_monster.Combat.Has(BuffEffect.Silence))
        {
            foreach (var (percent, skill) in _lastResorts)
            {
                if (100 * _monster.Health <= percent * _monster.MaxHealth && IsUsable(skill))
                {
                    return skill;
                }
            }

            if (Array.Find(_skills, IsUsable) is { } special)
            {
                return special;
            }
        }

        return _blow is not null && IsUsable(_blow) ? _blow : null;

        bool IsUsable(SkillMetaData skill) =>
            _monster.Combat.Casts.IsReady(skill, _world.Now) && distance <= Math.Max(skill.attackDis, StrikingRange);
    }

    public void Begin(SkillMetaData skill, Player target)
    {
        float seconds = TakeUp(skill, target);
        _world.Fights.Casts.Begin(_monster, skill, target);
        if (skill == _blow)
        {
            Animate("Attack");
        }
        else
        {
            Cast(skill, target, seconds);
        }

        if (target.IsServersOwn)
        {
            _monster.Room.After(seconds * 0.6f, () => Strike(skill, target));
        }
    }

    /// <summary>Strikes a cart, if it is ready to. No client reports such a blow, unless it touches a hero who stands there too.</summary>
    public void Raid(Cart cart)
    {
        if (_blow is null || !_monster.Combat.Casts.IsReady(_blow, _world.Now))
        {
            return;
        }

        float seconds = TakeUp(_blow, cart);
        _world.Fights.Casts.Begin(_monster, _blow, target: null);
        Animate("Attack");
        _monster.Room.After(seconds * 0.6f, () =>
        {
            if (_monster is { IsPresent: true, IsDead: false } && cart.IsPresent)
            {
                cart.Suffer(_monster, _blow.skillID);
            }
        });
    }

    /// <summary>Its figure flinches no more, until its next blow is over.</summary>
    public void Steel()
    {
        if (_blow is not null)
        {
            ShowReady(_blow, true);
        }
    }

    public void Animate(string parameter, Pose? at = null)
    {
        var news = new S2C_SyncAnimator { objectID = (uint)_monster.Id, animatorParamName = parameter, animatorParamValue = true };
        (news.curX, news.curY, news.curZ, news.curHeading) = at ?? _monster.Pose;
        _monster.Broadcast(news);
    }

    /// <summary>Turns to the target and starts the cooldown. Returns the seconds for which the monster is busy.</summary>
    private float TakeUp(SkillMetaData skill, WorldObject target)
    {
        float seconds = skill.exitTime > 0 ? skill.exitTime : UsualSeconds;
        _busyUntil = _world.Now + seconds;
        _monster.Legs.Face(target.Position);
        _monster.Combat.Casts.TryStartCooldown(skill, skill.CD / 1000.0, _world.Now);

        // This also says where it stands. A figure that was made only after the walk here would strike the air for good.
        _monster.Room.After(seconds, () => Ready(skill, false));
        return seconds;
    }

    private void Cast(SkillMetaData skill, Player target, float seconds)
    {
        _lastResorts.RemoveAll(entry => entry.Skill == skill);

        // A client starts a skill only from rest, and a plain blow between two lets the player breathe.
        _busyUntil += 0.3;
        _nextSkill = _busyUntil + 1;
        Ready(skill, true);
        var news = new S2C_UseSkill { objectId = _monster.Id, skillId = skill.skillID, curHeading = _monster.Pose.Heading, targetId = target.Id };
        (news.targetPosX, news.targetPosY, news.targetPosZ, _) = target.Pose;
        _monster.Broadcast(news);
        if (skill is { isMove: 1, rangeValue: [int metres, ..] })
        {
            Charge(metres, seconds);
        }
    }

    // A client takes the place of an animator message as a destination, and goes there when the skill reaches its state "Walk".
    // Sent with the cast, it would call the skill off.
    private void Charge(float metres, float seconds)
    {
        var (room, start) = (_monster.Room, _monster.Pose);
        room.Ground.Raycast(start.Position, start.Position + (start.Forward * metres), out var end);
        WhileAlive(seconds / 3, () => Animate("Idle", start with { Position = end }));
        WhileAlive(seconds - (metres / _monster.Speed) - 0.2f, () => _monster.Legs.Rush(end));

        void WhileAlive(float delay, Action step) => room.After(delay, () =>
        {
            if (!_monster.IsDead)
            {
                step();
            }
        });
    }

    private void Ready(SkillMetaData skill, bool isReady)
    {
        IsCasting = isReady;
        ShowReady(skill, isReady);
    }

    private void ShowReady(SkillMetaData skill, bool isReady)
    {
        if (!_monster.IsDead)
        {
            var news = new S2C_ReadyForSkill { objectId = _monster.Id, skillId = skill.skillID, ready = isReady };
            (news.curX, news.curY, news.curZ, news.curHeading) = _monster.Pose;
            _monster.Broadcast(news);
        }
    }

    private void Strike(SkillMetaData skill, Player target)
    {
        if (_monster.DistanceTo(target) <= Math.Max(skill.attackDis, StrikingRange) + 1)
        {
            _world.Fights.Blows.Roll(_monster, target, skill);
        }
    }
}
