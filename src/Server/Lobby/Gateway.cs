/*
 * Routes a link's requests by how far its session has come: without one only a login counts, in
 * the queue only a few requests do, and once admitted the rest are open. Connect binds a session
 * to the link through SessionTable, and HandleAdmittedAsync passes requests on to the character
 * desk, the session table or the world. When the link closes, the session table decides whether
 * the session ends or waits for a reconnect.
 */
namespace Server;

/// <summary>Sends each request to whoever answers it. What is unknown, or comes before the login, is ignored.</summary>
internal sealed class Gateway(SessionTable sessions, CharacterDesk characters, World world) : ILinkService
{
    public Task HandleAsync(Link link, object request)
    {
        switch (link.Session, request)
        {
            case (null, C2S_ConnectGateway login):
                Connect(link, login);
                break;
            // This swallows everything else without a session, so the cases below can rely on
            // having one.
            case (null, _):
                break;
            case ({ } session, C2S_LoginWaitQueue):
                link.Send(new S2C_LoginWaitQueue { queuePosition = sessions.PlaceInQueue(session) });
                break;
            case (_, C2S_SyncTime):
                link.Send(characters.TimeMessage());
                break;
            case ({ } session, C2S_UserLogout logout):
                return LogOutAsync(link, session, logout);
            // For a session still in the queue nothing matches here, and the request ends without
            // an answer.
            case ({ IsAdmitted: true } session, _):
                return HandleAdmittedAsync(link, session, request);
        }

        return Task.CompletedTask;
    }

    public void OnClosed(Link link)
    {
        if (link.Session is { } session)
        {
            sessions.OnLinkLost(session);
        }
    }

    private void Connect(Link link, C2S_ConnectGateway login)
    {
        // A refused login leaves link.Session null, so needQueue is false and neither branch below
        // runs. Only a resumed session already has a Player; a new one has at most a Waiting hero.
        var result = sessions.Attach(link, login.account ?? "", login.sessionKey ?? "");
        link.Send(new S2C_ConnectGateway { error = result.ToRecord(), needQueue = link.Session is { IsAdmitted: false } });
        if (link.Session is { IsAdmitted: false } waiting)
        {
            // Places count from 1: with two sessions ahead, this sends 3.
            link.Send(new S2C_NotifyEnterQueue { queuePosition = sessions.PlaceInQueue(waiting) });
        }
        else if (link.Session is { Player: { } player })
        {
            // Unasked, since the client holds every other request back until it is told so; and never at a first login.
            world.Travel.OnReconnected(player, link);
        }
    }

    private async Task LogOutAsync(Link link, Session session, C2S_UserLogout logout)
    {
        var result = await sessions.LogOutAsync(session);
        // Logging out detaches the session from its link, so the answer goes through the link that
        // asked.
        link.Send(new S2C_UserLogout { error = result.ToRecord(), exitGame = logout.exitGame });
    }

    private async Task HandleAdmittedAsync(Link link, Session session, object request)
    {
        switch (request)
        {
            case C2S_GetCharacterList:
                link.Send(CharacterDesk.List(session.Account));
                break;
            case C2S_CreateCharacter create:
                link.Send(await characters.CreateAsync(session, create));
                break;
            case C2S_DeleteCharacter delete:
                link.Send(await characters.DeleteAsync(session, delete.characterGUID));
                break;
            case C2S_EnterGame enter:
                await characters.EnterAsync(link, session, enter.characterGUID);
                break;
            case C2S_Back2CharacterList:
                link.Send(new S2C_Back2CharacterList { error = (await sessions.LeaveGameAsync(session)).ToRecord() });
                break;
            // Requests for play come last and need a Player; without one they are dropped.
            case var _ when session.Player is { } player:
                world.Requests.Handle(player, request);
                // Counted after handling, so any wait here holds up what follows, not this
                // request.
                await player.RequestLimit.Count();
                break;
        }
    }
}
