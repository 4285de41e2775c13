namespace Server;

/// <summary>
/// The state machine of a monster that the server drives: it idles and wanders, notices a hero, chases and strikes, and goes
/// home when it has been led too far. It decides only between two legs and between two blows.
/// </summary>
internal sealed class MonsterMind(Monster monster)
{
    private const float UsualLeash = 18;
    private const float SecondsBetweenLooks = 0.4f;
    private const float SecondsToGiveUp = 12;
    private const float SecondsOfFlinch = 0.3f;
    private const float SecondsOfPatience = 1;
    private const float SecondsOfLift = 1.2f;
    private const float SecondsBetweenRetreats = 5;
    private const float SecondsOfLeisure = 3.5f;
    private const float UndisturbedRange = 8;

    // A client's figure arrives a little later, and stalls if it is told to strike before.
    private const float SecondsToSettle = 0.3f;

    private readonly MonsterAttacks _attacks = new(monster);
    private double _nextThought = monster.Room.World.Now + 1.5;
    private double _nextPastime = monster.Room.World.Now + monster.Room.Chance.Between(3, 10);
    private double _nextRetreat;
    private double _engagedAt;
    private float _secondsBehind;
    private double _struckAt;
    private bool _isSteeled;
    private Vector3? _errand;
    private bool _isReturning;

    public Player? Target { get; private set; }

    /// <summary>A cart that it breaks open while no hero keeps it busy.</summary>
    public Cart? Booty { get; set; }

    public bool IsCasting => _attacks.IsCasting;

    /// <summary>It has nobody to fight, and is where it belongs.</summary>
    public bool IsAtRest => Target is null && !_isReturning;

    private double Now => monster.Room.World.Now;

    private float Leash => monster.Row.zhuiJi > 0 ? monster.Row.zhuiJi : UsualLeash;

    private bool CanWalk => monster.Speed > 0 && !monster.Combat.Has(BuffEffect.Root);

    public void Provoke(Player attacker, Reaction reaction)
    {
        _engagedAt = Now;
        float reeling = monster.Row.Type != 1 || reaction == Reaction.None ? 0 : reaction == Reaction.Lift ? SecondsOfLift : SecondsOfFlinch;
        if (monster.Legs.AreMoving)
        {
            // The client's figure had not set off yet, and is now that much behind.
            _secondsBehind = Math.Max(_secondsBehind, 2 * reeling);
        }
        else if (!_attacks.IsBusy && !_isSteeled)
        {
            _nextThought = Math.Max(_nextThought, Now + reeling);
            if (reeling > 0 && Target is not null && Now - _struckAt > SecondsOfPatience)
            {
                // Or a quick hand could keep it from ever striking back.
                _isSteeled = true;
                _attacks.Steel();
            }
        }

        if (Target is null && !_isReturning)
        {
            Engage(attacker, callsOthers: true);
        }
    }

    /// <summary>Lets it walk home as if it had been led too far.</summary>
    public void GiveUp() => (Target, _isReturning, _errand) = (null, true, null);

    public void Tick()
    {
        // Nobody would see what an unwatched monster does with its time.
        if (Now < _nextThought || monster.Legs.AreMoving || _attacks.IsBusy || (monster.Watchers.Count == 0 && Target is null && !_isReturning)
            || monster.Combat.Has(BuffEffect.Stun))
        {
            return;
        }

        if (_isReturning)
        {
            GoHome();
        }
        else if (Target is not null)
        {
            Fight(Target);
        }
        else
        {
            Idle();
        }
    }

    private void Engage(Player hero, bool callsOthers)
    {
        (Target, _errand, _engagedAt, _struckAt, _isSteeled) = (hero, null, Now, Now, false);
        foreach (var other in callsOthers && monster.Row.LianDong > 0 ? monster.Room.Objects.OfType<Monster>() : [])
        {
            if (other is { IsDead: false, Mind: { Target: null, _isReturning: false } mind } && other.DistanceTo(monster) <= monster.Row.LianDong)
            {
                mind.Engage(hero, callsOthers: false);
            }
        }
    }

