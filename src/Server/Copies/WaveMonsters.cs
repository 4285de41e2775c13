namespace Server;

/// <summary>
/// The monsters of one wave, exactly as many as the client counts: <c>monsterNum</c> for each of the wave's own points,
/// and one for each point of a trigger area.
/// </summary>
internal sealed class WaveMonsters
{
    // A level script breaks its props by a request that a lost link can swallow.
    private const float SecondsForProps = 20;

    private readonly Room _room;
    private readonly List<Monster> _monsters = [];
    private readonly List<(double Due, MonsterPoint Point)> _coming = [];
    private readonly List<TriggerArea> _areas;
    private double _lastFoughtAt;

    public WaveMonsters(Room room)
    {
        _room = room;
        _areas = [.. (room.Wave.triggerAreas ?? []).OrderBy(area => area.index)];
        Release((room.Wave.monsterPoints ?? []).SelectMany(point => Enumerable.Repeat(point, point.monsterNum)));
    }

    public int Killed => _monsters.Count(monster => monster.IsDead);

    public bool IsCleared => _areas.Count == 0 && _coming.Count == 0 && _monsters.TrueForAll(monster => monster.IsDead);

    private double Now => _room.World.Now;

    /// <summary>No message reports an area, so each step is tested. Reaching one releases all up to it.</summary>
    public void ReleaseAreasOnWay(Vector3 from, Vector3 to)
    {
        int reached = _areas.FindLastIndex(area => Barriers.Crosses(from, to, area.Contains)) + 1;
        var points = _areas[..reached].SelectMany(area => area.monsterPoints ?? []);
        _areas.RemoveRange(0, reached);
        Release(points);
    }

    public void Tick()
    {
        SpawnDue();
        if (_areas.Count > 0 || _coming.Count > 0 || _monsters.Exists(monster => monster is { IsDead: false, Row.Type: not (8 or 9) }))
        {
            _lastFoughtAt = Now;
        }
        else if (Now - _lastFoughtAt > SecondsForProps && _monsters.Find(monster => !monster.IsDead) is { } prop)
        {
            _room.World.Fights.Wounds.Kill(prop, null);
        }
    }

    public void RemoveLiving()
    {
        _coming.Clear();
        _monsters.FindAll(monster => !monster.IsDead).ForEach(_room.Remove);
    }

    private void Release(IEnumerable<MonsterPoint> points)
    {
        _coming.AddRange(points.Select(point => (Now + point.bornDelay, point)));
        _lastFoughtAt = Now;
        SpawnDue();
    }

    private void SpawnDue()
    {
        for (int index; (index = _coming.FindIndex(entry => entry.Due <= Now)) >= 0; _coming.RemoveAt(index))
        {
            _monsters.Add(Spawner.Spawn(_room, _coming[index].Point));
        }
    }
}
