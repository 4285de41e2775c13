using Engine.Interaction;
using Fixtures;
using LuaLayer;

namespace Bench;

/// <summary>An hour of auto-play through all maps among travellers, with client, scripts and server in lockstep: does anything pile up?</summary>
internal sealed class SoakBenchmark : IBenchmark
{
    private const float SecondsOnAMap = 35;

    // It is open only while the story asks for it.
    private const int Cave = 1102;

    public string Name => "soak";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 }, server: options => options with { Travellers = 8 });
        game.Server.World.Requests.Handle(game.OnServer, new message.C2S_FactionCreate { factionName = "Soak" });
        int[] maps = [.. game.Server.World.Content.Rows<CopyMetaData>().Select(copy => copy.ID).Where(id => id is not (Server.CopyIds.Tutorial or Server.CopyIds.Town or Cave))];
        int errors = 0;

        // A round takes about ten minutes. Memory is weighed in the town, at each round's end.
        var early = Round();
        var late = early;
        while (game.Server.World.Now < 3600)
        {
            late = Round();
        }

        yield return Figure.AtMost($"managed memory of client and server against {early.Managed >> 20} MB after a round", (double)late.Managed / early.Managed, 1.1, "×");
        yield return Figure.AtMost($"the scripts' memory against {early.Scripts >> 10} KB after a round", (double)late.Scripts / early.Scripts, 1.1, "×");
        yield return Figure.AtMost($"error lines in {game.Server.World.Now / 60:0} minutes", errors, 0, "");

        (long Managed, long Scripts) Round()
        {
            foreach (int map in maps)
            {
                Visit(game, map);
            }

            game.Go(Server.CopyIds.Town);
            game.Run(5);
            foreach (string problem in game.Host.Problems)
            {
                Console.Error.WriteLine(problem);
                errors++;
            }

            return Weigh(game);
        }
    }

    // In single copies auto-play starts by itself.
    private static void Visit(Game game, int map)
    {
        game.Go(map);
        game.Run(2);
        if (!game.OnServer.Room.Copy.IsSingleCopy)
        {
            game.Press(Key.G);
        }

        game.Run(SecondsOnAMap);
        game.AwaitPlay();
    }

    // Without the rig's own records, which grow by design.
    private static (long Managed, long Scripts) Weigh(Game game)
    {
        game.Host.ClearLog();
        game.Sent.Clear();
        game.Heard.Clear();
        var lua = LuaManager.State!;
        for (int round = 0; round < 3; round++)
        {
            lua.CollectGarbage();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        return (GC.GetTotalMemory(forceFullCollection: true), (long)(1024 * (double)lua.DoString("return collectgarbage 'count'")!));
    }
}
