/*
 * Compares portraits of the client's state taken before and after a hero breaks off some activity,
 * by changing maps or by logging in again. Lives holds the activities, which stop midway and clean
 * up nothing. One Traveller, and so one running game, is shared by the tests of the class, which
 * is why they first bring the hero to a known map. Both portraits of a test are taken in like
 * circumstances, so what differs beyond MayChange was left behind by the activity.
 */
using Client.World;
using Engine.Interaction;
using message;

namespace Play.Tests;

/// <summary>Whatever a hero leaves a map in the midst of, the client is afterwards as it was before the hero came there.</summary>
public sealed class LeavingTests(LeavingTests.Traveller traveller) : IClassFixture<LeavingTests.Traveller>
{
    /// <summary>
    /// Town, Valley, Yard and Sparring are ids of copies, Chief is the id of a monster row and
    /// Stunned that of a buff row.
    /// </summary>
    private const int Town = 1, Valley = 2, Yard = 4, Sparring = 1101, Chief = 109, Stunned = 8;

    /// <summary>
    /// Differences under these names are put up with in both tests, so a broad entry such as
    /// "Hero." hides a good deal; keep new ones narrow.
    /// </summary>
    private static readonly string[] MayChange =
    [
        // Clocks, counters, and the numbers of timers.
        "startedAt", "CopyStartTime", "TimeLeft", "_secondsSinceReport", "_sinceCheck", "_generation", "Timer:",

        // What the hero has gone through and been told.
        "Hero.", "attributeInfo", "AngryValue", "Fight.", "ClientData", "Guide.", "Milestones.", "chapterShown",

        // What has been loaded, and in which order.
        "_animatorDescriptions", "_waves", "_icons", "SoundManager.", "CutsceneCamera", "_stateMachine", "_preloader", "_squareDancers",

        // What nobody reads before it is written anew, and the ids of those who will never come back.
        "_scratch", "PreScene", "StopCutsceneCallBack", "_addingSince", "_moving", "Sight.kinds",
    ];

    /// <summary>
    /// The keys feed Names, so a new entry becomes a case of the first test by itself; the login
    /// test lists its cases by hand.
    /// </summary>
    private static readonly Dictionary<string, Action<Game>> Lives = new()
    {
        ["a fight"] = game =>
        {
            game.Go(Valley);
            var (world, room) = (game.Server.World, game.OnServer.Room);
            // The chief is placed four units in front of the hero, within reach of the keys
            // pressed below; a spot without ground would throw here.
            var ahead = room.OnGround(game.Body.Transform.TransformPoint(new(0, 0, 4)))!.Value;
            var chief = Server.Spawner.Spawn(room, world.Content.Row<MonsterMetaData>(Chief), new(ahead, 0));
            // The chief is spawned on the server, so the attack waits until the client knows a
            // monster with the same id.
            game.RunUntil(() => ProxyUtil.MonsterProxy!.GetAllMonster()!.Exists(body => body.ObjID == chief.Id));
            game.Press(Key.Digit1);
            game.RunUntil(() => chief.Health < chief.MaxHealth);
            game.Press(Key.Digit2);
            world.Fights.Buffs.Give(game.OnServer, world.Content.Row<BuffMetaData>(Stunned), chief);
            game.Run(0.3f);
        },
        ["a transformation"] = game =>
        {
            Server.Rage.Add(game.OnServer, 100);
            // Rage is added on the server; these frames let the client hear of it before the key
            // is pressed.
            game.Run(0.3f);
            game.Press(Key.R);
            game.Run(1);
        },
        ["a cutscene"] = game =>
        {
            Util.SendNotification("Cutscene", new object[] { CutsceneConst.CUTSCENE_PIAN_ZHANG, "Opening1", true, new Action(() => { }) }, "StartCutscene");
            game.RunUntil(() => ProxyUtil.CutsceneProxy!.IsListen);
            Time.Scale = 0;
        },
        ["a copy"] = game =>
        {
            game.Go(Sparring);
            game.Press(Key.Digit1);
            game.Run(2);
        },
        ["an arrival"] = game => game.Go(Valley),
    };

    public static TheoryData<string> Names => [.. Lives.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Nothing_is_left_of(string life)
    {
        // The order is Yard, portrait, Town, activity, Yard, portrait: the same map is compared
        // with itself, and the activity starts from Town whatever ran before.
        traveller.Arrive(Yard);
        var before = Portrait.OfClient();
        traveller.Arrive(Town);
        Lives[life](traveller.Game);
        traveller.Arrive(Yard);
        Portrait.OfClient().AssertLike(before, MayChange);
    }

    [Theory]
    [InlineData("a transformation")]
    [InlineData("a cutscene")]
    [InlineData("a copy")]
    public void Nothing_is_left_after_the_next_login_of_a_session_that_ended_in(string life)
    {
        traveller.Arrive(Town);
        // Logging in once before the first portrait puts both portraits right after a login, so
        // traces of logging in itself don't count as differences.
        traveller.LogInAgain();
        var before = Portrait.OfClient();
        Lives[life](traveller.Game);
        traveller.Game.Press(Key.G);
        traveller.Game.Settle();
        traveller.LogInAgain();
        Portrait.OfClient().AssertLike(before, MayChange);
    }

    /// <summary>A hero on the way from the valley. In both places others are about.</summary>
    public sealed class Traveller : IDisposable
    {
        /// <summary>
        /// The Game property's initializer runs before this body, so the game exists when the two
        /// others join.
        /// </summary>
        public Traveller()
        {
            Game.Join(new HeroSetup { Name = "Bo" });
            Game.Join(new HeroSetup { Name = "Cy", Copy = Valley });
        }

        internal Game Game { get; } = new(new HeroSetup { Level = 6, Quest = 18, Copy = Valley });

        public void Dispose() => Game.Dispose();

        internal void LogInAgain()
        {
            // The server ends the session, and the same name is entered again; waiting for the
            // dialog and then the panel keeps input from going to a screen that isn't there yet.
            Game.Server.Server.Switches.Kick("Mei");
            Game.WaitToRead("dialog.log_in_again");
            Game.Press(Key.Enter);
            Game.WaitFor("AccountPanel");
            Game.Enter("Mei");
            Game.Run(2);
        }

        internal void Arrive(int copy)
        {
            var (world, hero) = (Game.Server.World, Game.OnServer);
            // Nothing happens if the server already has the hero in that copy, as when a case
            // ending in the Yard is followed by one that begins there.
            if (hero.Room.Copy.ID != copy)
            {
                world.Travel.Transfer(hero, world.Rooms.Public(world.Content.Row<CopyMetaData>(copy)));
                Game.AwaitPlay();
                Game.Run(2);
            }
        }
    }
}
