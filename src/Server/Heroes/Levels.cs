/*
 * Raises heroes through the table of levels and tells the client and those around it. Give and Set
 * change a player in the game, save it and send the news, while Add only does the sum and so also
 * serves heroes who are not in the game. Experience counts from the start of the current level,
 * not from the first.
 */
namespace Server;

/// <summary>Experience, and the levels that it brings.</summary>
internal sealed class Levels
{
    private readonly World _world;

    public Levels(World world)
    {
        _world = world;
        world.Events.Briefing += player => player.Send(new S2C_ExpChanged { curExp = player.Hero.Experience });
        world.Events.Reconnected += RepeatLostLevel;
    }

    /// <summary>
    /// Takes the last row for the highest level, so the table must be in ascending order.
    /// </summary>
    public int Highest => _world.Content.Rows<LevelMetaData>()[^1].ID;

    public void Give(Player player, int experience)
    {
        if (experience <= 0)
        {
            return;
        }

        int before = player.Hero.Level;
        Add(player.Hero, experience);
        player.Save();
        if (player.Hero.Level != before)
        {
            Announce(player);
        }

        player.Send(new S2C_ExpChanged { curExp = player.Hero.Experience, takeExp = experience });
    }

    public void Set(Player player, int level)
    {
        (player.Hero.Level, player.Hero.Experience) = (Math.Clamp(level, 1, Highest), 0);
        player.Save();
        Announce(player);
        player.Send(new S2C_ExpChanged { curExp = 0 });
    }

    /// <summary>Without a word to anybody.</summary>
    public void Add(Hero hero, int experience)
    {
        long sum = (long)hero.Experience + experience;
        // One gift can bring several levels. If levels 1 and 2 need 100 and 150, a hero of level 1
        // with 80 who gets 200 has 280, then 180, then 30, and ends at level 3 with 30.
        for (; hero.Level < Highest && sum >= Needed(hero.Level); hero.Level++)
        {
            sum -= Needed(hero.Level);
        }

        // This only cuts at the highest level, where the surplus is dropped and the experience
        // stops at what that level's row asks.
        hero.Experience = (int)Math.Min(sum, Needed(hero.Level));
    }

    private int Needed(int level) => _world.Content.Row<LevelMetaData>(Math.Min(level, Highest)).experience;

    // A new level heals the living.
    private void Announce(Player player)
    {
        player.LevelledAt = _world.Now;
        player.Send(new S2C_LevelChanged { level = player.Hero.Level });
        player.BroadcastToOthers(new S2C_SyncVisibleBasic { objectId = player.Id, level = player.Hero.Level });
        player.RefreshAttributes(heals: !player.IsDead);
        _world.Events.RaiseLevelRaised(player);
    }

    // The client celebrates every such message, so it is repeated only if it can have been lost.
    private static void RepeatLostLevel(Player player)
    {
        if (player.LevelledAt >= player.Journey.LastHeardAt)
        {
            player.Send(new S2C_LevelChanged { level = player.Hero.Level });
        }
    }
}
