using ContentBuilder;
using Server;

namespace Fixtures;

/// <summary>
/// The real server with the real content and no thread of its own: it moves when the test steps it. Alone it serves
/// <see cref="Bot"/>s and stands ready in milliseconds; a <see cref="Game"/> adds the real client. Its faults fail the test.
/// </summary>
internal sealed class LockstepServer : IDisposable
{
    public const string Password = "secret";

    private const float TickLength = 0.05f;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-server-");
    private readonly List<Wire> _wires = [];
    private ServerOptions _options = null!;
    private readonly HashSet<int> _gatewayPorts = [];

    public LockstepServer(Func<ServerOptions, ServerOptions>? change = null, ManualClock? clock = null)
    {
        Clock = clock ?? new ManualClock();
        var options = ServerOptions.ForTests(_folder.FullName) with
        {
            ContentFolder = Repository.Package,
            Clock = Clock,
            Seed = 1,
            Lockstep = new InlineScheduler(),
            Report = Log.Error,
        };
        Start(change?.Invoke(options) ?? options);
    }

    /// <summary>Every request that arrives, before it is handled.</summary>
    public event Action<object>? Received;

    public ManualClock Clock { get; }

    public LocalServer Server { get; private set; } = null!;

    public Server.World World => Server.World;

    /// <summary>While this is false, the gateway refuses every new connection.</summary>
    public bool IsReachable { get; set; } = true;

    /// <summary>The connections tried so far, refused ones too.</summary>
    public int Dials { get; private set; }

    /// <summary>Any port that has never been the gateway's is the login server's.</summary>
    public Wire? Dial(int port = 0)
    {
        Dials++;
        _gatewayPorts.Add(Server.GatewayPort);
        if (!IsReachable && _gatewayPorts.Contains(port))
        {
            return null;
        }

        _wires.Add(new Wire(Server, _gatewayPorts.Contains(port) ? Server.GatewayListener : Server.LoginListener));
        return _wires[^1];
    }

    /// <summary>Makes the account and its hero, as if by an earlier visit.</summary>
    /// <param name="account">One that exists, in place of a new one.</param>
    public Hero Prepare(HeroSetup setup, string? account = null)
    {
        Hero? hero = null;
        Server.Lobby.RunAsync(async () =>
        {
            var accounts = World.Accounts;
            if (account is null)
            {
                await accounts.CreateAsync(setup.Name, PasswordHash.Of(Password, iterations: 1));
            }

            hero = await accounts.AddHeroAsync(accounts.Find(account ?? setup.Name)!, setup.Name, setup.Class, made => setup.Apply(World, made));
        }).GetAwaiter().GetResult();
        return hero!;
    }

    /// <summary>A scripted client whose hero stands in its room. A hero of that name that exists already is taken as it is.</summary>
    public Bot Join(HeroSetup setup) => new(this, World.Accounts.FindHero(setup.Name) ?? Prepare(setup));

    /// <summary>Requests in, one tick up to the clock's time, answers out.</summary>
    public void Exchange()
    {
        foreach (var wire in _wires.ToArray())
        {
            wire.DeliverToServer();
        }

        Server.Tick();

        // The server's sweep ends these too, but knows only its listeners' links. A bot on a sound line need not ping.
        _wires.FindAll(wire => wire is { IsSilent: true, IsOverdue: true }).ForEach(wire => wire.Close());
        foreach (var wire in _wires.ToArray().Where(wire => !wire.DeliverToClient()))
        {
            _wires.Remove(wire);
        }
    }

    /// <summary>Without a real client; with one, the <see cref="Game"/> moves the clock.</summary>
    public void Run(float seconds)
    {
        for (int ticks = (int)MathF.Round(seconds / TickLength); ticks > 0; ticks--)
        {
            Clock.Advance(TimeSpan.FromSeconds(TickLength));
            Exchange();
        }
    }

    /// <inheritdoc cref="Run"/>
    public void RunUntil(Func<bool> condition, float atMostSeconds = 30)
    {
        for (float spent = 0; !condition(); spent += TickLength)
        {
            Assert.True(spent < atMostSeconds, $"Waited {atMostSeconds} s in vain.");
            Run(TickLength);
        }
    }

    /// <summary>An orderly end and a new start on the same database. Every link ends.</summary>
    public void Restart(Func<ServerOptions, ServerOptions>? change = null)
    {
        _wires.ForEach(wire => wire.Close());
        Exchange();
        Server.Dispose();
        Start(change?.Invoke(_options) ?? _options);
    }

    public void Dispose()
    {
        Server.Dispose();
        _folder.Delete(recursive: true);
    }

    private void Start(ServerOptions options)
    {
        Server = new LocalServer(_options = options);
        Server.Switches.Received += request => Received?.Invoke(request);
    }
}
