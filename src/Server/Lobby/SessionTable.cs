using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Server;

/// <summary>Who is in, who waits, and the keys that the login server has given out. An account has one session at most.</summary>
internal sealed class SessionTable(ServerOptions options, World world, AccountStore accounts)
{
    private static readonly TimeSpan KeyLife = TimeSpan.FromMinutes(2);
    private static readonly TimeSpan TimeToReconnect = TimeSpan.FromMinutes(5);

    private readonly Dictionary<Account, (string Key, DateTimeOffset IssuedAt)> _unusedKeys = [];
    private readonly Dictionary<Account, Session> _sessions = [];
    private readonly List<Session> _queue = [];

    public int Capacity
    {
        get;
        set
        {
            field = value;
            AdvanceQueue(queueChanged: false);
        }
    } = options.Capacity;

    private bool HasRoom => _sessions.Count - _queue.Count < Capacity;

    private DateTimeOffset Now => options.Clock.GetUtcNow();

    public Session? Find(string name) => accounts.Find(name) is { } account ? _sessions.GetValueOrDefault(account) : null;

    /// <summary>From 1; 0 for a session that is in.</summary>
    public int PlaceInQueue(Session session) => _queue.IndexOf(session) + 1;

    public string IssueKey(Account account)
    {
        _unusedKeys[account] = (RandomNumberGenerator.GetHexString(48), Now);
        return _unusedKeys[account].Key;
    }

    /// <summary>
    /// Gives the link the session that has this key, or a new one for a fresh key. Only play can be resumed:
    /// a client that dials again waits without limit for its return into the game, and must hear that there is none.
    /// </summary>
    public ErrorId Attach(Link link, string name, string key)
    {
        if (Find(name) is { Player: not null } known && AreEqual(known.Key, key))
        {
            world.Travel.OnLinkLost(known.Player);
            known.Link?.Retire();
            known.Link?.Close();
            (known.Link, link.Session) = (link, known);
            return ErrorId.None;
        }

        if (accounts.Find(name) is not { } account || !_unusedKeys.TryGetValue(account, out var issued) || !AreEqual(issued.Key, key))
        {
            return ErrorId.UnknownSession;
        }

        _unusedKeys.Remove(account);
        return Begin(new Session(account, key) { Link = link });
    }

    public void OnLinkLost(Session session)
    {
        (session.Link, session.LinkLostAt) = (null, Now);
        if (session.Player is { } player)
        {
            world.Travel.OnLinkLost(player);
        }
        else
        {
            End(session);
        }
    }

    /// <summary>Takes the session's character out of the world and saves it. A save that has failed is tried again later.</summary>
    public async Task<ErrorId> LeaveGameAsync(Session session)
    {
        if ((session.Player ?? session.Waiting) is not { } player)
        {
            return ErrorId.None;
        }

        session.Player = session.Waiting = null;
        world.Quit(player);
        return await world.Database.SaveAsync() ? ErrorId.None : ErrorId.CannotSave;
    }

    /// <summary>The client says goodbye. In a copy its hero waits for a while, so that the game can be restarted there.</summary>
    public async Task<ErrorId> LogOutAsync(Session session)
    {
        if (session.Player is { Room.Run.CanBeResumed: true } player)
        {
            session.Link?.Retire();
            OnLinkLost(session);
            player.Journey.IsOver = true;
            world.Teams.ReplaceLeader(player);
            return await world.Database.SaveAsync() ? ErrorId.None : ErrorId.CannotSave;
        }

        var saved = LeaveGameAsync(session);
        End(session);
        return await saved;
    }

    public void Dismiss(Session session, LogoutReason reason, ErrorId cause = ErrorId.None)
    {
        session.Link?.Send(new S2C_UserLogout { error = cause.ToRecord(), logoutReason = (int)reason });
        End(session);
    }

    public void End(Session session) => AdvanceQueue(Remove(session));

    public Task EndAllAsync()
    {
        _unusedKeys.Clear();
        _sessions.Values.ToList().ForEach(session => Remove(session));
        return world.Database.SaveAsync();
    }

    public void Sweep()
    {
        _sessions.Values.Where(session => session.Link is null && Now - session.LinkLostAt > TimeToReconnect).ToList().ForEach(End);
        foreach (var session in _sessions.Values.Where(session => session.Waiting is not null && Now - session.LinkLostAt > TimeToReconnect))
        {
            _ = LeaveGameAsync(session);
        }

        // Such a player would hear nothing more until the disk works again.
        _sessions.Values.Where(session => world.Database.IsStuck && session.Player is { AwaitsCommit: true }).ToList()
            .ForEach(session => Dismiss(session, LogoutReason.Kicked, ErrorId.CannotSave));
        foreach (var (account, _) in _unusedKeys.Where(unused => Now - unused.Value.IssuedAt > KeyLife))
        {
            _unusedKeys.Remove(account);
        }
    }

    private static bool AreEqual(string first, string second) =>
        CryptographicOperations.FixedTimeEquals(MemoryMarshal.AsBytes(first.AsSpan()), MemoryMarshal.AsBytes(second.AsSpan()));

    private ErrorId Begin(Session session)
    {
        // A second login takes over the seat of the first.
        if (_sessions.GetValueOrDefault(session.Account) is { } earlier)
        {
            earlier.Link?.Send(new S2C_UserLogout { logoutReason = (int)LogoutReason.LoggedInElsewhere });
            session.IsAdmitted = earlier.IsAdmitted;
            HandOver(earlier, session);
            if (Remove(earlier))
            {
                AdvanceQueue(queueChanged: true);
            }
        }

        session.IsAdmitted |= HasRoom;
        if (!session.IsAdmitted)
        {
            if (_queue.Count >= options.QueueLimit)
            {
                return ErrorId.QueueFull;
            }

            _queue.Add(session);
        }

        _sessions[session.Account] = session.Link!.Session = session;
        return ErrorId.None;
    }

    private void HandOver(Session earlier, Session session)
    {
        session.LinkLostAt = earlier.Link is null ? earlier.LinkLostAt : Now;
        (session.Waiting, earlier.Player, earlier.Waiting) = (earlier.Player ?? earlier.Waiting, null, null);
        if (session.Waiting is { } player)
        {
            world.Travel.OnLinkLost(player);
        }
    }

    /// <returns>Whether the session stood in the queue.</returns>
    private bool Remove(Session session)
    {
        _ = LeaveGameAsync(session);
        session.Link?.Retire();
        session.Link = null;
        _sessions.Remove(session.Account);
        return _queue.Remove(session);
    }

    private void AdvanceQueue(bool queueChanged)
    {
        for (; HasRoom && _queue is [var first, ..]; queueChanged = true)
        {
            _queue.RemoveAt(0);
            first.IsAdmitted = true;
            first.Link?.Send(new S2C_NotifyLeaveQueue());
        }

        foreach (var (index, waiting) in queueChanged ? _queue.Index() : [])
        {
            waiting.Link?.Send(new S2C_LoginWaitQueue { queuePosition = index + 1 });
        }
    }
}
