namespace Server;

/// <summary>Moves players into, within and between rooms, and keeps their clients' scenes in step.</summary>
internal sealed class Travel
{
    // A client gives a silent link up after three pings, though it may take much longer to come back.
    private const double LongestUnnoticedCut = 15;

    private readonly World _world;

    public Travel(World world)
    {
        _world = world;
        Gates = new Gates(world);
        world.Requests.On<C2S_EnterScene>((player, request) => OnSceneStands(player, request.reconnectFlag));
        world.Events.Ticked += _ => ResumeOverdueOrders();
    }

    public Gates Gates { get; }

    /// <summary>Gives a player who enters the game its first room.</summary>
    public void Begin(Player player, (Room Room, Pose Pose)? elsewhere)
    {
        var (room, pose) = elsewhere ?? Gates.HomeOf(player);
        Seat(player, room, pose);
    }

    /// <summary>For a client that has been started anew: the hero appears again where it stands, if one can begin in the middle there.</summary>
    public void BeginAgain(Player player)
    {
        var (room, pose, camp) = (player.Room, player.Pose, player.Camp);
        LeaveRoom(player);
        player.Journey = new();
        if (room.Run is { CanBeResumed: false })
        {
            (room, pose) = Gates.HomeOf(player);
        }
        else
        {
            player.Camp = camp;
        }

        Seat(player, room, pose);
    }

    /// <param name="pose">Null for one of the room's born points.</param>
    public void Transfer(Player player, Room room, Pose? pose = null)
    {
        if (IsUnderWay(player))
        {
            // An empty room ends with the tick, so it is looked for again when the order's turn has come.
            player.Journey.Next = () => Transfer(player, room.IsOpen ? room : _world.Rooms.Reopen(room), pose);
        }
        else if (room == player.Room)
        {
            Warp(player, pose ?? Landing.Clear(player, room, Landing.AtBornPoint(room)));
        }
        else
        {
            LeaveRoom(player);
            Seat(player, room, pose ?? Landing.AtEntrance(player, room));
            player.Save();
            SendTransfer(player);
        }
    }

    /// <summary>Out of a copy, to where the hero came from.</summary>
    public void SendHome(Player player)
    {
        if (IsUnderWay(player))
        {
            player.Journey.Next = () => SendHome(player);
            return;
        }

        if (player.Hero.Home.CopyId == player.Room.Copy.ID)
        {
            player.Hero.Home = new(CopyIds.Town);
        }

        var (room, pose) = Gates.HomeOf(player);
        Transfer(player, room, pose);
    }

    /// <summary>Within the room.</summary>
    public void Warp(Player player, Pose pose)
    {
        if (IsUnderWay(player))
        {
            var room = player.Room;
            player.Journey.Next ??= () => Transfer(player, room, pose);
            return;
        }

        bool isLeap = player.Position.DistanceTo(pose.Position) > 3;
        player.Pose = pose;
        if (isLeap)
        {
            player.Room.Reannounce(player);
        }
        else
        {
            Walking.ShowStop(player);
        }

        if (player.Link is not null)
        {
            player.Journey.NoteWarp(_world.Now);
            SendTransfer(player);
        }
    }

    public void LeaveRoom(Player player)
    {
        _world.Events.RaiseLeaving(player);
        player.NoteHome();

        Sight.Forget(player, _ => true);
        player.Room.Remove(player);
        player.Room.Players.Remove(player);
    }

    public void OnLinkLost(Player player)
    {
        if (player.Link is null)
        {
            return;
        }

        double silence = player.Link.Silence.TotalSeconds;
        player.Journey.CutAt = _world.Now - silence;
        player.Journey.LastHeardAt = _world.Now - Math.Max(LongestUnnoticedCut, silence + 1);
        player.Link = null;
        player.Journey.NoteEcho();
        Walking.ShowStop(player);
    }

    /// <summary>The client says next that its scene stands, or does so once it has loaded.</summary>
    public void OnReconnected(Player player, Link link)
    {
        player.Link = link;
        player.Journey.OpenReconnects++;
        player.Journey.IsReturning = true;
        bool isInCopy = player.IsPresent && player.Room.Copy.MapKind == MapType.COPY;
        player.Send(new S2C_ReconnectOver { waveID = isInCopy ? player.Room.WaveId : 0 });
        _world.Events.RaiseBriefing(player);
        _world.Events.RaiseReconnected(player);
        Sight.Forget(player, _ => true);
    }

    /// <summary>An order to move has not been carried out yet, so a further one must wait in <see cref="Journey.Next"/>.</summary>
    public bool IsUnderWay(Player player) => !player.IsPresent || player.Journey.AwaitsEcho(_world.Now);

    private static void Seat(Player player, Room room, Pose pose)
    {
        (player.Room, player.Pose) = (room, Landing.Clear(player, room, pose));
        room.Players.Add(player);
    }

    // To the client a heading of 0 means "none".
    private static void SendTransfer(Player player)
    {
        player.Journey.IsOrderLost = player.IsAway;
        var order = new S2C_TransferMap { mapID = (uint)player.Room.MapId, waveID = (uint)player.Room.WaveId };
        (order.posX, order.posY, order.posZ, order.heading) = player.Pose.Heading == 0 ? player.Pose with { Heading = 360 } : player.Pose;
        player.Send(order);
    }

    private void OnSceneStands(Player player, bool isAfterReconnect)
    {
        if (isAfterReconnect && player.Journey.OpenReconnects == 0)
        {
            return;
        }

        // A client that still had to tell of an earlier scene when the link died says no more than that.
        bool isBack = isAfterReconnect || player.Journey.IsReturning;
        player.Journey.OpenReconnects -= isAfterReconnect ? 1 : 0;
        player.Journey.IsReturning = false;
        if (!isBack)
        {
            // Who is back has not seen an order that came after the link, and says so once more when it has been carried out.
            player.Journey.NoteEcho();
        }

        if (player.IsPresent)
        {
            if (isBack)
            {
                Rejoin(player);
            }
        }
        else if (isAfterReconnect || player.Journey.IsOrderLost)
        {
            // The order to change the map, or its echo, was lost with the link.
            SendTransfer(player);
            return;
        }
        else
        {
            player.Room.Add(player);
            Arrive(player);
        }

        RunNextOrder(player);
    }

    // What was announced last may have been lost with the link. The client has cleared all but the teleports, and knows those again.
    private void Rejoin(Player player)
    {
        Sight.Forget(player, _ => true);
        Arrive(player);
    }

    private void Arrive(Player player)
    {
        _world.Events.RaiseArriving(player);
        player.Room.Sight.Look(player);
        player.SendAttributes();
        _world.Events.RaiseArrived(player);
    }

    private static void RunNextOrder(Player player)
    {
        var next = player.Journey.Next;
        player.Journey.Next = null;
        next?.Invoke();
    }

    private void ResumeOverdueOrders()
    {
        foreach (var player in _world.Players.Where(player => player.Journey.Next is not null && !IsUnderWay(player)).ToArray())
        {
            RunNextOrder(player);
        }
    }
}
