namespace Server;

/// <summary>Who may go where: the requests for teleports, other maps and other lines.</summary>
internal sealed class Gates
{
    // Reports are a fifth of a second apart, and a mount is fast.
    private const float TeleportSlack = 4;

    private readonly World _world;

    public Gates(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_TeleportTrigger>(OnTeleport);
        world.Requests.WhenPresent<C2S_TransferMap>((player, request) => Answer(player, Go(player, (int)request.metaMapID, request.line)));
        world.Requests.WhenPresent<C2S_ChangeMapLine>((player, request) => Answer(player, ChangeLine(player, request.line)));
        world.Requests.On<C2S_MapLineInfo>(OnLineInfo);
        world.Requests.On<C2S_LeaveCopy>((player, _) => OnLeaveCopy(player));
    }

    /// <summary>Raised just before a player is sent through a teleport.</summary>
    public event Action<Player, Teleport>? Teleporting;

    /// <summary>Further reasons for which a player may not enter a map; the first that is not <see cref="ErrorId.None"/> holds.</summary>
    public List<Func<Player, CopyMetaData, ErrorId>> Refusals { get; } = [];

    /// <summary>For maps that are shared by a group: the first room that one of these gives is the player's.</summary>
    public List<Func<Player, CopyMetaData, Room?>> Ushers { get; } = [];

    /// <summary>Sends the player to a map if it may go there.</summary>
    /// <param name="line">0 for any.</param>
    public ErrorId Go(Player player, int copyId, int line = 0, bool isByTeleport = false)
    {
        if (_world.Content.Find<CopyMetaData>(copyId) is not { } copy || copyId == CopyIds.Tutorial)
        {
            return ErrorId.NoSuchPlace;
        }

        if (Refusal(player, copy) is not ErrorId.None and var refusal)
        {
            return refusal;
        }

        // Rights and rooms can change meanwhile, so a wish that has to wait is judged anew.
        if (_world.Travel.IsUnderWay(player))
        {
            player.Journey.Next = () => Answer(player, Go(player, copyId, line, isByTeleport));
            return ErrorId.None;
        }

        // Asking for the map that one is on would be a free leap to its start.
        var room = RoomFor(player, copy, copy == player.Room.Copy && line == 0 ? player.Room.Line : line);
        if (room == player.Room)
        {
            return ErrorId.NotNow;
        }

        var pose = copy == player.Room.Copy && room.Owner == 0 ? player.Pose : isByTeleport ? Landing.Coming(room, player.Room.Copy.ID) : null;
        _world.Travel.Transfer(player, room, pose);
        return ErrorId.None;
    }

    /// <summary>The town stands in for a home that is gone or closed to the hero.</summary>
    public (Room Room, Pose Pose) HomeOf(Player player)
    {
        var home = player.Hero.Home;
        if (_world.Content.Find<CopyMetaData>(home.CopyId) is not { } copy || RulesRefusal(player, copy) != ErrorId.None)
        {
            (home, copy) = (new(CopyIds.Town), _world.Content.Row<CopyMetaData>(CopyIds.Town));
        }

        var room = RoomFor(player, copy, line: 0);
        var pose = home.Pose != default && room.OnGround(home.Pose.Position) is { } point ? home.Pose with { Position = point } : Landing.AtEntrance(player, room);
        return (room, pose);
    }

    private static void Answer(Player player, ErrorId result)
    {
        if (result != ErrorId.None)
        {
            player.Send(new S2C_TransferMap { erroMsg = result.ToRecord() });
        }
    }

    private ErrorId Refusal(Player player, CopyMetaData copy) =>
        player.Room.Copy.ID == CopyIds.Tutorial ? ErrorId.NotNow
        : player.Hero.Level < copy.minLevel ? ErrorId.LevelTooLow
        : RulesRefusal(player, copy);

    private ErrorId RulesRefusal(Player player, CopyMetaData copy) =>
        Refusals.Select(refusal => refusal(player, copy)).FirstOrDefault(result => result != ErrorId.None);

    private Room RoomFor(Player player, CopyMetaData copy, int line) =>
        Ushers.Select(usher => usher(player, copy)).FirstOrDefault(room => room is not null)
        ?? (copy.MapKind == MapType.COPY ? _world.Rooms.OpenPrivate(copy, player.Hero.Guid) : _world.Rooms.Public(copy, line));

    private void OnTeleport(Player player, C2S_TeleportTrigger request)
    {
        // The client asks again every three seconds, so one that is not believed needs no answer.
        if (player.Room.Find<Teleport>(request.teleportId) is { } teleport && !player.IsDead
            && player.DistanceTo(teleport) <= teleport.Radius + TeleportSlack && player.Room.Wave.common.transferType == 0)
        {
            Teleporting?.Invoke(player, teleport);
            Answer(player, Go(player, teleport.Target, isByTeleport: true));
        }
    }

    private ErrorId ChangeLine(Player player, int line)
    {
        var copy = player.Room.Copy;
        return player.Room.Owner != 0 || line < 1 || line > _world.Rooms.LineCount(copy) ? ErrorId.NoSuchPlace
            : _world.Rooms.IsFull(copy, line) ? ErrorId.LineFull
            : Go(player, copy.ID, line);
    }

    // Each pair is a line and the share of its seats that is taken.
    private void OnLineInfo(Player player, C2S_MapLineInfo request)
    {
        var answer = new S2C_MapLineInfo { metaMapId = request.metaMapId };
        if (_world.Content.Find<CopyMetaData>(request.metaMapId) is { MapKind: not (MapType.COPY or MapType.FACTION) } copy)
        {
            answer.lines.AddRange(Enumerable.Range(1, _world.Rooms.LineCount(copy)).Select(line =>
                new XNumPair { key = line, value = (_world.Rooms.Find(copy.ID, line)?.Players.Count ?? 0) / (double)RoomTable.Seats(copy) }));
        }

        player.Send(answer);
    }

    // The client waits for a map whatever the answer, so one that is in no copy is put where it stands.
    private void OnLeaveCopy(Player player)
    {
        if (player.Room.Copy.MapKind == MapType.COPY)
        {
            _world.Travel.SendHome(player);
        }
        else if (player.IsPresent)
        {
            _world.Travel.Warp(player, player.Pose);
        }
    }
}
