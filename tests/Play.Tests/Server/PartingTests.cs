/*
 * Checks that a hero who leaves, by quitting or by changing maps, leaves no trace in the server's
 * state. Ann visits a valley where Bo and Cy stay on; Compare lets her come once quietly and once
 * with fights, a team and buffs, and compares portraits of the whole server taken after each
 * visit. The helpers Fight, KeepCompany and FightDuel tie her to as many things as they can before
 * she goes.
 */
using message;
using Server;

namespace Play.Tests.Servers;

/// <summary>Whoever leaves in the midst of everything is forgotten there, and takes none of it along: the world is as after a quiet visit.</summary>
public sealed class PartingTests : FightFixture
{
    private const int Town = 1, Duel = 1601, Robber = 112, Gourd = 1, Bleeding = 6;

    // Counters, the hero's dice and rage, and what has run out and only goes when there is more of its kind.
    private static readonly string[] MayChange = ["_lastId", "_awaitedCommit", "Ann.Attributes", "Luck", "_grant", "_former", "LastMove"];

    // Where robbers come for the hero's cart.
    private static readonly HeroSetup AtTheCart = new() { Name = "Ann", Quest = 18, Copy = Valley, At = (-147, 226), Level = 8 };

    private readonly Bot _bo;
    private Bot _ann;

    public PartingTests()
    {
        (_ann, _bo) = (Server.Join(AtTheCart), Server.Join(AtTheCart with { Name = "Bo", Quest = 0 }));
        _ann.Hero.PkValue = 2;
        // Bo's faction and his team with Cy outlast Ann's visits, so they are there for her to
        // apply to and join, and would show what she left behind.
        _bo.Tell(new C2S_FactionCreate { factionName = "Tide" });
        World.Teams.Join(_bo.Player, Server.Join(AtTheCart with { Name = "Cy", Quest = 0 }).Player);
    }

    [Fact]
    public void The_game()
    {
        // The constructor has already let Ann join, so she must go before Compare begins with an
        // arrival.
        Quit();
        // Adding the delegates makes one action that first ties her to the others and then fights.
        // Each arrival puts a new bot into _ann, which the helpers then use.
        Compare(arrive: () => _ann = Server.Join(AtTheCart), KeepCompany + (Action)Fight, Quit);

        void Quit()
        {
            _ann.Tell(new C2S_UserLogout());
            _ann.CutLink();
        }
    }

    [Fact]
    public void The_map() => Compare(
        arrive: () => World.Travel.Transfer(_ann.Player, _bo.Player.Room, new(new(-147, 0, 226), 180)),
        live: Fight + (Action)FightDuel,
        leave: () => World.Travel.Gates.Go(_ann.Player, Town));

    [Fact]
    public void A_quest_whose_foes_come_again_with_it()
    {
        var quest = _ann.Hero.Quest;
        Server.RunUntil(SeesRobbers);
        // Without the quest the robbers must vanish from her sight, and giving back the same state
        // must bring them again.
        _ann.Hero.Quest = default;
        Server.RunUntil(() => !SeesRobbers());
        _ann.Hero.Quest = quest;
        Server.RunUntil(SeesRobbers);
    }

    private void Compare(Action arrive, Action live, Action leave)
    {
        // The quiet visit comes before the first portrait, so that what any visit leaves behind is
        // in both and does not count as a difference.
        Visit(() => { });
        var before = Portrait.OfServer(World);
        Visit(live);
        Portrait.OfServer(World).AssertLike(before, MayChange);

        void Visit(Action live)
        {
            arrive();
            // Both visits wait for the robbers, so they reach the same point, and Fight can rely
            // on finding one.
            Server.RunUntil(SeesRobbers);
            live();
            leave();

            // By then nobody bleeds any more, and no herb has grown again.
            Server.Run(6);
        }
    }

    private IEnumerable<Monster> Robbers() => _ann.Player.InSight.OfType<Monster>().Where(monster => monster.RowId == Robber);

    private bool SeesRobbers() => Robbers().Any();

    private void KeepCompany()
    {
        _ann.Tell(new C2S_FactionApply { factionGuid = World.Factions.Of(_bo.Player)!.Id });
        World.Teams.Join(_bo.Player, _ann.Player);
        World.Fights.Buffs.Give(_ann.Player, World.Content.Row<BuffMetaData>(Gourd), _ann.Player);
        Server.Run(1);
    }

    /// <summary>
    /// Leaves as much as possible unfinished: a bleeding whose giver is the robber, a struck foe, a
    /// gathering under way and a transformation. The gathering must really have been accepted, or
    /// its end would not be tested.
    /// </summary>
    private void Fight()
    {
        var hero = _ann.Player;
        var robber = Robbers().First();
        World.Fights.Buffs.Give(hero, World.Content.Row<BuffMetaData>(Bleeding), robber);
        Strike(_ann, robber);
        var herb = hero.InSight.OfType<Gatherable>().First(thing => thing.IsThereFor(hero));
        hero.Pose = herb.Pose;
        Assert.True(_ann.Ask<S2C_CollectItem>(new C2S_CollectItem { monsterId = herb.Id, start = true }).start);
        // The transformation is paid for with rage, so it is filled up before the cast.
        Rage.Add(hero, 100);
        Cast(_ann, World.Fights.Skills.TransformationOf(hero)!.skillID);
        // A warp to her own place changes no position but still takes her through the server's
        // handling of a jump.
        World.Travel.Warp(hero, hero.Pose);
    }

    /// <summary>
    /// Goes on to another map and leaves it by the client's own message, so the visit also covers
    /// the way into a duel and back.
    /// </summary>
    private void FightDuel()
    {
        World.Travel.Gates.Go(_ann.Player, Duel);
        Server.Run(1);
        _ann.Tell(new C2S_LeaveCopy());
    }
}
