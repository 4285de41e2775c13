/*
 * Runs the game's client and server together for a film and places monsters and allies round the
 * hero. The constructor opens the window, prepares the hero and enters play; after that Run, Await
 * and Film move time on, all through Step, one frame of FrameTimes.FrameLength at a time. Places
 * are given relative to the hero and become points on the ground at the moment of the call. Health
 * comes from the server's objects and states of animation from the client's, and Describe joins
 * the two.
 */
using System.Globalization;
using Client.Flow;
using Engine.Animation;
using Engine.Content;
using Engine.Desktop;
using Fixtures;
using Server;

namespace Bench;

/// <summary>The hero of a film, who is in play, and whoever has been put before the camera with it.</summary>
internal sealed class FilmSet : IDisposable
{
    /// <summary>
    /// Step ticks them ahead of each frame; Clear leaves them in play.
    /// </summary>
    private readonly List<Traveller> _allies = [];
    /// <summary>
    /// Holds just the monsters spawned through this class, oldest first; Await and Describe look at
    /// no others.
    /// </summary>
    private readonly List<Monster> _monsters = [];
    private readonly string _folder;
    /// <summary>
    /// Set by Open, which the constructor hands to Game; Film takes its pictures through it.
    /// </summary>
    private DesktopHost _host = null!;

    public FilmSet(HeroSetup hero, string folder, int quality)
    {
        _folder = Directory.CreateDirectory(folder).FullName;
        Game = new Game(window: Open);
        ManagerUtil.QualityManager!.SetGameQuality(quality);
        // The server has to know the hero before Enter, which passes on nothing but a name.
        Game.Server.Prepare(hero);
        Game.Enter(hero.Name);
    }

    public Game Game { get; }

    /// <summary>
    /// The hero still takes blows; Step fills its health again before each frame.
    /// </summary>
    public bool HeroIsImmortal { get; set; }

    private Room Room => Game.OnServer.Room;

    /// <summary>A monster with the row's own health where none is given, and its own attack where that is negative.</summary>
    public void Spawn(int rowId, float right, float ahead, int health, int attack, bool provoked, float heading)
    {
        // Health and attack are written to a copy, so the next monster of this row starts from the
        // content's values again. An attack of 0 is kept as 0; only a negative one means the row's
        // own.
        var row = CopyRow(rowId);
        (row.cs_hp, row.cs_att) = (health > 0 ? health : row.cs_hp, attack < 0 ? row.cs_att : attack);
        Spawn(row, right, ahead, heading);
        if (provoked)
        {
            // The private Spawn has just appended the monster, so the last in the list is the one
            // to provoke.
            _monsters[^1].Provoke(Game.OnServer, default);
        }
    }

    /// <summary>A monster that neither moves nor strikes nor falls.</summary>
    public void Post(int rowId, float right, float ahead)
    {
        var row = CopyRow(rowId);
        (row.Type, row.speed, row.attackID, row.Skill, row.cs_hp, row.cs_dodge, row.isHuiXue) = (2, 0, 0, [], 1_000_000, 0, 0);
        Spawn(row, right, ahead, heading: 0);
    }

    /// <summary>A hero of the server's own, who fights what is near.</summary>
    public void Recruit(float right, float ahead)
    {
        var hero = Room.World.Travellers.MakeHero(Game.OnServer.Hero.Level);
        var traveller = new Traveller(Room.World.Enter(hero, (Room, new(Place(right, ahead), 0))), haunt: null);
        traveller.Tick(0);
        _allies.Add(traveller);
    }

    public void Clear()
    {
        // ToList copies the monsters first, so that removing them does not disturb the
        // enumeration. It takes every monster of the room, also those that were not spawned here.
        Room.Objects.OfType<Monster>().ToList().ForEach(Room.Remove);
        _monsters.Clear();
    }

    public void Run(float seconds)
    {
        for (int frames = Frames(seconds); frames > 0; frames--)
        {
            Step();
        }
    }

