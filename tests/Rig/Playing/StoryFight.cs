using Client.Ai;
using Engine.Graphs;
using Engine.Interaction;
using Server;

namespace Fixtures;

/// <summary>A fight of the story, at its place, with the level and the things that a hero has by then.</summary>
/// <param name="Foes">The monsters' rows.</param>
internal sealed record StoryFight(int Quest, int Level, params int[] Foes)
{
    public static readonly StoryFight Frogs = new(4, 3, 101);
    public static readonly StoryFight Chief = new(9, 7, 109);
    public static readonly StoryFight Guardian = new(10, 8, 210);

    public static readonly StoryFight[] All =
    [
        Frogs, new(12, 3, 102), new(14, 4, 113), new(15, 4, 105), new(16, 5, 114), new(25, 5, 113, 103), new(17, 5, 213),
        new(18, 6, 112), new(20, 6, 108), new(22, 6, 104), new(8, 7, 107), Chief, new(27, 8, 106), Guardian,
    ];

    public FightRecord Play(int heroClass, Manner manner, int seed = 1)
    {
        using var game = Enter(heroClass, seed);
        return Play(game, manner, seed);
    }

    /// <summary>The hero stands before its foes.</summary>
    public Game Enter(int heroClass, int seed = 1)
    {
        var game = new Game(new HeroSetup { Quest = Quest, Level = Level, Class = heroClass }, seed);
        var quest = game.Server.World.Content.Row<QuestMetaData>(Quest);
        game.Go(quest.copy);
        if (quest.at is [var x, var z])
        {
            game.Put(x + 7, z);
        }
        else
        {
            // The way through the cave's first rooms is no part of the fight.
            new Fighter(game, Manner.AutoPlay, seed).Fight(() => Node.Find("LanternCave")?.GetComponent<StateMachine>()?.StateName is null or "Fight");
        }

        game.Settle();
        return game;
    }

    /// <summary>To its end, from where <see cref="Enter"/> has left the game.</summary>
    public FightRecord Play(Game game, Manner manner, int seed = 1)
    {
        if (manner != Manner.AutoPlay && ProxyUtil.AIProxy!.MasterAIState != PlayerAIState.MANUAL)
        {
            game.Press(Key.G);
        }

        // Some would not begin.
        Living(game).MinBy(game.OnServer.DistanceTo)?.Provoke(game.OnServer, Reaction.None);
        return new Fighter(game, manner, seed, Foes).Fight(() => IsWon(game));
    }

    // A copy's quest is done only on the way home, and the cave ends later than its fight.
    private bool IsWon(Game game) =>
        game.OnServer.Hero.Quest.Id != Quest || game.Heard.Exists(news => news is S2C_CopyEnd) || (Quest == Guardian.Quest && !Living(game).Any());

    private IEnumerable<Monster> Living(Game game) => game.OnServer.Room.Objects.OfType<Monster>().Where(foe => !foe.IsDead && Foes.Contains(foe.RowId));
}
