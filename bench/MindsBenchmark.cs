/*
 * Measures what the monsters' brains and state machines cost in a frame, against their animators
 * in the same frames. One Meter is started and stopped by Mark components created before and after
 * the brains, the other by two phases of the frame. Notifications counts what is sent while the
 * first runs, so that its bytes can be subtracted. The order matters: fill the yard, play until
 * the monsters are there, install the meters, warm up, reset all three and only then play the
 * frames that count.
 */
using System.Diagnostics;
using Client.Ai;
using Client.Entities;
using Client.Framework;
using Client.Monsters;
using Engine.Graphs;
using Engine.Interaction;
using Fixtures;
using Framwork.Patterns;
using LuaLayer;

namespace Bench;

/// <summary>Forty monsters chase and fight a hero who runs up and down the practice yard.</summary>
internal sealed class MindsBenchmark : IBenchmark
{
    private const int Monsters = 40;
    private const int Frames = 3000;

    /// <summary>The runtime compiles hot code anew for that long; before, the figures are the compiler's.</summary>
    private const int WarmUp = 6000;

    public string Name => "minds";

    public IEnumerable<Figure> Run()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        game.Go(1101);
        game.Settle();
        game.Press(Key.G);
        var room = game.OnServer.Room;
        // Adds only as many as are missing from Monsters. The rows run from 201 to 208 in turn: i
        // = 10 takes 201 + 2 = 203.
        for (int i = room.Objects.OfType<Server.Monster>().Count(); i < Monsters; i++)
        {
            Server.Spawner.Spawn(room, room.World.Content.Row<MonsterMetaData>(201 + i % 8), new(room.Around(game.OnServer.Position, 8), 0));
        }

        // TimeMinds and Notifications look the monsters up in the client's scene, so the game has
        // to run before them.
        Play(game, 400);
        var (minds, animators) = (TimeMinds(), new Meter());
        // What passes between these two phases counts as the animators' work.
        Frame.On(FramePhase.Timelines, animators.Start);
        Frame.On(FramePhase.Animators, animators.Stop);
        var notifications = new Notifications(minds);
        Play(game, WarmUp);
        // All three are reset together; otherwise notifications of the warm-up would be subtracted
        // from bytes that no longer include it.
        minds.Reset();
        animators.Reset();
        notifications.Reset();
        Play(game, Frames);

        // The limit is no constant but the animators' own average, so it scales with the speed of
        // the machine.
        yield return Figure.AtMost("brains and graphs of 40 monsters; the limit is their animators", minds.Microseconds / Frames, animators.Microseconds / Frames, "µs");
        yield return Figure.AtMost("what they allocate in a frame, beside notifications", (minds.Bytes - notifications.Bytes) / Frames, 16, "B");
        yield return Figure.AtMost("a search by tag among them", Search(), 1, "µs");
    }

    private static double Search()
    {
        // One list serves all the calls, so the search is not charged for making a new one.
        List<Node> found = [];
        return Measure.Microseconds(1000, () => Scenes.FindByTag(Tags.MONSTER, found));
    }

    private static void Play(Game game, int frames)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            // In a cycle of 180 frames A is held for frames 0 to 44 and D for 90 to 134, with a
            // pause of 45 after each.
            InputFeed.SetKey(Key.A, frame % 180 < 45);
            InputFeed.SetKey(Key.D, frame % 180 is >= 90 and < 135);
            // Health is filled before each frame, so that the fight lasts for thousands of them.
            game.OnServer.Health = game.OnServer.MaxHealth;
            game.Step();
        }
    }

    // Hooks run in the order of creation, so brains and machines are made anew between two marks.
    private static Meter TimeMinds()
    {
        var meter = new Meter();
        new Node().Add(new Mark(meter.Start));
        foreach (var monster in Scenes.FindByTag(Tags.MONSTER))
        {
            // The reference outlives the component: the graph is still read from it below, for the
            // new machine.
            var machine = monster.GetComponent<StateMachine>()!;
            machine.DestroyImmediate();
            monster.GetComponent<AIBrain>()!.DestroyImmediate();
            monster.Add(new AIBrain { ControlMoveMode = ControlMoveMode.NavMeshAgent });
            monster.Add(new StateMachine { Graph = machine.Graph });
        }

        new Node().Add(new Mark(meter.Stop));
        return meter;
    }

    /// <summary>
    /// Passes in both hooks, so the meter runs twice a frame: once across the brains' OnFrame and
    /// once across their OnLateFrame.
    /// </summary>
    private sealed class Mark(Action pass) : Component
    {
        protected override void OnFrame() => pass();

        protected override void OnLateFrame() => pass();
    }

    /// <summary>Counts what the monsters send, which is of two kinds: flinching on or off, and a timer with its callback.</summary>
    private sealed class Notifications
    {
        // A command is made anew for each notification, so what it counts in is not its own.
        private static Meter? _sender;
        /// <summary>
        /// Static for the same reason; Reset clears it between warm-up and measurement.
        /// </summary>
        private static (int Flinches, int Timers) _sent;

        private readonly double _flinchBytes;
        private readonly double _timerBytes;

        public Notifications(Meter sender)
        {
            // The counting commands pass each notification on to the game's own, so flinching and
            // timers go on working.
            AppFacade.Instance.RegisterCommand(NotiConst.MONSTER, typeof(FlinchCount));
            AppFacade.Instance.RegisterCommand(NotiConst.TIMER, typeof(TimerCount));
            var monster = Scenes.FindByTag(Tags.MONSTER).First().GetComponent<Entity>();
            // One send is measured with everything it sets off, including the counting command,
            // which real sends pay for as well.
            _flinchBytes = Measure.Bytes(1, () => AppFacade.Instance.SendNotification(NotiConst.MONSTER, monster, "CheckAndOpenMonsterHitReaction"));
            _timerBytes = Measure.Bytes(1, () => TimerUtil.Once(0, new Listener().Hear));
            // Set last: until there is a sender, the sends measured above are not counted.
            _sender = sender;
        }

        public double Bytes => _sent.Flinches * _flinchBytes + _sent.Timers * _timerBytes;

        public void Reset() => _sent = default;

        private sealed class FlinchCount : ICommand
        {
            public void Execute(INotification notification)
            {
                _sent.Flinches += _sender is { IsRunning: true } ? 1 : 0;
                new MonsterCommand().Execute(notification);
            }
        }

        private sealed class TimerCount : ICommand
        {
            public void Execute(INotification notification)
            {
                // Other notifications about timers are passed on but not counted, since the
                // measured price is that of adding one.
                _sent.Timers += _sender is { IsRunning: true } && notification.Type == NotiConst.ADD_TIMER ? 1 : 0;
                new TimerCommand().Execute(notification);
            }
        }

        private sealed class Listener
        {
            public void Hear(object? param, float passedTime)
            {
            }
        }
    }

    /// <summary>
    /// Adds up time and allocated bytes over many pairs of Start and Stop. Both must run on the
    /// same thread, because the bytes are counted per thread.
    /// </summary>
    private sealed class Meter
    {
        private (long Time, long Bytes) _start;

        public double Microseconds { get; private set; }

        public long Bytes { get; private set; }

        public bool IsRunning { get; private set; }

        public void Start() => (IsRunning, _start) = (true, (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread()));

        public void Stop()
        {
            IsRunning = false;
            Microseconds += Stopwatch.GetElapsedTime(_start.Time).TotalMicroseconds;
            Bytes += GC.GetAllocatedBytesForCurrentThread() - _start.Bytes;
        }

        public void Reset() => (Microseconds, Bytes) = (0, 0);
    }
}
