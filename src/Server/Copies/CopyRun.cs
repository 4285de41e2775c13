namespace Server;

/// <summary>
/// One run of a copy, from its first player's arrival to victory or defeat. No client ends a copy: what one says of
/// the end is a claim, and the server judges by its own kills and clock.
/// </summary>
internal abstract class CopyRun(Room room)
{
    public const int Won = 1;
    public const int Lost = 2;

    private const uint ExperienceAward = 1;
    private const uint ItemAward = 2;
    private const int ExperienceForALevelOfTheCopy = 20;

    // The last blow is seen before the verdict covers it.
    private const float SecondsToTheVerdict = 1.5f;

    private readonly Dictionary<Player, S2C_CopyEnd> _verdicts = [];

    // From the decision until their verdict.
    private readonly HashSet<Player> _unpaidWinners = [];
    private readonly HashSet<Player> _fallen = [];
    private double? _begunAt;
    private double? _decidedAt;

    public bool IsDecided => _decidedAt is not null;

    /// <summary>Whether a client can begin in the middle. A level script always starts from its beginning.</summary>
    public bool CanBeResumed => !IsDecided && room.Copy.levelGameplay is not [_, ..];

    protected Room Room => room;

    protected World World => room.World;

    protected double Age => (_decidedAt ?? World.Now) - _begunAt ?? 0;

    /// <summary>The players with a client.</summary>
    protected IEnumerable<Player> Persons => room.Players.Where(player => !player.IsServersOwn);

    protected double? EndsAt => room.Copy.passTime > 0 ? _begunAt + room.Copy.passTime : null;

    /// <summary>Whether one more who asks for this copy belongs in this run.</summary>
    public virtual bool Welcomes(Player player) => false;

    public virtual Pose Entrance(Player player) => Landing.AtBornPoint(room);

    /// <summary>Also after a reconnect.</summary>
    public void OnArrived(Player player)
    {
        if (_begunAt is null)
        {
            _begunAt = World.Now;
            Begin(player);
        }

        player.Send(PastOf(player));
        Brief(player);
        TellVerdict(player);
    }

    /// <summary>What a client waits for may have been lost with its link, and the run would go on before its scene stands.</summary>
    public virtual void RepeatAnswers(Player player) => TellVerdict(player);

    public virtual void OnLeaving(Player player)
    {
        if (_unpaidWinners.Remove(player) && !_verdicts.ContainsKey(player))
        {
            Reward(player);
            CountVictory(player);
        }

        _verdicts.Remove(player);
    }

    public void NoteKill(Creature victim, Creature? killer)
    {
        if (victim is Player player)
        {
            _fallen.Add(player);
        }

        OnKilled(victim, killer);
    }

    /// <summary>Anybody may give up. A victory is told when the server sees it, and no sooner.</summary>
    public void OnClaim(Player player, bool hasWon)
    {
        if (_verdicts.TryGetValue(player, out var verdict))
        {
            player.Send(verdict);
        }
        else if (!hasWon && !IsDecided)
        {
            Judge(player, hasWon: false);
        }
    }

    public void Tick()
    {
        if (_begunAt is null || IsDecided)
        {
            return;
        }

        if (World.Now >= EndsAt)
        {
            OnTimeUp();
        }
        else
        {
            Advance();
        }
    }

    protected abstract void Begin(Player first);

    protected virtual void OnKilled(Creature victim, Creature? killer)
    {
        if (victim is Player && room.Copy.FuHuoDian is not [_, ..] && Persons.All(person => person.IsDead))
        {
            Decide(_ => false);
        }
    }

    protected virtual void Advance()
    {
    }

    protected virtual void OnTimeUp() => Decide(_ => false);

    protected virtual void Brief(Player player) => player.Send(Clock(EndsAt, killed: 0));

    protected S2C_CopyEndTime Clock(double? waveEndsAt, int killed) => new()
    {
        mapId = room.MapId,
        endTime = EndsAt is { } end ? World.ToClientTime(end) : 0,
        waveID = room.WaveId,
        waveEndTime = waveEndsAt is { } waveEnd ? World.ToClientTime(waveEnd) : 0,
        monsterCount = killed,
    };

    protected void Decide(Func<Player, bool> hasWon)
    {
        if (IsDecided)
        {
            return;
        }

        _decidedAt = World.Now;
        _unpaidWinners.UnionWith(Persons.Where(person => person.IsPresent && hasWon(person)));
        foreach (var player in Persons)
        {
            room.After(SecondsToTheVerdict, () => Judge(player, _unpaidWinners.Remove(player)));
        }

        room.After(SecondsToTheVerdict, Finish);
    }

    /// <summary>The verdicts have gone out.</summary>
    protected virtual void Finish()
    {
    }

    // For a client that was not there all the time: the seconds that the run has taken so far, and whether its hero has fallen in it.
    private S2C_SyncCopyData PastOf(Player player) =>
        new() { copyData = new() { copyID = room.Copy.ID, copyParam1 = (int)Age, copyParam2 = _fallen.Contains(player) ? 1 : 0 } };

    private void Judge(Player player, bool hasWon)
    {
        var verdict = new S2C_CopyEnd { result = hasWon ? Won : Lost };
        if (!room.Players.Contains(player) || !_verdicts.TryAdd(player, verdict))
        {
            return;
        }

        if (hasWon)
        {
            verdict.elem.AddRange(Reward(player));
        }

        TellVerdict(player);
        if (hasWon)
        {
            CountVictory(player);
        }
    }

    // Who is still loading hears it on arrival.
    private void TellVerdict(Player player)
    {
        if (player.IsPresent && _verdicts.TryGetValue(player, out var verdict))
        {
            player.Send(verdict);
        }
    }

    private void CountVictory(Player player) => World.Quests.Count(player, QuestGoal.Copy, room.Copy.ID);

    // The copy's own prize for who has none yet, else one of its rewards by chance; and experience.
    private List<XAwardElem> Reward(Player player)
    {
        var prizes = Fitting(room.Copy.firstAwardID).Where(prize => player.Hero.FindItem(prize.Row.ID) is null).ToArray() is [_, ..] first
            ? first
            : [.. Fitting(room.Copy.reward)];
        List<XAwardElem> awards = [];
        if (prizes.Length > 0)
        {
            var (item, count) = prizes[room.Chance.Next(prizes.Length)];
            World.Inventory.Reward(player, new() { [item.ID] = count }, replaces: false);
            awards.Add(new() { awardTypeID = ItemAward, awardValue = (uint)item.ID, awardNum = (uint)count });
        }

        int experience = ExperienceForALevelOfTheCopy * room.Copy.minLevel;
        World.Levels.Give(player, experience);
        awards.Add(new() { awardTypeID = ExperienceAward, awardNum = (uint)experience });
        return awards;

        IEnumerable<(ItemMetaData Row, int Count)> Fitting(Dictionary<int, string>? items) =>
            World.Inventory.Fitting(player.Hero, items?.ToDictionary(entry => entry.Key, entry => int.Parse(entry.Value)));
    }
}
