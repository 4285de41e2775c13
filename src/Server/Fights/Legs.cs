namespace Server;

/// <summary>
/// Walks whatever the server drives, in short straight legs along the ground. A client finishes the leg that it has
/// been told before it takes the next, so the server does the same.
/// </summary>
internal sealed class Legs(WorldObject walker)
{
    private const float SecondsOfLeg = 0.4f;
    private const float ShortestLeg = 0.15f;

    // A hero's figure idles as soon as it has arrived, so it is sent farther than it gets before the next leg.
    private const float HeroesLead = 2;

    private WalkPath? _path;
    private Vector3 _end;
    private float _secondsLeft;

    public bool AreMoving => _secondsLeft > 0.001f;

    /// <summary>When the last leg ended.</summary>
    public double RestingSince { get; private set; }

    /// <summary>Begins the next leg of the way. False when the creature is that near already, or can get no nearer.</summary>
    public bool Towards(Vector3 goal, float near = 0)
    {
        _path ??= new();
        var (ground, from) = (walker.Room.Ground, walker.Position);
        if (walker.Speed <= 0 || from.DistanceTo(goal) <= near + ShortestLeg || ground.FindPath(from, goal, _path) == PathStatus.None
            || _path.Corners is not [_, var corner, .. var rest])
        {
            return false;
        }

        float way = Math.Min(from.DistanceTo(corner), rest.IsEmpty ? from.DistanceTo(goal) - near : float.MaxValue);
        if (rest.IsEmpty && way < ShortestLeg)
        {
            return false;
        }

        float stride = Math.Min(way, walker.Speed * SecondsOfLeg);

        // What the last leg has left of this tick is not lost, or the client would catch up and stand between two legs.
        float spare = RestingSince == walker.Room.World.Now ? -_secondsLeft : 0;
        (_end, _secondsLeft) = (Along(stride), Math.Max((stride / walker.Speed) - spare, 0.01f));
        walker.Pose = Pose.Facing(from, corner - from);
        Walking.ShowWalk(walker, walker is not Player ? _end : way < stride * HeroesLead && rest is [var next, ..]
            ? corner.MovedTowards(next, (stride * HeroesLead) - way)
            : Along(Math.Min(way, stride * HeroesLead)));
        return true;

        Vector3 Along(float metres)
        {
            var point = Vector3.Lerp(from, corner, metres / from.DistanceTo(corner));
            return walker.Room.OnGround(point) ?? point;
        }
    }

    public void Tick(float seconds)
    {
        if (AreMoving)
        {
            walker.Pose = walker.Pose with { Position = Vector3.Lerp(walker.Position, _end, Math.Min(1, seconds / _secondsLeft)) };
            _secondsLeft -= seconds;
            RestingSince = walker.Room.World.Now;
        }
    }

    /// <summary>Runs straight there without a word: the clients have been told in advance.</summary>
    public void Rush(Vector3 end) => (_end, _secondsLeft) = (end, walker.Position.DistanceTo(end) / walker.Speed);

    public void Halt() => _secondsLeft = 0;

    public void Face(Vector3 point)
    {
        if (walker.Position.DistanceTo(point) > 0.01f)
        {
            walker.Pose = Pose.Facing(walker.Position, point - walker.Position);
        }
    }
}
