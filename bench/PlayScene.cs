/*
 * Puts a running game into one of two busy situations and steps it frame by frame, reporting each
 * frame's time, allocations and active particle systems. Town and Fight fill the server's room,
 * wait until the client knows the newcomers, and only then put the recurring deed into _act. Play
 * and Go both advance through Step, which lets _act, the other travellers and the server do their
 * work before the clock starts, so that the figures cover Game.Frame alone. Go replaces _act with
 * nothing, so the deed ends with the first change of map.
 */
using System.Diagnostics;
using Client.Flow;
using Client.Framework;
using Engine.Content;
using Engine.Interaction;
using Fixtures;
using Framwork.Patterns;
using Server;

namespace Bench;

internal readonly record struct FrameCost(double Milliseconds, long Bytes, int ParticleSystems);

/// <summary>A game that keeps itself busy, and tells what each frame has cost the client.</summary>
internal sealed class PlayScene : IDisposable
{
    public const int RiverTown = 1;
    public const int Valley = 2;

    private const int Level = 10;
    private const int FramesBetweenPresses = 5;

    private static readonly Vector3[] Street = [new(-189.5f, 0, 256), new(-190.5f, 0, 236)];
    private static readonly Vector3 Meadow = new(-203, 0.5f, 140);
    private static readonly Key[] Rotation = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.J];
    private static readonly int[] MonsterKinds = [101, 102, 103, 104, 107];

    private readonly List<Traveller> _others = [];
    private Action _act = () => { };
    private int _frame;

    private PlayScene(int copy, Vector3 at, Game.WindowOpener? window)
    {
        Game = new Game(window: window);
        // At takes only X and Z, so the heights in Street and Meadow are not passed on here.
        Game.Server.Prepare(new HeroSetup { Quest = 0, Level = Level, Copy = copy, At = (at.X, at.Z) });
        Game.Enter("Mei");
    }

    public Game Game { get; }

    /// <summary>
    /// Holds back new orders to the hero only; the strollers go on, and a run already begun is not
    /// called off.
    /// </summary>
    public bool HeroRests { get; set; }

    private Room Room => Game.OnServer.Room;

    /// <summary>The hero runs up and down the main street, where twenty others stroll, all of them shown.</summary>
    public static PlayScene Town(Game.WindowOpener? window, int strollers = 20)
    {
        var scene = new PlayScene(RiverTown, Street[0], window);
        scene.AddStrollers(strollers);
        scene.Game.RunUntil(() => ProxyUtil.PlayerProxy!.GetAllPlayers().Count == strollers);
        AppFacade.Instance.SendNotification(NotiConst.SETTING, 20d, "SetPlayerCount");
        scene._act = scene.Stroll;
        return scene;
    }

    /// <summary>Four heroes use all their skills on monsters that fight back, but neither fall nor fell anyone.</summary>
    public static PlayScene Fight(int monsters, Game.WindowOpener? window)
    {
        var scene = new PlayScene(Valley, Meadow, window);
        var room = scene.Room;
        var added = Enumerable.Range(0, monsters).Select(i =>
        {
            // A copy, so that health and attack change for these monsters and not in the world's
            // content. The kinds repeat after five: monster 5 is a 101 again.
            var row = Copier.Clone(room.World.Content.Row<MonsterMetaData>(MonsterKinds[i % MonsterKinds.Length]));
            (row.cs_hp, row.cs_att) = (10_000_000, 1);
            return Spawner.Spawn(room, row, new Pose(room.Around(Meadow, 6), 0));
        }).ToList();
        for (int i = 0; i < 3; i++)
        {
            scene.Recruit(room.Around(Meadow, 3));
        }

        scene.Game.RunUntil(() => added.TrueForAll(monster => ProxyUtil.MonsterProxy!.GetMonster(monster.Id, false) is not null), 60);
        added.ForEach(monster => monster.Provoke(scene.Game.OnServer, default));
        scene._act = scene.Strike;
        return scene;
    }

    public void AddStrollers(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Recruit(PlaceInStreet());
        }
    }

    public List<FrameCost> Play(int frames) => [.. Enumerable.Range(0, frames).Select(_ => Step())];

    /// <summary>The frames until the hero stands on that map.</summary>
    public List<FrameCost> Go(int copy)
    {
        // Stroll or Strike would otherwise go on giving orders during the journey. It is not put
        // back, so a later Play runs without it.
        _act = () => { };
        Room.World.Travel.Gates.Go(Game.OnServer, copy);
        List<FrameCost> frames = [];
        while (!Game.IsInPlay)
        {
            frames.Add(Step());
        }

        Game.Run(3);
        return frames;
    }

    public void Dispose() => Game.Dispose();

    private FrameCost Step()
    {
        _frame++;
        _act();
        _others.ForEach(other => other.Tick(FrameTimes.FrameLength));
        Game.Server.Exchange();
        // Both readings are taken right before the frame. The byte count covers this thread only,
        // so what other threads allocate is not in it.
        var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        Game.Frame(FrameTimes.FrameLength);
        return new(
            Stopwatch.GetElapsedTime(start).TotalMilliseconds,
            GC.GetAllocatedBytesForCurrentThread() - allocated,
            ManagerUtil.ParticleSystemManager!.ActiveParticleSystemCount);
    }

    // A hero of the server's own, who fights what is near and has no pastimes.
    private void Recruit(Vector3 at)
    {
        var traveller = new Traveller(Room.World.Enter(Room.World.Travellers.MakeHero(Level), (Room, new Pose(at, 0))), haunt: null);
        traveller.Tick(0);
        _others.Add(traveller);
    }

    /// <summary>
    /// A chance of 0.5 gives the middle of the street, (-190, 0, 246), and Around starts from
    /// there.
    /// </summary>
    private Vector3 PlaceInStreet() => Room.Around(Vector3.Lerp(Street[0], Street[1], Room.Chance.NextSingle()), 4);

    private void Stroll()
    {
        foreach (var stroller in _others.Select(other => other.Player).Where(stroller => !stroller.Legs.AreMoving))
        {
            stroller.Legs.Towards(PlaceInStreet(), 0);
        }

        if (!HeroRests && !ProxyUtil.MasterProxy!.MasterIsMoving)
        {
            // Chosen only while he stands still: near z 256 the end at z 236 is the farther one,
            // so he turns round at each stop.
            var fartherEnd = Street.MaxBy(end => Vector3.Distance(end, Game.Body.Transform.Position));
            AppFacade.Instance.SendNotification(NotiConst.MASTER, fartherEnd, "GoToAssignedPos");
        }
    }

    private void Strike()
    {
        if (_frame % FramesBetweenPresses == 0)
        {
            // The first Step makes _frame 1, so the first press falls on frame 5 with index 1,
            // Digit2. Digit1 comes on frame 25, where 5 % 5 is 0.
            InputFeed.Strike(Rotation[_frame / FramesBetweenPresses % Rotation.Length]);
        }
    }
}
