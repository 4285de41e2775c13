/*
 * Builds the server part by part in its constructor and takes it down in the opposite order on
 * disposal. What must be closed is pushed on one stack as it opens, so a failed start and a normal
 * end share one path. A timer, or the caller when lockstep is set, asks for ticks. Each request
 * that is not merged into a waiting one is posted to the lobby, where the world advances by the
 * time passed on the clock and, about once a second, sessions and links are swept.
 */
using System.Diagnostics;
using SimpleNetwork;

namespace Server;

/// <summary>Login server, gateway with its world and, if asked for, game centre. It listens from its construction until it is disposed.</summary>
public sealed class LocalServer : IDisposable
{
    private static readonly TimeSpan TickLength = TimeSpan.FromMilliseconds(50);
    private static readonly TimeSpan SweepInterval = TimeSpan.FromSeconds(1);

    // In the order of opening; they are closed in reverse.
    private readonly Stack<IDisposable> _parts = new();
    private long _lastTick;
    private long _lastSweep;
    /// <summary>
    /// 1 from the posting of a catch-up until it starts; requests in between post nothing.
    /// </summary>
    private int _isTickDue;
    private bool _hasEnded;

    public LocalServer(ServerOptions options)
    {
        Options = options;
        Switches = new TestSwitches(this);
        Lobby = new LobbyThread(options);
        _lastTick = _lastSweep = options.Clock.GetTimestamp();
        try
        {
            var content = GameContent.Load(options.ContentFolder);
            var database = Own(new Database(options, Lobby));
            var accounts = new AccountStore(options, database, content);
            World = new World(options, content, database, accounts);
            Sessions = new SessionTable(options, World, accounts);
            // Its place on the stack matters: the listeners, opened later, close first, then the
            // sessions end, and the database closes only after that wait.
            Own(new Ending(() => Lobby.RunAsync(EndAsync).Wait()));

            var gateway = new Gateway(Sessions, new CharacterDesk(options, accounts, World), World);
            GatewayListener = Own(new Listener(ServerType.GATEWAY_TYPE, options.GatewayPort, this, gateway));
            // GatewayPort reads the gateway's listener, which therefore has to be open by now.
            var login = new LoginService(options, accounts, Sessions, Lobby, Switches, GatewayPort);
            LoginListener = Own(new Listener(ServerType.LOGIN_TYPE, options.LoginPort, this, login));

            Centre = options.CentreFolder is null ? null : Own(new GameCentre(options));
            if (options.Lockstep is null)
            {
                Own(options.Clock.CreateTimer(_ => Tick(), null, TickLength, TickLength));
            }
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public ServerOptions Options { get; }

    public int LoginPort => LoginListener.Port;

    public int GatewayPort => GatewayListener.Port;

    public GameCentre? Centre { get; }

    public TestSwitches Switches { get; }

    internal LobbyThread Lobby { get; }

    internal World World { get; }

    internal SessionTable Sessions { get; }

    internal Listener LoginListener { get; }

    internal Listener GatewayListener { get; }

    /// <summary>Brings the world up to the clock's time. A tick that is still due when the next is asked for serves both.</summary>
    public void Tick()
    {
        if (Interlocked.Exchange(ref _isTickDue, 1) == 0)
        {
            Lobby.Post(CatchUp);
        }
    }

    /// <summary>Closes every link and saves every character.</summary>
    public void Dispose()
    {
        while (_parts.TryPop(out var part))
        {
            part.Dispose();
        }
    }

    /// <summary>Ends whatever has outstayed its time. On the lobby's thread.</summary>
    internal void Sweep()
    {
        Sessions.Sweep();
        foreach (var link in LoginListener.Links.Concat(GatewayListener.Links).Where(link => link.IsOverdue))
        {
            link.Close();
        }
    }

    private void CatchUp()
    {
        // Cleared before the clock is read, so a request that comes during the work posts another
        // catch-up. Merging loses no time: three requests over 150 ms become one step of 0.15 s.
        _isTickDue = 0;
        long now = Options.Clock.GetTimestamp();
        var passed = Options.Clock.GetElapsedTime(_lastTick, now);
        _lastTick = now;
        // A catch-up can still be queued when the sessions have ended; it must not move the world
        // any more.
        if (_hasEnded)
        {
            return;
        }

        // Measured by the stopwatch and not by the options' clock: NoteTick gets what the world's
        // tick cost, without the sweep.
        long began = Stopwatch.GetTimestamp();
        World.Tick((float)passed.TotalSeconds);
        Options.NoteTick?.Invoke(Stopwatch.GetElapsedTime(began));
        if (Options.Clock.GetElapsedTime(_lastSweep, now) >= SweepInterval)
        {
            _lastSweep = now;
            Sweep();
        }
    }

    private Task EndAsync()
    {
        _hasEnded = true;
        return Sessions.EndAllAsync();
    }

    private T Own<T>(T part) where T : IDisposable
    {
        _parts.Push(part);
        return part;
    }

    private sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
