/*
 * Feeds the client the messages a server would send about other players and checks which bodies
 * come to exist and which are drawn. The Strangers fixture is shared by the tests of the class and
 * emptied before each, because starting numbers and budgets must not leak from one to the next.
 * Players enter a queue, their bodies load, and the budget then decides who is drawn. SetBudget
 * and Shown are the two ends of that last step, while Meddle and AssertWhole serve the long random
 * test.
 */
using Client.Players;
using Engine.Rendering;
using message;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>Other players' coming and going, and the budget of those who are drawn.</summary>
public sealed class CrowdTests(Strangers town) : IClassFixture<Strangers>
{
    private const int A = 1, B = 2, C = 3, D = 4, E = 5;

    /// <summary>
    /// xUnit makes a new instance of the class for each test but keeps one fixture, so this runs
    /// before every test.
    /// </summary>
    private readonly Strangers _town = town.Emptied();

    [Fact]
    public void Players_are_made_one_a_tick_and_one_who_leaves_while_waiting_is_never_made()
    {
        foreach (int number in new[] { A, B, C })
        {
            // No time passes between the three calls, so all of them are waiting when the first
            // tick comes.
            Players.AddPlayer(new S2C_AddPlayer { playerID = (uint)Id(number), visibleInfo = _town.Describe(number, job: 2) });
        }

        // A second announcement of somebody still waiting has to raise one fault and must not make
        // a second body.
        _town.Announce(_town.Describe(A, job: 2));
        _town.Game.Step();
        Faults.AssertSingle("The player is already adding now");
        Remove(B);

        _town.Game.RunUntil(() => Players.PlayerCount > 0, 5);
        Assert.Equal([Id(A)], Players.GetAllPlayers().Select(player => player.ObjID));
        _town.Game.Run(2);
        Assert.Equal([Id(A), Id(C)], Players.GetAllPlayers().Select(player => player.ObjID));
        Assert.False(Players.PlayerIsAdding(Id(B)));
    }

    [Fact]
    public void A_body_that_is_still_loading_serves_those_who_still_wait_and_nobody_after_the_scene_is_cleared()
    {
        // Asks for the bodies at once instead of waiting for the queue, so that both players hang
        // on the same load of job 3.
        Array.ForEach([A, B], number => RequestNow(number, job: 3));
        Assert.True(Players.GetPlayerPrefabLoadingCallBacks(3, out _));
        Remove(B);
        _town.Settle();
        Assert.Equal([Id(A)], Players.GetAllPlayers().Select(player => player.ObjID));

        // A job not used before in this test, so that its body is not there already from the load
        // above.
        RequestNow(C, job: 4);
        Notify("Player", "ClearPlayer");
        _town.Settle();
        Assert.Equal(0, Players.PlayerCount);

        // As after a lost link, the server announces them again.
        Assert.NotNull(_town.Add(C, job: 4));

        void RequestNow(int number, int job)
        {
            Players.AddPlayer(new S2C_AddPlayer { playerID = (uint)Id(number), visibleInfo = _town.Describe(number, job) });
            Notify("Player", "CreatePlayerInstance", Players.GetPlayerInfo(Id(number)));
        }
    }

    [Fact]
    public void Places_go_by_the_order_of_the_registry_where_a_newcomer_takes_the_place_freed_last()
    {
        SetBudget(3);
        Array.ForEach([A, B, C, D], number => _town.Add(number));
        Assert.Equal([A, B, C], Shown());
        Remove(B);
        _town.Add(E);
        // E is drawn and D is not, though D came first: a freed place is not handed on to those
        // who wait but goes to the next who arrives.
        Assert.Equal([A, C, E], Shown());
        SetBudget(3);
        Assert.Equal([A, C, E], Shown());

        Notify("Player", "ClearPlayer");
        SetBudget(1);
        Array.ForEach([A, B, C], number => _town.Add(number));
        Remove(A);
        Remove(C);
        // B is still there but was over the budget of 1, and the place that A left is not passed
        // on.
        Assert.Empty(Shown());
        _town.Add(D);
        Assert.Equal([D], Shown());
        // Setting the budget deals the places anew by registry order. D sits where C was, the
        // entry freed last, and so comes after B: with one place, B gains it and D loses it.
        SetBudget(1);
        Assert.Equal([B], Shown());

        // One less than SetBudget(0) sends, so below zero once the hero is taken off; it is
        // refused and the places stay as they were.
        Notify("Setting", "SetPlayerCount", 0.0);
        Faults.AssertSingle("playerCount < 0");
        Assert.Equal([B], Shown());
    }

