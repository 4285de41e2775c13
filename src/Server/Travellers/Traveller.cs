namespace Server;

/// <summary>
/// The mind of one traveller, by priority: rise when fallen, fight when it must, keep up with its team's leader, and otherwise
/// pass the time. Apart from steps and blows it acts through the requests that a client would send.
/// </summary>
internal sealed class Traveller
{
    private const float SecondsFallen = 5;
    private const float CloseBehind = 3.5f;
    private const float FarBehind = 16;

    private readonly Queue<(double Due, object Request)> _answers = new();
    private readonly Brawler _brawler;
    private readonly Pastimes? _pastimes;
    private double _nextThought;
    private bool _hasFallen;

    /// <param name="haunt">Says where it likes to be; null for one that is only there for a battle.</param>
    public Traveller(Player player, int? haunt)
    {
        (Player, _brawler) = (player, new(player));
        _pastimes = haunt is { } number ? new(this, number) : null;
        player.Overhear = Overhear;
    }

    public Player Player { get; }

    public bool IsRecruit => _pastimes is null;

    private double Now => Player.World.Now;

    public void Ask(object request) => Player.World.Requests.Handle(Player, request);

    public void Attack(Creature target) => _brawler.Target = target;

    public void Ride(bool rides)
    {
        if (rides != Player.Ridden is not null && Player.Room.Copy.MapKind != MapType.COPY)
        {
            Ask(new C2S_MountRide { ride = rides ? 1 : 0 });
        }
    }

    /// <summary>Takes the next leg; false, and standing, when it has arrived or can get no nearer.</summary>
    public bool Walk(Vector3 goal, float near = 0)
    {
        bool walks = Player.Legs.Towards(goal, near);
        if (!walks && !Player.HasStopped)
        {
            Walking.ShowStop(Player);
        }

        Player.HasStopped = !walks;
        return walks;
    }

    public void Tick(float seconds)
    {
        while (_answers.TryPeek(out var answer) && answer.Due <= Now)
        {
            Ask(_answers.Dequeue().Request);
        }

        if (!Player.IsPresent)
        {
            Player.Legs.Halt();
            _pastimes?.Interrupt();
            Ask(new C2S_EnterScene());
            _nextThought = Now + 1;
            return;
        }

        Player.Legs.Tick(seconds);
        if (Now >= _nextThought && !Player.Legs.AreMoving && !Player.Combat.Has(BuffEffect.Stun))
        {
            _nextThought = Now + Think();
        }
    }

    // Returns the seconds until it thinks again.
    private float Think()
    {
        if (Player.IsDead)
        {
            if (!(_hasFallen = !_hasFallen))
            {
                Rise();
            }

            return _hasFallen ? SecondsFallen : 2;
        }

        _hasFallen = false;
        var leader = Ties.LeaderOf(Player) is { } other && other != Player && !IsRecruit ? other : null;
        bool isLeftBehind = leader is not null && (leader.Room != Player.Room || leader.DistanceTo(Player) > 2 * FarBehind);
        if (!isLeftBehind && _brawler.FindTarget(leader, seeksFights: IsRecruit) is { } target)
        {
            Ride(false);

            // No blow on a hero counts from within a safe area.
            bool mustStepOut = target is Player && PkRules.IsSheltered(Player);
            bool isPlaced = _brawler.IsInRange(target) && !mustStepOut && !(leader is not null && Formation.Crowds(Player, leader));
            bool stays = isPlaced || Player.Combat.Has(BuffEffect.Root);
            return stays || !Approach(target, leader, mustStepOut ? 0 : _brawler.Range * 0.8f) ? Strike(target) : 0;
        }

        if (leader is not null)
        {
            _pastimes?.Interrupt();
            return Follow(leader);
        }

        return _pastimes?.Step() ?? MeetTheFoe();
    }

    private bool Approach(Creature target, Player? leader, float reach) => leader is null || reach == 0
        ? Walk(target.Position, reach)
        : Walk(Formation.PlaceAt(target, leader, Player, reach));

    // Every side of a battle starts in a shelter, where nobody can be struck.
    private float MeetTheFoe()
    {
        var starts = Player.Room.Wave.bornpoints ?? [];
        var middle = starts.Aggregate(Vector3.Zero, (sum, start) => sum + (start.position.ToVector3() / starts.Length));
        return Walk(middle, CloseBehind) ? 0 : 0.5f;
    }

    private float Strike(Creature target)
    {
        Stand(0);
        return _brawler.IsInRange(target) ? _brawler.Strike(target) : 0.5f;
    }

    private float Stand(float seconds)
    {
        Walk(Player.Position);
        return seconds;
    }

    private void Rise()
    {
        if (Player.Room.Copy.FuHuoDian is [_, ..] || !IsRecruit)
        {
            Player.World.Fights.Revival.Raise(Player, Revival.AtRevivalPoint);
        }
    }

    private float Follow(Player leader)
    {
        var room = leader.Room;
        if (room != Player.Room)
        {
            bool isShared = room.Copy.IsTeamCopy || room.Copy.MapKind is not (MapType.COPY or MapType.FACTION);
            if (leader.IsPresent && isShared)
            {
                Player.World.Travel.Transfer(Player, room, leader.Pose with { Position = Formation.PlaceBeside(leader, Player) });
            }
            else if (Player.Room.Copy.MapKind == MapType.COPY && !isShared)
            {
                Ask(new C2S_LeaveCopy());
            }

            return Stand(1);
        }

        float distance = Player.DistanceTo(leader);
        Ride(leader.Ridden is not null || distance > FarBehind || (Player.Ridden is not null && distance > 2 * CloseBehind));
        return !Formation.IsKept(Player, leader) && Walk(Formation.PlaceBeside(leader, Player)) ? 0 : Stand(0.3f);
    }

    // This runs in the middle of somebody else's request, so the answer waits; a person would need a moment too.
    private void Overhear(object record)
    {
        if (record is S2C_RoleHPChange { skillOrBuff: true } hit && hit.targetId == Player.Id)
        {
            _brawler.Target ??= Player.Room.Find<Creature>(hit.objectId);
        }
        else if (!IsRecruit && Invitations.Accept(record) is { } answer)
        {
            _answers.Enqueue((Now + 1, answer));
        }
    }
}
