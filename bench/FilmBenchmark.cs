using System.Globalization;
using Client.Combat;
using Engine.Desktop;
using Engine.Interaction;
using Fixtures;
using LuaLayer;

namespace Bench;

/// <summary>
/// Films a fight: the real client in a window and the server, in lockstep, a picture a frame however slow the machine is.
/// The script that FILM names has a command a line. One that speaks of CLASS is played with each class, or with FILM_CLASS alone.
/// </summary>
internal sealed class FilmBenchmark : IBenchmark
{
    private FilmSet? _set;

    public string Name => "film";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        string script = File.ReadAllText(Ask("FILM") ?? throw new InvalidOperationException("FILM names no script, such as bench/films/heroes.txt."));
        string[] classes = !script.Contains("CLASS") ? [""] : Ask("FILM_CLASS") is { } one ? [one] : ["1", "2", "3", "4"];
        using var display = VirtualDisplay.IfNeeded();
        foreach (string line in classes.SelectMany(one => script.Replace("CLASS", one).Split('\n')))
        {
            Console.WriteLine(line);
            if (line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var command, .. var words])
            {
                Do(command, words);
            }
        }

        _set?.Dispose();
        return [];
    }

    private static string? Ask(string variable) => Environment.GetEnvironmentVariable(variable);

    // Places are metres to the hero's right and ahead of it. What stands in brackets may be left out.
    private void Do(string command, string[] words)
    {
        if (command == "hero")
        {
            _set?.Dispose();
            _set = Open(words);
            return;
        }

        var set = _set ?? throw new FormatException("A script begins with a hero.");
        switch (command)
        {
            case "go": set.Game.Go((int)N(0)); break; // COPY
            case "put": set.Game.Put(N(0), N(1), N(2, 180)); break; // X Z [HEADING]
            case "spawn": // ROW RIGHT AHEAD [HEALTH [ATTACK [PROVOKED [HEADING]]]]
                set.Spawn((int)N(0), N(1), N(2), health: (int)N(3), attack: (int)N(4, -1), provoked: N(5) > 0, heading: N(6));
                break;
            case "post": set.Post((int)N(0), N(1), N(2)); break; // ROW RIGHT AHEAD: neither moves nor falls
            case "ally": set.Recruit(N(0), N(1)); break; // RIGHT AHEAD
            case "clear": set.Clear(); break; // of monsters
            case "rage": Server.Rage.Add(set.Game.OnServer, 100); break;
            case "health": set.Game.OnServer.Health = (int)N(0); break;
            case "immortal": set.HeroIsImmortal = N(0) > 0; break; // 1 or 0
            case "cool": set.Game.Body.GetComponent<SkillInfo>()!.ClearSkillsCDTime(); break;
            case "press": InputFeed.Strike([.. words.Select(Enum.Parse<Key>)]); break; // KEY...
            case "down": InputFeed.SetKey(Enum.Parse<Key>(words[0]), true); break; // KEY
            case "up": InputFeed.SetKey(Enum.Parse<Key>(words[0]), false); break; // KEY
            case "wheel": InputFeed.TurnWheel(new(0, N(0))); break; // NOTCHES
            case "run": set.Run(N(0)); break; // SECONDS
            case "await": // a monster's STATE [SECONDS]
                Console.WriteLine(set.Await(words[0], N(1, 20)) ? set.Describe() : "In vain.");
                break;
            case "lua": LuaManager.State!.DoString(string.Join(' ', words)); break; // CODE
            case "where": Console.WriteLine(set.Describe()); break;
            case "film": set.Film(words[0], N(1), (int)N(2, 1)); break; // NAME SECONDS [EVERY so many frames]
            default: throw new FormatException($"There is no command \"{command}\".");
        }

        float N(int index, float usual = 0) => Number(words, index, usual);
    }

    // CLASS QUEST LEVEL COPY [X Z [HEADING]]
    private static FilmSet Open(string[] words)
    {
        float[] n = [.. Enumerable.Range(0, 7).Select(i => Number(words, i, usual: i == 6 ? 180 : 0))];
        var hero = new HeroSetup { Class = (int)n[0], Quest = (int)n[1], Level = (int)n[2], Copy = (int)n[3], Heading = n[6] };
        return new(hero with { At = words.Length > 5 ? (n[4], n[5]) : null }, Ask("FILM_OUT") ?? "artifacts/film", int.Parse(Ask("FILM_QUALITY") ?? "3"));
    }

    private static float Number(string[] words, int index, float usual) =>
        index < words.Length ? float.Parse(words[index], CultureInfo.InvariantCulture) : usual;
}
