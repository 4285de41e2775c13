using SimpleNetwork;

namespace Server;

/// <summary>Login server, gateway and, given content, game centre. It listens from its construction until it is disposed.</summary>
public sealed class LocalServer : IDisposable
{
    private static readonly TimeSpan SweepInterval = TimeSpan.FromSeconds(1);

    // In the order of opening; they are closed in reverse.
    private readonly Stack<IDisposable> _parts = new();

    public LocalServer(ServerOptions options)
    {
        Options = options;
        Switches = new TestSwitches(this);
        Lobby = new LobbyThread(options.Report);
        try
        {
            var accounts = Own(new AccountStore(options));
            var world = Own(new World(options));
            Sessions = new SessionTable(options, world, accounts);
            Own(new Ending(() => Lobby.RunAsync(Sessions.EndAllAsync).Wait()));

            var gateway = new Gateway(Sessions, new CharacterDesk(options, accounts, world));
            GatewayDoor = Own(new Door(ServerType.GATEWAY_TYPE, options.GatewayPort, this, gateway));
            var login = new LoginService(options, accounts, Sessions, Switches, GatewayPort);
            LoginDoor = Own(new Door(ServerType.LOGIN_TYPE, options.LoginPort, this, login));

            Centre = options.ContentFolder is null ? null : Own(new GameCentre(options));
            Own(options.Clock.CreateTimer(_ => Lobby.Post(Sweep), null, SweepInterval, SweepInterval));
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public ServerOptions Options { get; }

    public int LoginPort => LoginDoor.Port;

    public int GatewayPort => GatewayDoor.Port;

    public GameCentre? Centre { get; }

    public TestSwitches Switches { get; }

    internal LobbyThread Lobby { get; }

    internal SessionTable Sessions { get; }

    internal Door LoginDoor { get; }

    internal Door GatewayDoor { get; }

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
        foreach (var link in LoginDoor.Links.Concat(GatewayDoor.Links).Where(link => link.IsOverdue))
        {
            link.Close();
        }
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
