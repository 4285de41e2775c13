namespace Server;

/// <summary>Who is first to enter a team's copy asks the others along, and hears who stays behind.</summary>
internal sealed class Outings
{
    private readonly World _world;

    // The last one to which each has been asked.
    private readonly Dictionary<Player, Room> _calls = [];

    public Outings(World world)
    {
        _world = world;
        world.Requests.On<C2S_TeamReadyEnterCopy>((player, request) => player.Send(new S2C_TeamReadyEnterCopy
        {
            error = Answer(player, comes: request.isReady != 0).ToRecord(),
            copyId = request.copyId,
            isReady = request.isReady,
        }));
        world.Events.Quit += player => _calls.Remove(player);
    }

    /// <summary>Also those who may not come: their clients say why. The server's own heroes follow by themselves, and one who leads comes along.</summary>
    public void Call(Player host, Room room)
    {
        foreach (var mate in (_world.Teams.Of(host)?.Members ?? []).Where(mate => mate.Room != room))
        {
            if (!mate.IsServersOwn)
            {
                Ask(mate, room);
            }
            else if (Ties.LeadsTeam(mate))
            {
                _world.Travel.Transfer(mate, room);
            }
        }
    }

    private void Ask(Player mate, Room room)
    {
        mate.Send(new S2C_NotifyTeamEnterCopy { copyId = room.Copy.ID, line = room.Line, mapInstanceId = room.Line });
        if (mate.Hero.Level >= room.Copy.minLevel)
        {
            _calls[mate] = room;
        }
        else
        {
            TellStaying(mate, room);
        }
    }

    private static void TellStaying(Player player, Room room) =>
        room.Broadcast(new S2C_NotifyTeamReadyEnterCopy { teamerId = player.Hero.Guid, copyId = room.Copy.ID });

    private ErrorId Answer(Player player, bool comes)
    {
        if (!_calls.Remove(player, out var room) || room.Run?.Welcomes(player) != true)
        {
            return comes ? ErrorId.OfferLapsed : ErrorId.None;
        }

        if (!comes)
        {
            TellStaying(player, room);
        }

        return comes ? _world.Travel.Gates.Go(player, room.Copy.ID) : ErrorId.None;
    }
}
