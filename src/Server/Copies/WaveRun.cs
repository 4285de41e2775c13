namespace Server;

/// <summary>A copy of monsters, wave after wave. Its type says what brings the next wave; the last one's end is the victory.</summary>
internal sealed class WaveRun(Room room) : CopyRun(room)
{
    private const float SecondsBetweenWaves = 1.5f;

    // No hero fells a whole wave sooner. Who seems to, by a client that reports hits as fast as the server takes them, waits.
    private const float LeastSecondsForAWave = 4;

    // A client counts whole seconds down, so its clock ends early.
    private const float ClockSlack = 2;

    // For a client's request that is due: it may have been lost with a link.
    private const float Patience = 10;

    // A little more than the time between a client's pings.
    private static readonly TimeSpan UsualSilence = TimeSpan.FromSeconds(7);

    private WaveMonsters _wave = null!;
    private double? _waveEndsAt;
    private double _waveBegunAt;
    private double? _clearedAt;
    private bool _isNextWanted;
    private bool _isEndWanted;

    /// <summary>
    /// How many levels its heroes are, on average, above the one at which it opens. Its monsters gain as many, or they would soon
    /// threaten nobody. A copy with a level script belongs to the story, and its monsters stay as their rows have them.
    /// </summary>
    public int LevelsOutgrown => Room.Copy.levelGameplay is [_, ..] ? 0
        : Math.Max(0, (int)Persons.Select(person => person.Hero.Level).DefaultIfEmpty().Average() - Room.Copy.minLevel);

    private WaveMetaData? Row => World.Content.WaveRow(Room.Copy.ID, Room.WaveId);

    // The lesson never runs out of foes.
    private int NextId => Row?.nextID is > 0 and var next ? next : Room.Copy.ID == CopyIds.Tutorial ? Room.WaveId : 0;

    private CopyType Kind => Room.Copy.CopyKind;

    public override bool Welcomes(Player player) => Room.Copy.IsTeamCopy && !IsDecided && Room.Players.Count < Room.Copy.teamNum
        && Room.Players.Exists(other => other != player && Ties.AreTeammates(player, other));

    public void OnMoved(Vector3 from, Vector3 to) => _wave.ReleaseAreasOnWay(from, to);

    public void WantNextWave() => _isNextWanted = true;

    public void WantWaveEnd() => _isEndWanted = true;

    public override void RepeatAnswers(Player player)
    {
        base.RepeatAnswers(player);
        if (Kind == CopyType.CLIMB_TOWER && _clearedAt is not null)
        {
            (_isEndWanted, _clearedAt) = (true, World.Now);
        }
    }

    protected override void Begin(Player first)
    {
        BeginWave();
        if (Room.Copy.IsTeamCopy)
        {
            World.Outings.Call(first, Room);
        }
    }

    // At the start there is only a clock to tell, if at all: a client under a level script sets its first wave up late, and counts no foes before.
    protected override void Brief(Player player)
    {
        if (Age > 0 || EndsAt is not null || _waveEndsAt is not null)
        {
            player.Send(Clock(_waveEndsAt ?? EndsAt, _wave.Killed));
        }
    }

    protected override void Advance()
    {
        _wave.Tick();
        _clearedAt ??= _wave.IsCleared && World.Now >= _waveBegunAt + LeastSecondsForAWave ? World.Now : null;
        if (_isEndWanted && _clearedAt is not null)
        {
            _isEndWanted = false;
            Room.Broadcast(new S2C_WaveEnd { waveID = (uint)Room.WaveId, succ = true });
        }

        if (NextId >= 1 && IsNextDue())
        {
            NextWave();
        }
        else if (_clearedAt is not null && NextId < 1)
        {
            Decide(_ => true);
        }
        else if (_clearedAt is null && Kind == CopyType.CLIMB_TOWER && World.Now >= _waveEndsAt)
        {
            Decide(_ => false);
        }
    }

    protected override void Finish()
    {
        if (Room.Copy.IsTeamCopy)
        {
            _wave.RemoveLiving();
        }
    }

    private bool IsNextDue() => Kind switch
    {
        CopyType.PERSONAL_MONEY => World.Now >= _waveEndsAt + (_isNextWanted ? -ClockSlack : Patience),

        // The next floor's time would run while nobody is there to climb it.
        CopyType.CLIMB_TOWER when !Persons.All(person => person.Link?.Silence < UsualSilence) => false,
        CopyType.ATTRIBUTE_MATERIAL or CopyType.CLIMB_TOWER => World.Now >= _clearedAt + (_isNextWanted ? SecondsBetweenWaves : Patience),
        _ => World.Now >= _clearedAt + SecondsBetweenWaves,
    };

    private void NextWave()
    {
        _wave.RemoveLiving();
        Array.ForEach([.. Room.Objects.OfType<Teleport>()], Room.Remove);
        Room.WaveId = NextId;
        Room.Broadcast(new S2C_NextWave { nextWaveID = Room.WaveId });
        BeginWave();
        Landmarks.PlaceTeleports(Room);
        Room.Broadcast(Clock(_waveEndsAt ?? EndsAt, killed: 0));
    }

    private void BeginWave()
    {
        _waveEndsAt = Row is { challageTime: > 0 and var seconds } ? World.Now + seconds : null;
        _waveBegunAt = World.Now;
        (_clearedAt, _isNextWanted, _isEndWanted) = (null, false, false);
        _wave = new WaveMonsters(Room);
        foreach (var player in Room.Players.Where(player => player.IsPresent).ToArray())
        {
            OnMoved(player.Position, player.Position);
        }
    }
}