    [Fact]
    public void A_mirror_is_drawn_and_dressed_without_a_place()
    {
        SetBudget(0);
        var mirror = _town.Describe(A, job: 1, 1102, 2102, 5001, 4001);
        // The mirror goes by a number of its own, which replaces the one from Describe and is used
        // for the lookups below.
        mirror.objectID = 0x14001;
        _town.Game.Receive(new S2C_AddMirrorPlayer { characterInfo = mirror });
        _town.Game.Run(2);

        var body = Players.GetPlayer(mirror.objectID)!;
        Assert.True(body.GetComponent<AvatarInfo>()!.body!.Enabled);
        Assert.True(ProxyUtil.AvatarProxy!.GetWingGO(mirror.objectID)!.ActiveSelf);
        Assert.Null(body.MountTF);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(20)]
    public void After_ten_minutes_of_coming_and_going_everybody_is_whole_in_their_own_clothes_or_wholly_hidden(int budget)
    {
        // Seeded with the budget, so a failing case meddles in the same way when it is run again.
        var (chance, looks, game) = (new Random(budget), new Dictionary<int, (int Job, int Weapon, bool IsFestive)>(), _town.Game);
        game.FrameRate = 4;
        SetBudget(budget);
        for (int minute = 0; minute < 10; minute++)
        {
            // At 4 frames a second, 228 steps are 57 seconds; with the 3 seconds run below they
            // make up the minute.
            for (int turn = 0; turn < 228; turn++)
            {
                // The upper bound is exclusive: a budget of 5 gives numbers 1 to 12, so there can
                // be more players than places.
                Meddle(chance.Next(1, budget + 8), chance, looks);
                game.Step();
            }

            game.RunUntil(() => Players.PlayerCount == looks.Count, 20);
            // Places freed by those who left may stand empty, so they are dealt out again before
            // the drawn are counted.
            SetBudget(budget);
            game.Run(3);
            Assert.Equal(Math.Min(budget, looks.Count), Shown().Count);
            // The one more is the hero. A body left behind by somebody who has gone would show
            // here.
            Assert.Equal(looks.Count + 1, Scenes.FindAll<Player>().Count);
            foreach (var (number, look) in looks)
            {
                AssertWhole(Body(number), look.Job, look.Weapon, look.IsFestive);
            }
        }
    }

    /// <summary>
    /// The setting counts the hero as well, hence the one more.
    /// </summary>
    private static void SetBudget(int others) => Notify("Setting", "SetPlayerCount", others + 1.0);

    private static List<int> Shown() => [.. Players.GetAllPlayers().Where(player => Drawn(player.Node).Count > 0).Select(player => player.ObjID - Id(0)).Order()];

    /// <summary>
    /// For job 3 in festive clothes the clothing must be 2302. Weapon 2 has one glow and three
    /// drawn parts, weapon 1 no glow and one part. A second skinned mesh beside the body, or a tint
    /// left by a flash, means that a change was not finished.
    /// </summary>
    private static void AssertWhole(Player player, int job, int weapon, bool isFestive)
    {
        var (body, blade) = (player.GetComponent<AvatarInfo>()!.body!, Weapon(player.Node));
        int glows = blade.GetComponentsInChildren<Client.Presentation.ParticleSystemMonitor>(includeInactive: true).Count;
        Assert.Equal((job * 100) + (isFestive ? 2002 : 2001), ProxyUtil.AvatarProxy!.GetAvatarClothID(player.Node.InstanceId));
        Assert.Equal(($"{PlayerUtil.JobName(job)}{weapon}", weapon == 2 ? 1 : 0), (blade.Name, glows));
        Assert.Single(body.Transform.Parent!.Children.ToArray(), part => part.GetComponent<SkinnedRenderer>() is not null);
        Assert.All(body.Materials, material => Assert.Equal(Color.White, material.Color));
        if (player.IsVisible)
        {
            Assert.Contains(body, Drawn(player.Node));
            Assert.Equal(weapon == 2 ? 3 : 1, Drawn(blade).Count);
        }
        else
        {
            Assert.Empty(Drawn(player.Node));
        }
    }

    // Nothing waits for anything: loads, flashes and removals overtake each other.
    private void Meddle(int number, Random chance, Dictionary<int, (int Job, int Weapon, bool IsFestive)> looks)
    {
        if (!looks.TryGetValue(number, out var look))
        {
            look = looks[number] = (chance.Next(2, 4), chance.Next(1, 3), chance.Next(2) == 0);
            // Where acts as a condition here: the festive piece comes only with a festive look,
            // the three others each with a chance of one in three.
            int[] extras = [.. new[] { 2002 + (look.Job * 100) }.Where(_ => look.IsFestive), .. new[] { 4001, 5001, 5101 }.Where(_ => chance.Next(3) == 0)];
            var info = _town.Describe(number, look.Job, [1000 + (look.Job * 100) + look.Weapon, 2001 + (look.Job * 100), .. extras]);
            Players.AddPlayer(new S2C_AddPlayer { playerID = (uint)Id(number), visibleInfo = info });
        }
        else if (chance.Next(3) == 0)
        {
            looks.Remove(number);
            Remove(number);
        }
        else if (Players.GetPlayer(Id(number)) is not null)
        {
            look = looks[number] = look with { Weapon = chance.Next(1, 3), IsFestive = !look.IsFestive };
            Players.SyncVisibleItems(new S2C_SyncVisibleItems
            {
                objectId = Id(number),
                equipInfo = { Item(1000 + (look.Job * 100) + look.Weapon), Item(2002 + (look.Job * 100), look.IsFestive) },
            });
            if (ProxyUtil.EntityProxy!.HasEntityRendererList(Id(number)))
            {
                Notify("Entity", "EntityDamaged", Id(number));
            }
        }
    }
}
