namespace Server;

/// <summary>One line of a map, or one private copy, with all that stands in it. It ends when its last player has left.</summary>
internal sealed class Room
{
    private readonly Dictionary<int, WorldObject> _objects = [];
    private readonly List<WorldObject> _ticking = [];
    private readonly PriorityQueue<Action, (double Time, long Order)> _due = new();
    private long _lastOrder;

    public Room(World world, CopyMetaData copy, int line, ulong owner)
    {
        (World, Copy, Line, Owner) = (world, copy, line, owner);
        Chance = new Random(world.Chance.Next());
        Ground = world.Content.Ground(copy.ID) ?? throw new InvalidDataException($"The copy {copy.ID} has no ground.");
        Sight = new Sight(this);
    }

    public World World { get; }

    public CopyMetaData Copy { get; }

    public int Line { get; }

    public int MapId => MapIdOf(Copy.ID, Line);

    /// <summary>The GUID of the hero, team or faction whose room it is; 0 for a line that is open to all.</summary>
    public ulong Owner { get; }

    public Random Chance { get; }

    public WalkMesh Ground { get; }

    public Sight Sight { get; }

    /// <summary>Null on a map that is no copy.</summary>
    public CopyRun? Run { get; set; }

    public int WaveId { get; set; } = 1;

    public Wave Wave => World.Content.Wave(Copy.ID, WaveId) ?? throw new InvalidDataException($"The copy {Copy.ID} has no wave {WaveId}.");

    /// <summary>Those who are present, and those on their way here.</summary>
    public List<Player> Players { get; } = [];

    /// <summary>All that is present, players included.</summary>
    public Dictionary<int, WorldObject>.ValueCollection Objects => _objects.Values;

    public bool IsOpen { get; set; } = true;

    public static int MapIdOf(int copyId, int line) => (copyId << 16) + line;

    public T? Find<T>(int id) where T : WorldObject => _objects.GetValueOrDefault(id) as T;

    /// <summary>Those who are near hear of it at once.</summary>
    public T Add<T>(T thing) where T : WorldObject
    {
        thing.Id = thing.Id != 0 ? thing.Id : World.NewId(thing.Kind);
        (thing.Room, thing.IsPresent) = (this, true);
        _objects.Add(thing.Id, thing);
        Sight.Show(thing);
        return thing;
    }

    public void Remove(WorldObject thing)
    {
        if (_objects.Remove(thing.Id))
        {
            thing.IsPresent = false;
            Sight.Hide(thing);
        }
    }

    /// <summary>Lets it vanish and appear again: for a leap, or a change that no message can tell.</summary>
    public void Reannounce(WorldObject thing)
    {
        if (thing.IsPresent)
        {
            Sight.Hide(thing);
            Sight.Show(thing);
        }
    }

    /// <summary>The same under a new id.</summary>
    public void Renumber(WorldObject thing)
    {
        Remove(thing);
        thing.Id = 0;
        Add(thing);
    }

    /// <summary>To every player who is present.</summary>
    public void Broadcast(object record)
    {
        byte[]? body = null;
        foreach (var player in Players.Where(player => player.IsPresent))
        {
            player.Send(record, ref body);
        }
    }

    /// <summary>Runs in a later tick of this room, unless the room has ended.</summary>
    public void After(float seconds, Action work) => _due.Enqueue(work, (World.Now + seconds, ++_lastOrder));

    /// <summary>At once if that time has come, else like <see cref="After"/>.</summary>
    public void At(double time, Action work)
    {
        if (time <= World.Now)
        {
            work();
        }
        else
        {
            _due.Enqueue(work, (time, ++_lastOrder));
        }
    }

    /// <summary>The nearest point of the ground, whatever the height.</summary>
    public Vector3? OnGround(Vector3 point, float radius = 1) =>
        Ground.Nearest(point, radius + 30) is { } found && found.DistanceTo(point) <= radius ? found : null;

    /// <summary>A point by chance that can be reached from the middle in a straight line.</summary>
    public Vector3 Around(Vector3 middle, float radius) =>
        Towards(middle, new Pose(default, Chance.NextSingle() * 360).Forward * radius * MathF.Sqrt(Chance.NextSingle()));

    /// <summary>As far from the middle as one can walk straight that way.</summary>
    public Vector3 Towards(Vector3 middle, Vector3 way)
    {
        Ground.Raycast(middle, middle + way, out var end);
        return OnGround(end) ?? middle;
    }

    public void Tick(float seconds)
    {
        long last = _lastOrder;
        while (IsOpen && _due.TryPeek(out var work, out var when) && when.Time <= World.Now && when.Order <= last)
        {
            _due.Dequeue();
            work();
        }

        _ticking.Clear();
        _ticking.AddRange(Objects);
        foreach (var thing in _ticking)
        {
            if (IsOpen && thing.IsPresent && thing.Room == this)
            {
                thing.Tick(seconds);
            }
        }

        Run?.Tick();
        Sight.Tick(seconds);
    }
}