    // One whose link is lost cannot defend itself, and would report no blow.
    private bool IsPrey(Player hero) => hero is { IsDead: false, IsPresent: true, IsAway: false } && hero.Room == monster.Room
        && hero.Position.DistanceTo(monster.Home.Position) <= Leash + _attacks.LongestRange && !PkRules.IsSheltered(hero);

    private Player? Nearest(IEnumerable<Player> heroes, float range)
    {
        Player? nearest = null;
        foreach (var hero in heroes)
        {
            if (hero.DistanceTo(monster) is var distance && distance <= range && Now >= hero.Combat.OverlookedUntil && IsPrey(hero))
            {
                (nearest, range) = (hero, distance);
            }
        }

        return nearest;
    }

    private void Idle()
    {
        var (row, chance) = (monster.Row, monster.Room.Chance);
        if (row.lookDis > 0 && Nearest(monster.Watchers, row.lookDis) is { } hero)
        {
            Engage(hero, callsOthers: true);
        }
        else if (Booty is { IsPresent: true })
        {
            Raid(Booty);
        }
        else if (!RunErrand() && Now >= _nextPastime)
        {
            _nextPastime = Now + chance.Between(6, 14);
            if (row.xunLuo > 0 && chance.Happens(0.65f))
            {
                _errand = monster.Room.Around(monster.Home.Position, row.xunLuo);
            }
            else if (!monster.Watchers.Any(hero => hero.DistanceTo(monster) < UndisturbedRange))
            {
                // A client plays this to its end, whatever happens.
                _attacks.Animate("Xiuxian");
                _nextThought = Now + SecondsOfLeisure;
            }
        }
        else if (_errand is null)
        {
            _nextThought = Now + SecondsBetweenLooks;
        }
    }

    private void Raid(Cart cart)
    {
        if (!CanWalk || !monster.Legs.Towards(cart.Position, near: cart.Row.modelRadius + monster.Radius + 0.5f))
        {
            _attacks.Raid(cart);
        }
    }

    private bool RunErrand()
    {
        _errand = _errand is { } goal && CanWalk && monster.Legs.Towards(goal) ? goal : null;
        return _errand is not null;
    }

    private void Fight(Player hero)
    {
        bool hasTired = monster.Position.DistanceTo(monster.Home.Position) > Leash || Now - _engagedAt > SecondsToGiveUp;
        if (hasTired || !IsPrey(hero))
        {
            Target = hasTired ? null : Nearest(monster.Foes, Leash) ?? Nearest(monster.Watchers, monster.Row.lookDis);
            (_isReturning, _errand) = (Target is null, null);
            return;
        }

        if (RunErrand())
        {
            return;
        }

        var skill = _attacks.Choose(hero);
        if (skill is not null)
        {
            if (Now - monster.Legs.RestingSince >= SecondsToSettle + _secondsBehind)
            {
                _attacks.Begin(skill, hero);
                (_struckAt, _isSteeled) = (Now, false);
                (_engagedAt, _secondsBehind) = (Now, 0);
            }
        }
        else if (CanWalk)
        {
            TakeUpPlace(hero);
        }
    }

    private void TakeUpPlace(Player hero)
    {
        float distance = monster.DistanceTo(hero);
        if (distance > _attacks.StrikingRange)
        {
            // Each comes a little from its own side, or a pack would stand in one spot.
            var side = Quaternion.Euler(0, (monster.Id % 5 * 22) - 44, 0) * (monster.Position - hero.Position).Flat.Normalized;
            monster.Room.Ground.Raycast(hero.Position, hero.Position + (side * _attacks.StrikingRange * 0.7f), out var place);
            _nextThought = monster.Legs.Towards(place) ? _nextThought : Now + SecondsBetweenLooks;
        }
        else if (distance < monster.Row.effectiveRange && Now >= _nextRetreat)
        {
            var away = (monster.Position - hero.Position).Flat.Normalized * monster.Row.effectiveRange;
            monster.Room.Ground.Raycast(monster.Position, monster.Position + away, out var refuge);
            _errand = refuge.DistanceTo(monster.Home.Position) < Leash ? refuge : null;
            _nextRetreat = Now + SecondsBetweenRetreats;
        }
    }

    private void GoHome()
    {
        if (!monster.Legs.Towards(monster.Home.Position))
        {
            _isReturning = false;
            _attacks.Reset();
            monster.Recover();
        }
    }
}
