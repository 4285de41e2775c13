namespace Server;

/// <summary>Brings fallen heroes back. Death costs nothing but the walk.</summary>
internal sealed class Revival
{
    public const int AtRevivalPoint = 1;
    public const int OnTheSpot = 2;

    private const float SecondsOverlooked = 3;

    private readonly World _world;

    public Revival(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_Relive>(OnRequest);
        world.Events.Arrived += Overlook;
        world.Events.Moved += (player, _) => player.Combat.HasRisenUnseen = false;
        world.Events.Reconnected += RepeatRising;

        // Nobody arrives dead, and the client must hear so while it still has the body.
        world.Events.Leaving += player => Raise(player, OnTheSpot);
    }

    /// <summary>Does nothing to the living.</summary>
    public void Raise(Player player, int kind)
    {
        if (!player.IsDead)
        {
            return;
        }

        player.Health = player.MaxHealth;
        player.Combat.HasRisenUnseen = true;
        Overlook(player);
        player.Broadcast(new S2C_Relive { reliverGuid = player.Hero.Guid, reliveType = kind });
        player.SendAttributes();
        if (kind == AtRevivalPoint)
        {
            _world.Travel.Warp(player, PointFor(player));
        }
    }

    // A client that has missed it would lie there for good.
    private static void RepeatRising(Player player)
    {
        if (player.Combat.HasRisenUnseen && !player.IsDead)
        {
            player.Send(new S2C_Relive { reliverGuid = player.Hero.Guid, reliveType = OnTheSpot });
        }
    }

    private static Pose PointFor(Player player)
    {
        var room = player.Room;
        return player.Camp != 0 && room.Wave.safeAreas?.FirstOrDefault(area => area.camp == player.Camp) is { } home
            && room.OnGround(home.GetBorderPoints().Aggregate(Vector3.Add) / 4) is { } middle
            ? player.Pose with { Position = room.Around(middle, 1.5f) }
            : Landing.Clear(player, room, Landing.AtBornPoint(room));
    }

    private void Overlook(Player player) => player.Combat.OverlookedUntil = _world.Now + SecondsOverlooked;

    private void OnRequest(Player player, C2S_Relive request)
    {
        var copy = player.Room.Copy;
        bool isOffered = request.reliveType == AtRevivalPoint || (request.reliveType == OnTheSpot && copy.MapKind != MapType.COPY);
        if (player.IsDead && isOffered && copy.FuHuoDian is [_, ..])
        {
            Raise(player, request.reliveType);

            // A client walks on until it hears of its death, and those steps have not been believed.
            if (request.reliveType == OnTheSpot)
            {
                _world.Travel.Warp(player, player.Pose);
            }
        }
        else
        {
            player.Send(new S2C_Relive { error = ErrorId.NotNow.ToRecord(), reliverGuid = player.Hero.Guid, reliveType = request.reliveType });
        }
    }
}
