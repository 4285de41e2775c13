using System.Diagnostics;
using Client.Ai;
using Client.Framework;
using Engine.Graphs;
using Engine.Interaction;
using Fixtures;

namespace Bench;

/// <summary>Forty monsters chase and fight a hero who runs up and down the practice yard.</summary>
internal sealed class MindsBenchmark : IBenchmark
{
    private const int Monsters = 40;
    private const int Frames = 900;

    public string Name => "minds";

    public IEnumerable<Figure> Run()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        game.Go(1101);
        game.Settle();
        game.Press(Key.G);
        var room = game.OnServer.Room;
        for (int i = room.Objects.OfType<Server.Monster>().Count(); i < Monsters; i++)
        {
            Server.Spawner.Spawn(room, room.World.Content.Row<MonsterMetaData>(201 + i % 8), new(room.Around(game.OnServer.Position, 8), 0));
        }

        Play(game, 400);
        var (minds, animators) = (TimeMinds(), new Meter());
        Frame.On(FramePhase.Timelines, animators.Start);
        Frame.On(FramePhase.Animators, animators.Stop);
        Play(game, Frames);
        minds.Reset();
        animators.Reset();
        Play(game, Frames);

        yield return Figure.AtMost("brains and graphs of 40 monsters; the limit is their animators", minds.Microseconds / Frames, animators.Microseconds / Frames, "µs");
        yield return Figure.AtMost("what they allocate in a frame", (double)minds.Bytes / Frames, 1024, "B");
        yield return Figure.AtMost("a search by tag among them", Search(), 1, "µs");
    }

    private static double Search()
    {
        List<Node> found = [];
        return Measure.Microseconds(1000, () => Scenes.FindByTag(Tags.MONSTER, found));
    }

    private static void Play(Game game, int frames)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            InputFeed.SetKey(Key.A, frame % 180 < 45);
            InputFeed.SetKey(Key.D, frame % 180 is >= 90 and < 135);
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
            var machine = monster.GetComponent<StateMachine>()!;
            machine.DestroyImmediate();
            monster.GetComponent<AIBrain>()!.DestroyImmediate();
            monster.Add(new AIBrain { ControlMoveMode = ControlMoveMode.NavMeshAgent });
            monster.Add(new StateMachine { Graph = machine.Graph });
        }

        new Node().Add(new Mark(meter.Stop));
        return meter;
    }

    private sealed class Mark(Action pass) : Component
    {
        protected override void OnFrame() => pass();

        protected override void OnLateFrame() => pass();
    }

    private sealed class Meter
    {
        private (long Time, long Bytes) _start;

        public double Microseconds { get; private set; }

        public long Bytes { get; private set; }

        public void Start() => _start = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());

        public void Stop()
        {
            Microseconds += Stopwatch.GetElapsedTime(_start.Time).TotalMicroseconds;
            Bytes += GC.GetAllocatedBytesForCurrentThread() - _start.Bytes;
        }

        public void Reset() => (Microseconds, Bytes) = (0, 0);
    }
}
