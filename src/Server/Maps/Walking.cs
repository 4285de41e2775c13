namespace Server;

/// <summary>
/// Takes a client's word on where it walks, as far as its speed and the ground allow, and tells those who watch.
/// A player whose step is refused is put back.
/// </summary>
internal sealed class Walking
{
    private const float SecondsBetweenReports = 0.2f;

    private readonly World _world;
    private readonly WalkPath _path = new();

    public Walking(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_SyncPos>((player, step) =>
            Report(player, step.objectID, new(step.curX, step.curY, step.curZ, step.curHeading), stops: false));
        world.Requests.WhenPresent<C2S_SyncMoveStop>((player, stop) =>
            Report(player, (int)stop.objectID, new(stop.curX, stop.curY, stop.curZ, stop.curHeading), stops: true));
    }

    /// <summary>Whether a player may stand at that point of the ground: for barriers, which no mesh knows.</summary>
    public event Func<Player, Vector3, bool>? Admits;

    /// <summary>Tells those who watch that a thing walks from where it is to that point.</summary>
    public static void ShowWalk(WorldObject walker, Vector3 to, Player? except = null)
    {
        var news = new S2C_SyncPos { objectID = walker.Id };
        (news.curX, news.curY, news.curZ, news.curHeading) = walker.Pose;
        (news.toX, news.toY, news.toZ, news.toHeading) = walker.Pose with { Position = to };
        walker.BroadcastToOthers(news, except);
    }

    public static void ShowStop(WorldObject walker, Player? except = null)
    {
        var news = new S2C_SyncMoveStop { objectID = (uint)walker.Id };
        (news.curX, news.curY, news.curZ, news.curHeading) = walker.Pose;
        walker.BroadcastToOthers(news, except);
    }

    private void Report(Player player, int objectId, Pose pose, bool stops)
    {
        if (objectId == 0 || objectId == player.Id)
        {
            MovePlayer(player, pose, stops);
        }
        else if (player.Room.Find<Cart>(objectId) is { } cart && cart.Owner == player
            && Believe(cart, cart.SpeedCheck, cart.Speed, pose) is { } believed)
        {
            Move(cart, believed, cart.Speed, stops, except: player);
        }
    }

    private void MovePlayer(Player player, Pose pose, bool stops)
    {
        // Steps that were on their way when the player was moved say nothing about where it is.
        if (player.Journey.AwaitsEcho(_world.Now) || player.IsDead || pose == player.Pose && !stops)
        {
            return;
        }

        // A client that has stood still may not have reported its last stride yet.
        if (player.Combat.FreeFrom(BuffEffect.Root, _world.Now) > _world.Now)
        {
            player.SpeedCheck.Hold(player.Speed * 2 * SecondsBetweenReports, _world.Now);
        }

        var from = player.Position;
        if (Believe(player, player.SpeedCheck, player.Speed, pose) is { } believed && IsAdmitted(player, believed.Position))
        {
            Move(player, believed, player.Speed, stops);
            _world.Events.RaiseMoved(player, from);
        }
        else
        {
            _world.Travel.Warp(player, player.Pose);
        }
    }

    public bool IsAdmitted(Player player, Vector3 point)
    {
        foreach (var admits in Delegate.EnumerateInvocationList(Admits))
        {
            if (!admits(player, point))
            {
                return false;
            }
        }

        return true;
    }

    private Pose? Believe(WorldObject walker, SpeedCheck check, float speed, Pose pose) =>
        pose.IsPossible && walker.Room.OnGround(pose.Position) is { } point
            && check.TrySpend(WayLength(walker.Room.Ground, walker.Position, point), speed, _world.Now)
            ? new Pose(point, Maths.Repeat(pose.Heading, 360))
            : null;

    // A step across a wall or a river costs the way round it.
    private float WayLength(WalkMesh ground, Vector3 from, Vector3 to) =>
        !ground.Raycast(from, to, out var end) || end.DistanceTo(to) < 0.3f ? from.DistanceTo(to)
        : ground.FindPath(from, to, _path) == PathStatus.Complete ? _path.Length
        : float.PositiveInfinity;

    // Dead reckoning: watchers are sent one report ahead, or they would arrive and idle between any two.
    private static void Move(WorldObject walker, Pose pose, float speed, bool stops, Player? except = null)
    {
        var stride = (pose.Position - walker.Position).Flat;
        bool isNews = pose != walker.Pose || walker is not Player { HasStopped: true };
        walker.Pose = pose;
        (walker as Player)?.HasStopped = stops;
        if (!stops)
        {
            var ahead = pose.Position.MovedTowards(pose.Position + stride, speed * SecondsBetweenReports);
            walker.Room.Ground.Raycast(pose.Position, ahead, out var end);
            ShowWalk(walker, end, except);
        }
        else if (isNews)
        {
            ShowStop(walker, except);
        }
    }
}
