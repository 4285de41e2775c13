using Client.Net;
using ContentBuilder;
using Engine.Platform;
using Server;
using SimpleNetwork;

namespace Fixtures;

/// <summary>
/// The real client with the real content and scripts, and the real server, in lockstep on the test's clock: a step
/// delivers the traffic, runs the server's tick and a frame. The same seed gives the same game.
/// </summary>
internal sealed partial class Game : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-river-");
    private readonly string _home;
    private readonly int _seed;
    private Host _host;
    private readonly ManualClock _clock;
    private Wire? _wire;
    private ulong _guid;

    /// <summary>At the login screen.</summary>
    /// <param name="home">The player's folder, where it is to outlast this game.</param>
    public Game(int seed = 1, Func<ServerOptions, ServerOptions>? server = null, string language = "en-US", string? home = null, WindowOpener? window = null)
    {
        (_seed, _company, _home) = (seed, [this], home ?? _folder.FullName);
        if (window is null)
        {
            var headless = new HeadlessHost();
            (_host, _clock, Frame) = (headless, headless.Clock, headless.Step);
        }
        else
        {
            _clock = new ManualClock();
            (_host, var step) = window(_clock);
            Frame = seconds =>
            {
                _clock.Advance(TimeSpan.FromSeconds(seconds));
                step(seconds);
            };
        }

        Server = new LockstepServer(options => (server?.Invoke(options) ?? options) with { Seed = seed }, _clock);
        Server.Received += Sent.Add;
        Start(language);
    }

    /// <summary>With that hero standing in its map, the loading screen gone.</summary>
    public Game(HeroSetup hero, int seed = 1, Func<ServerOptions, ServerOptions>? server = null, string language = "en-US")
        : this(seed, server, language)
    {
        Server.Prepare(hero);
        Enter(hero.Name);
    }

    /// <summary>Opens a host that draws, on the game's clock, and says how to step it.</summary>
    public delegate (Host Host, Action<float> Step) WindowOpener(TimeProvider clock);

    public HeadlessHost Host => (HeadlessHost)_host;

    /// <summary>One frame of the client alone, of that length.</summary>
    public Action<float> Frame { get; private set; }

    public LockstepServer Server { get; }

    /// <summary>Frames a second.</summary>
    public int FrameRate { get; set; } = 30;

    /// <summary>Of the real client's traffic, each way, in seconds.</summary>
    public float Delay
    {
        get;
        set
        {
            field = value;
            _wire?.Delay = TimeSpan.FromSeconds(value);
        }
    }

    /// <summary>Who is played, or has been chosen to be.</summary>
    public Hero Hero
    {
        get => Server.World.Accounts.FindHero(_guid)!;
        set
        {
            _guid = value.Guid;
            Server.World.Events.Entered -= Listen;
            Server.World.Events.Entered += Listen;
        }
    }

    /// <summary>The hero as the server has it.</summary>
    public Server.Player OnServer => Server.World.FindPlayer(_guid) ?? throw new InvalidOperationException("The hero is not in the game.");

    /// <summary>The hero's body in the client's scene.</summary>
    public Client.Players.Player Body => ProxyUtil.MasterProxy?.Player.Alive() ?? throw new InvalidOperationException("The hero has no body.");

    /// <summary>Every request that has reached the server, also those of bots.</summary>
    public List<object> Sent { get; } = [];

    /// <summary>Every record that the server has addressed to the hero.</summary>
    public List<object> Heard { get; } = [];

    /// <summary>The client shows the map that the server has the hero on, and both know it.</summary>
    public bool IsInPlay =>
        Server.World.FindPlayer(_guid) is { IsPresent: true, Link: not null } player && ProxyUtil.MapProxy?.MapID == player.Room.MapId
        && ProxyUtil.MasterProxy?.Player.Alive() is not null && Node.Find("LoadingPanel") is null;

    /// <summary>From the login screen into play, with the first hero of an account that exists.</summary>
    public void Enter(string account)
    {
        LogIn(account, LockstepServer.Password);
        WaitFor("RosterPanel");
        SetOut(account);
    }

    /// <summary>From the stage into play, with the account's hero who is chosen there.</summary>
    public void SetOut(string account, int place = 0)
    {
        Hero = Server.World.Accounts.Find(account)!.Heroes[place];
        Rng.Seed(_seed);
        Press(Engine.Interaction.Key.Enter);
        AwaitPlay();
    }

    public void AwaitPlay() => RunUntil(() => IsInPlay, 60);

    public void Step()
    {
        Server.Exchange();
        foreach (var game in _company)
        {
            game.TakeTurn();
            game.Frame(1f / FrameRate);
        }

        TakeTurn();
    }

    public void Run(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds * FrameRate); frames > 0; frames--)
        {
            Step();
        }
    }

    /// <summary>Fails when the simulated time runs out first.</summary>
    /// <returns>The seconds that it took.</returns>
    public float RunUntil(
        Func<bool> condition, float atMostSeconds = 30, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = "")
    {
        int frames = 0;
        for (; !condition(); frames++)
        {
            if (frames > atMostSeconds * FrameRate)
            {
                Assert.Fail($"Waited {atMostSeconds} s in vain for {what}. {Screen()}");
            }

            Step();
        }

        return (float)frames / FrameRate;
    }

    /// <summary>Another player.</summary>
    public Bot Join(HeroSetup hero) => Server.Join(hero);

    /// <summary>Moves the hero within its map as the server would, and waits until it stands there.</summary>
    public void Put(float x, float z, float heading = 180)
    {
        Server.World.Travel.Warp(OnServer, new(OnServer.Room.OnGround(new(x, 0, z), radius: 5)!.Value, heading));
        RunUntil(() => !OnServer.Journey.AwaitsEcho(Server.World.Now));
    }

    /// <summary>Sends the hero to another map, and waits until it stands there.</summary>
    public void Go(int copyId)
    {
        Assert.Equal(Protocol.ErrorId.None, Server.World.Travel.Gates.Go(OnServer, copyId));
        AwaitPlay();
    }

    /// <summary>Both ends notice at once. What is under way is lost.</summary>
    public void CutLink()
    {
        _wire?.IsSilent = false;
        _wire?.Close();
    }

    /// <summary>Nothing more arrives either way, and only the keep-alive finds out.</summary>
    public void SilenceLink() => _wire?.IsSilent = true;

    /// <summary>Neither end has found out yet.</summary>
    public bool IsLinkSilent => _wire is { IsSilent: true, IsOpen: true };

    /// <summary>The program is killed, and started again by the same player. It stands at the login screen.</summary>
    public void StartAnew()
    {
        TakeTurn();
        CutLink();
        string language = Device.Current.Language;
        _host.Dispose();
        var headless = new HeadlessHost(_clock);
        (_host, Frame) = (headless, headless.Step);
        Start(language);
    }

    /// <summary>Any message, as if the server had sent it.</summary>
    public void Receive(object record)
    {
        OnServer.Send(record);
        Step();
    }

    public void Dispose()
    {
        foreach (var game in Enumerable.Reverse(_company))
        {
            game.TakeTurn();
            game._host.Dispose();
            game._folder.Delete(recursive: true);
        }

        Server.Dispose();
    }

    private void Start(string language)
    {
        Services.Set<Dialer>(new WireDialer(this));
        Services.Set<Pinger>(new NoPinger());
        Device.Current.Language = language;
        Assert.True(Launch.Start(Repository.Package, _home));

        // Until a level of quality is chosen nothing is spawned, and the test that chooses one needs a window.
        Preferences.SetInt(SettingConst.GAME_QUALITY, 2);
        Preferences.SetInt(SettingConst.DEVICE_QUALITY, 2);
        WaitFor("AccountPanel");
    }

    private void Listen(Server.Player player)
    {
        if (player.Hero.Guid == _guid)
        {
            player.Overhear = Heard.Add;
        }
    }

    private Wire? Dial(int port)
    {
        _wire = Server.Dial(port);
        _wire?.Delay = TimeSpan.FromSeconds(Delay);
        return _wire;
    }

    private sealed class WireDialer(Game game) : Dialer
    {
        public override INetClient Create(string address, int port) => new WireClient(() => game.Dial(port), address, port);
    }

    private sealed class NoPinger : Pinger
    {
        public override Task<float?> MeasureAsync(string host) => Task.FromResult<float?>(null);
    }
}
