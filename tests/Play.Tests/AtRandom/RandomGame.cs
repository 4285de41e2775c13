using System.Text;

namespace Play.Tests.AtRandom;

/// <summary>What may be done or befall somebody in a <see cref="RandomGame"/>.</summary>
/// <param name="When">Null for whenever the hero is in play.</param>
internal sealed record Deed(string Name, Action<RandomGame> Do, Func<RandomGame, bool>? When = null)
{
    public bool IsPossible(RandomGame it) => When?.Invoke(it) ?? it.Game.IsInPlay;
}

/// <summary>
/// A seed's game: somebody at some step of the story makes <see cref="Moves"/>, meets <see cref="Mishaps"/> in the midst of them,
/// and then has <see cref="Needs"/>.
/// </summary>
internal sealed class RandomGame : IDisposable
{
    public const string RefusedLink = "TCP server";

    private const int Lesson = 1;

    // Its steps hang together most.
    private static readonly int[] CartsRoad = [7, 18, 19, 20, 21];

    private readonly Random _chance;
    private readonly StringBuilder _tale = new();
    private readonly List<Newcomer> _people = [];
    private readonly double _start;
    private bool _hasFaults;

    private RandomGame(int seed)
    {
        (_chance, Game) = (new Random(seed), new Game(seed));
        (_start, One) = (Now, new Newcomer(Game));
        _tale.AppendLine($"Seed {seed}");
        Log.Written += Note;
    }

    /// <summary>Whose turn it is.</summary>
    public Newcomer One { get; private set; }

    public Game Game { get; private set; }

    /// <summary>A friend who has finished the story, and does as they are told.</summary>
    public Bot Lan
    {
        get => field.IsLinked ? field : field = Game.Join(new HeroSetup { Name = field.Account });
        private set;
    } = null!;

    public Server.World World => Game.Server.World;

    public Server.Player Hero => Game.OnServer;

    /// <summary>In seconds. A restart of the server does not set it back.</summary>
    public double Now => (Game.Server.Clock.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public bool IsInCopy => Game.IsInPlay && Hero.Room.Copy.MapKind == MapType.COPY;

    public bool HasSession => Session is not null;

    private Server.Session? Session => Game.Server.Server.Sessions.Find(One.Hero.Account!.Name);

    /// <returns>Null when everybody could go on, and otherwise what was done and what could not be.</returns>
    public static string? Play(int seed)
    {
        using var game = new RandomGame(seed);
        try
        {
            game.Begin();
            game.Play();
            return game._hasFaults ? game._tale.ToString() : null;
        }
        catch (Exception fault)
        {
            return $"{game._tale}FAILED {fault}";
        }
    }

    public T Pick<T>(params IReadOnlyList<T> things) => things[_chance.Next(things.Count)];

    public bool Odds(float share) => _chance.NextSingle() < share;

    public float Between(float least, float most) => least + ((most - least) * _chance.NextSingle());

    /// <summary>Mostly a moment, and sometimes all of it.</summary>
    public void Wait(float atMostSeconds) => Game.Run(Between(0, Pick(0.3f, 2, atMostSeconds)));

    /// <summary>What the player wants must come about in that time, by doing that again and again.</summary>
    public void Insist(Func<bool> condition, float atMostSeconds, Action act) => One.ActUntil(condition, atMostSeconds, act);

    /// <summary>With the story, or whatever else the tracker says.</summary>
    public void PlayOn(float seconds)
    {
        double start = Now;
        One.PlayUntil(() => Now - start > seconds, seconds + 10);
    }

    /// <summary>One of those that are possible now.</summary>
    public void Do(IEnumerable<Deed> deeds)
    {
        if (deeds.Where(deed => deed.IsPossible(this)).ToList() is [_, ..] possible)
        {
            var deed = Pick(possible);
            Say(deed.Name);
            deed.Do(this);
        }
    }

    public void Say(string what) =>
        _tale.AppendLine($"{Now - _start,6:0.0} {One.Hero.Name}, {One.Hero.Quest} in {World.FindPlayer(One.Hero.Guid)?.Room.Copy.ID}: {what}");

    public void Dispose()
    {
        Log.Written -= Note;
        Game.Dispose();
    }

    private void Begin()
    {
        int quest = Pick(0, Pick(CartsRoad), Pick(World.Content.Rows<QuestMetaData>()).ID);
        var setup = new HeroSetup { Quest = quest, Class = Pick(1, 2, 3, 4), Level = quest == Lesson ? null : Pick<int?>(null, 12, 25) };
        (Game.FrameRate, Game.Delay) = (Pick(10, 10, 20), Pick(0, 0.1f, 0.3f));
        _tale.AppendLine($"{setup}, {Game.FrameRate} frames a second, {Game.Delay} s of delay");
        Game.Server.Prepare(setup);
        Game.Server.Prepare(new HeroSetup { Name = "Ren", Quest = 0, Level = 12 }, account: setup.Name);
        Game.Enter(setup.Name);
        _people.Add(One);
        Lan = Game.Join(new HeroSetup { Name = "Lan", Quest = 0, Level = 25 });
        if (quest != Lesson && Odds(0.2f))
        {
            var friend = Game.Invite(setup with { Name = "Bo", Class = Pick(1, 2, 3, 4) });
            (friend.FrameRate, friend.Delay) = (Game.FrameRate, Game.Delay);
            _people.Add(new Newcomer(friend));
            World.Teams.Join(Game.OnServer, friend.OnServer);
        }

        if (quest == 0)
        {
            // Who has finished the story lives for these.
            ForEach(() => Do(Moves.Adventures));
        }
    }

    private void Play()
    {
        for (int chapter = 0; chapter < 2; chapter++)
        {
            for (int deeds = _chance.Next(2, 8); deeds > 0; deeds--)
            {
                GiveTurnTo(Pick(_people));

                // Most likely as the last: what is done after a mishap may undo what it has done.
                Do(Odds(deeds == 1 ? 0.5f : 0.25f) ? Mishaps.All : Moves.All);
                Wait(12);
            }

            ForEach(ComeToRest);
            ForEach(() => Array.ForEach(Needs.Always, need => Do([need])));
            ForEach(() => Do(Odds(0.5f) ? Needs.Mostly : Needs.Sometimes));
        }
    }

    private void ForEach(Action act)
    {
        foreach (var one in _people)
        {
            GiveTurnTo(one);
            act();
        }
    }

    private void GiveTurnTo(Newcomer one)
    {
        (One, Game) = (one, one.Game);
        Game.TakeTurn();

        // The other hero may have been chosen just after the first had been entered with.
        Game.Hero = Session?.Player?.Hero ?? Game.Hero;
    }

    private void ComeToRest()
    {
        string[] differences = [""];
        Insist(() => differences.Length == 0, 120, () =>
        {
            // What was under way may still bring something.
            Game.Run(2);
            string[] before = differences;
            differences = !One.IsAtRest || Game.IsLinkSilent ? [""] : [.. BothSides.Differences(this)];
            Array.ForEach([.. differences.Except(before)], Say);
        });
    }

    private void Note(LogEntry entry)
    {
        if (Faults.IsFault(entry) && !entry.PlainText.Contains(RefusedLink))
        {
            _hasFaults = true;
            _tale.AppendLine("LOGGED " + entry.PlainText);
        }
    }
}
