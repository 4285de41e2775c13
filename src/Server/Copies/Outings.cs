namespace Server;

/// <summary>Who is first to enter a team's copy asks the others along, and hears who stays behind.</summary>
internal sealed class Outings
{
    private const float SecondsBetweenTries = 1;

    private readonly World _world;
    private readonly Offers _questions;

    // The last one to which each has been asked, and by whom.
    private readonly Dictionary<Player, (Player Host, Room Room)> _calls = [];

    public Outings(World world)
    {
        (_world, _questions) = (world, new(world));
        world.Requests.On<C2S_TeamReadyEnterCopy>((player, request) => player.Send(new S2C_TeamReadyEnterCopy
        {
            error = Answer(player, request.copyId, comes: request.isReady != 0).ToRecord(),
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
                Ask(host, mate, room);
            }
            else if (Ties.LeadsTeam(mate))
            {
                _world.Travel.Transfer(mate, room);
            }
        }
    }

    // Who casts off again and again is heard no more often than with any other offer, and in the end all the same.
    private void Ask(Player host, Player mate, Room room)
    {
        if (mate.Room == room || !IsOpenTo(mate, room))
        {
            return;
        }

        var question = new S2C_NotifyTeamEnterCopy { copyId = room.Copy.ID, line = room.Line, mapInstanceId = room.Line };
        if (_questions.Make(host, mate, question) != ErrorId.None)
        {
            room.After(SecondsBetweenTries, () => Ask(host, mate, room));
        }
        else if (mate.Hero.Level >= room.Copy.minLevel)
        {
            _calls[mate] = (host, room);
        }
        else
        {
            TellStaying(mate, room);
        }
    }

    private static bool IsOpenTo(Player player, Room? room) => room?.Run?.Welcomes(player) == true;

    private static void TellStaying(Player player, Room room) =>
        room.Broadcast(new S2C_NotifyTeamReadyEnterCopy { teamerId = player.Hero.Guid, copyId = room.Copy.ID });

    private ErrorId Answer(Player player, int copyId, bool comes)
    {
        if (_calls.Remove(player, out var call))
        {
            _questions.Take(call.Host.Hero.Guid, player, comes);
        }

        if (!comes)
        {
            if (IsOpenTo(player, call.Room))
            {
                TellStaying(player, call.Room);
            }

            return ErrorId.None;
        }

        // Who has declined at first, or has joined the team later, may come after it all the same.
        return _world.Teams.Of(player)?.Members.Exists(mate => mate.Room.Copy.ID == copyId && IsOpenTo(player, mate.Room)) == true
            ? _world.Travel.Gates.Go(player, copyId)
            : ErrorId.OfferLapsed;
    }
}
