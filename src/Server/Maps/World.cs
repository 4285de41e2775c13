namespace Server;

/// <summary>All rooms and players, and the rules that they live by. It moves only in <see cref="Tick"/>, on the lobby's thread.</summary>
internal sealed class World
{
    private const double SecondsBetweenSavingPlaces = 30;

    private readonly Dictionary<ulong, Player> _players = [];
    private readonly Dictionary<EntityType, int> _lastSerial = [];
    private double _placesSavedAt;

    public World(ServerOptions options, GameContent content, Database database, AccountStore accounts)
    {
        (Options, Content, Database, Accounts) = (options, content, database, accounts);
        Chance = new Random(options.Seed ?? Random.Shared.Next());
        database.Committed += Flush;

        Rooms = new(this);
        Travel = new(this);
        Walking = new(this);
        Landmarks.Join(this);
        Levels = new(this);
        Inventory = new(this);
        Wardrobe = new(this);
        Quests = new(this);
        Gathering = new(this);
        Nursery = new(this);
        ClientData.Join(this);
        Escorts = new(this);
        _ = new GmCommands(this);
        Teams = new(this);
        Factions = new(this);
        Marriages = new(this);
        _ = new Statues(this);
        Fights = new(this);
        _ = new Spawner(this);
        _ = new Ambushes(this);
        _ = new Copies(this);
        Outings = new(this);
        Travellers = new(this);

        // Last: they enter a world whose rules all stand.
        Travellers.Settle();
        Factions.DropStrangers();
        Marriages.DropStrangers();
        Invitations.FoundFactions(Factions, Travellers.Residents, Options.TravellerNames);
    }

    public ServerOptions Options { get; }

    public GameContent Content { get; }

    public Database Database { get; }

    public AccountStore Accounts { get; }

    /// <summary>For what belongs to no room. It also seeds the rooms' own.</summary>
    public Random Chance { get; }

    public RequestTable Requests { get; } = new();

    public WorldEvents Events { get; } = new();

    public RoomTable Rooms { get; }

    public Travel Travel { get; }

    public Walking Walking { get; }

    public Levels Levels { get; }

    public Inventory Inventory { get; }

    public Wardrobe Wardrobe { get; }

    public Quests Quests { get; }

    public Gathering Gathering { get; }

    public Escorts Escorts { get; }

    public Nursery Nursery { get; }

    public Teams Teams { get; }

    public Factions Factions { get; }

    public Marriages Marriages { get; }

    public Outings Outings { get; }

    public Fights Fights { get; }

    public Travellers Travellers { get; }

    /// <summary>The seconds of all ticks so far: the time by which the rules go.</summary>
    public double Now { get; private set; }

    public IReadOnlyCollection<Player> Players => _players.Values;

    /// <summary>A time of <see cref="Now"/>'s kind as clients count it: in milliseconds of the server's date.</summary>
    public long ToClientTime(double time) => Options.Clock.GetUtcNow().ToUnixTimeMilliseconds() + (long)((time - Now) * 1000);

    public Player? FindPlayer(ulong guid) => _players.GetValueOrDefault(guid);

    /// <summary>A stored hero, or one of the server's own that is in the game.</summary>
    public Hero? FindHero(ulong guid) => FindPlayer(guid)?.Hero ?? Accounts.FindHero(guid);

    public int NewId(EntityType kind) => ObjectIds.Unique(kind, _lastSerial[kind] = _lastSerial.GetValueOrDefault(kind) + 1);

    /// <summary>Takes a hero into the game, on its way to its home. It arrives with the request <see cref="C2S_EnterScene"/>.</summary>
    public Player Enter(Hero hero, (Room Room, Pose Pose)? elsewhere = null)
    {
        var player = _players[hero.Guid] = new Player(this, hero) { Id = NewId(EntityType.PLAYER) };
        Travel.Begin(player, elsewhere);
        Events.RaiseEntered(player);
        return player;
    }

    /// <summary>The hero is due to be saved afterwards.</summary>
    public void Quit(Player player)
    {
        player.Flush();
        player.Link = null;
        player.RequestLimit.Release();
        Travel.LeaveRoom(player);
        _players.Remove(player.Hero.Guid);
        player.Save();
        Events.RaiseQuit(player);
    }

    public void Tick(float seconds)
    {
        Now += seconds;
        Rooms.Tick(seconds);
        Guard("A tick of the world", () => Events.RaiseTicked(seconds));
        SavePlaces();
        Database.Commit();
        Flush();
        foreach (var room in Rooms.All)
        {
            RequestLimit.Renew(room.Players);
        }
    }

    /// <summary>A fault in one piece of work is reported, and the others go on.</summary>
    public void Guard(string what, Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault)
        {
            Options.Report($"{what} has failed: {fault}");
        }
    }

    private void Flush()
    {
        foreach (var player in Players)
        {
            player.Flush();
        }
    }

    // Nothing waits for this commit: a place is confirmed to nobody.
    private void SavePlaces()
    {
        if (Now - _placesSavedAt < SecondsBetweenSavingPlaces)
        {
            return;
        }

        _placesSavedAt = Now;
        foreach (var player in Players.Where(player => player.Hero.Account is not null && player.Hero.Home.Pose != player.Pose))
        {
            player.NoteHome();
            Database.Save(player.Hero);
        }
    }
}