    /// <summary>Until one of the monsters plays that state.</summary>
    public bool Await(string state, float seconds)
    {
        for (int frames = Frames(seconds); frames > 0; frames--)
        {
            // The look comes before the step, so a state that is already playing returns at once
            // and costs no frame.
            if (_monsters.Exists(monster => StateOf(monster) == state))
            {
                return true;
            }

            Step();
        }

        return false;
    }

    /// <summary>Leaves a picture of every so many frames, and a text that describes them all.</summary>
    public void Film(string name, float seconds, int every)
    {
        using var log = new StreamWriter(Path.Combine(_folder, name + ".txt"));
        for (int frame = 0; frame < Frames(seconds); frame++)
        {
            // Two seconds with every = 3 are 60 frames: 20 pictures, numbered 000 to 057, and 60
            // lines of text. A value of 0 for every would throw here.
            if (frame % every == 0)
            {
                _host.SaveScreenshot(Path.Combine(_folder, $"{name}-{frame:000}.png"));
            }

            Step();
            log.WriteLine($"{frame:000} {Describe()}");
        }
    }

    /// <summary>Place, state and health of the hero, and the monsters'.</summary>
    public string Describe()
    {
        var (body, at) = (Game.Body, Game.Body.Transform.Position);
        // The invariant culture keeps a decimal point on any machine. Without an animator both
        // parts stay blank.
        string state = string.Create(CultureInfo.InvariantCulture, $"{StateOf(body.Animator)} {body.Animator?.CurrentState().NormalizedTime:0.00}");
        string place = string.Create(CultureInfo.InvariantCulture, $"{at.X:0.00} {at.Y:0.00} {at.Z:0.00}");
        string monsters = string.Join(", ", _monsters.Select(monster => $"{monster.RowId} {StateOf(monster)} {monster.Health:0}"));
        return $"{place} {state} health {Game.OnServer.Health:0} | {monsters}";
    }

    public void Dispose() => Game.Dispose();

    /// <summary>
    /// Rounds to the nearest frame: 0.5 s make 15 frames, 0.01 s make none.
    /// </summary>
    private static int Frames(float seconds) => (int)MathF.Round(seconds / FrameTimes.FrameLength);

    private static string? StateOf(Monster monster) => StateOf(Client.Entities.EntityUtil.GetEntity(monster.Id)?.Animator);

    /// <summary>
    /// The current state is tested against each name of the controller until one fits; null if the
    /// entity, animator, controller or a fitting name is missing.
    /// </summary>
    private static string? StateOf(Animator? animator) =>
        animator?.Controller?.StateNames().FirstOrDefault(name => animator.CurrentState().Is(name));

    /// <summary>
    /// Cloned because callers change the row, while the content's own serves other monsters too.
    /// </summary>
    private MonsterMetaData CopyRow(int id) => Copier.Clone(Room.World.Content.Row<MonsterMetaData>(id));

    private void Spawn(MonsterMetaData row, float right, float ahead, float heading) =>
        _monsters.Add(Spawner.Spawn(Room, row, new(Place(right, ahead), heading)));

    /// <summary>
    /// The point turns with the hero's body, so "ahead" depends on its heading at the call. Where
    /// there is no ground, Value throws.
    /// </summary>
    private Vector3 Place(float right, float ahead) => Room.OnGround(Game.Body.Transform.TransformPoint(new(right, 0, ahead)))!.Value;

    private void Step()
    {
        _allies.ForEach(ally => ally.Tick(FrameTimes.FrameLength));
        Game.OnServer.Health = HeroIsImmortal ? Game.OnServer.MaxHealth : Game.OnServer.Health;
        Game.Step();
    }

    private (Host Host, Action<float> Step) Open(TimeProvider clock)
    {
        _host = FrameTimes.OpenWindow(clock);
        return (_host, _host.Step);
    }
}
