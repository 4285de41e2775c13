/*
 * Runs crash rounds against one data folder. In each pass an in-process LocalServer opens the
 * folder, Check compares the heroes of earlier rounds with what their witnesses were told, and
 * PrepareAsync adds six new ones. That server is then closed, and PlayUntilKilledAsync starts the
 * server as its own process, lets the new heroes play through scripted clients and kills it after
 * a random number of confirmations. Each Witness carries its hero's confirmed state from the play
 * of one round to the checks of later ones. The folder has one server at a time, so the order of
 * closing, killing and waiting matters.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;
using ContentBuilder;
using message;
using Server;

namespace Play.Tests.Servers;

/// <summary>The server as a program of its own, killed in the middle of play. LANTERN_CRASHES says how often.</summary>
public sealed class CrashTests : ServerFixture
{
    private const int Heroes = 6;
    private const int Herb = 7001;
    private const int Potion = 6001;
    private const int Spear = 1101;
    private const int SmithsQuest = 3;
    private const int Smith = 3;
    private const int HerbsAskedFor = 6;

    // The herbs, the quest, the faction and the marriage.
    private const int ConfirmationsOfEach = HerbsAskedFor + 3;

    /// <summary>
    /// With the default of 2 there are three passes and two kills, since the last pass opens the
    /// folder just to check it. Witnesses stay in the list, so a hero of round 0 is checked again
    /// after each later crash.
    /// </summary>
    [Fact]
    public async Task Nothing_that_was_confirmed_is_lost_and_nothing_is_doubled()
    {
        int rounds = int.TryParse(Environment.GetEnvironmentVariable("LANTERN_CRASHES"), out int wanted) ? wanted : 2;
        // The fixed seed repeats the draws from run to run, though not the exact moment at which
        // the process dies.
        var chance = new Random(11);
        List<Witness> all = [];
        for (int round = 0; round <= rounds; round++)
        {
            Witness[] fresh;
            // The block disposes this server before the separate process opens the same folder.
            using (var server = new LocalServer(ServerOptions.ForTests(Folder) with { ContentFolder = Repository.Package }))
            {
                await server.Lobby.RunAsync(() => all.ForEach(witness => Check(server.World, witness)));
                // The round is part of the name because the heroes of earlier rounds still exist
                // in the folder.
                fresh = await Task.WhenAll(Enumerable.Range(0, Heroes).Select(i => PrepareAsync(server, $"Hero{round}x{i}")));
            }

            if (round < rounds)
            {
                // Six heroes with nine confirmations each make 54. The upper bound of Next is
                // exclusive, so the kill is due at confirmation 53 at the latest, while something
                // is still left to do.
                await PlayUntilKilledAsync(fresh, killAfter: chance.Next(1, Heroes * ConfirmationsOfEach), chance);
                all.AddRange(fresh);
            }
        }
    }

    /// <summary>
    /// Creates an account and a hero who has the smith's quest and stands where the smith stands.
    /// The world is read and changed inside Lobby.RunAsync. The potion count is taken after the
    /// setup and is the base from which Check works out the reward.
    /// </summary>
    private static async Task<Witness> PrepareAsync(LocalServer server, string name)
    {
        Hero? hero = null;
        var (accounts, smith) = (server.World.Accounts, default(CommonPoint));
        await server.Lobby.RunAsync(async () =>
        {
            smith = server.World.Content.Wave(CopyIds.Town)!.GetNpcPointByNpcID(Smith).position;
            await accounts.CreateAsync(name, PasswordHash.Of("secret", iterations: 1));
            var setup = new HeroSetup { Quest = SmithsQuest, At = (smith.x, smith.z) };
            hero = await accounts.AddHeroAsync(accounts.Find(name)!, name, 1, made => setup.Apply(server.World, made));
        });
        return new(name, hero!.Guid, hero.FindItem(Potion)!.Count);
    }

    /// <summary>
    /// Compares the stored hero with what the client was told. What was confirmed must be there.
    /// What was asked for but not confirmed may be there or not, because the server can die between
    /// storing a deed and telling of it, but it must be there as a whole.
    /// </summary>
    private static void Check(Server.World world, Witness witness)
    {
        var hero = world.Accounts.FindHero(witness.Guid)!;
        // A quest that has moved on means that the reward was paid. Spear and potions must then
        // both have arrived, and exactly once: a second payment would show as too many potions, a
        // half-stored one as a missing spear.
        bool isRewarded = hero.Quest.Id != SmithsQuest;
        int potions = witness.Potions + (isRewarded ? world.Content.Row<QuestMetaData>(SmithsQuest).items![Potion] : 0);
        Assert.Equal((isRewarded, potions), (hero.FindItem(Spear) is not null, hero.FindItem(Potion)!.Count));
        // With four herbs confirmed, 4, 5 or 6 pass: fewer would be a loss, more than were asked
        // for a doubling.
        Assert.InRange(hero.FindItem(Herb)?.Count ?? 0, witness.Herbs, HerbsAskedFor);
        Assert.True(isRewarded || !witness.IsRewarded);
        // PlayAsync founds the faction under the hero's own name, so the name is enough to
        // recognise it.
        Assert.True(world.Factions.Of(hero)?.Name == witness.Name || !witness.HasFaction);

        var spouse = world.Marriages.SpouseOf(hero);
        // A marriage must hold from both sides. One that is stored for a single partner fails here
        // even if nobody was told of it.
        Assert.True(spouse is null ? !witness.IsMarried : world.Marriages.SpouseOf(spouse) == hero);
        Assert.Equal(spouse is not null, hero.Title == world.Content.Global.marryTitleId);
    }

    /// <summary>
    /// Brings all the heroes into the game first and then lets them play at once, so that killAfter
    /// counts nothing from the logins. It returns after the process has exited.
    /// </summary>
    private async Task PlayUntilKilledAsync(Witness[] witnesses, int killAfter, Random chance)
    {
        // Port 0 leaves the choice of a free port to the system. The port really taken is read
        // from the first line that the program prints.
        string[] arguments =
        [
            typeof(LocalServer).Assembly.Location, "--data", Folder, "--content", Repository.Package,
            "--login-port", "0", "--gateway-port", "0", "--game-masters", "*",
        ];
        using var program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        List<ScriptedClient> clients = [];
        try
        {
            string? line = await program.StandardOutput.ReadLineAsync().WaitAsync(HeadlessHost.Patience);
            int port = int.Parse(Regex.Match(line!, @"login (\d+)").Groups[1].Value);
            foreach (var witness in witnesses)
            {
                clients.Add((await ScriptedClient.AtGatewayAsync(port, witness.Name)).Client);
                await clients[^1].EnterGameAsync(witness.Guid);
                clients[^1].Send(new C2S_EnterScene());
                // Skips what arrives on entering until S2C_AngryChanged, which serves here as the
                // sign that the hero is in the scene.
                while (await clients[^1].NextAsync<object>() is not S2C_AngryChanged)
                {
                }
            }

            // The last stretch is random too, so that the end falls into commits and between them.
            int delay = chance.Next(20);
            // Heroes 0, 2 and 4 court 1, 3 and 5, so the number of heroes must stay even or the
            // last index runs past the array. If too few confirmations come, no kill is set off
            // and the wait ends in a timeout that fails the test.
            await Task.WhenAll(witnesses.Select((witness, i) => witness.PlayAsync(clients[i], i % 2 == 0 ? witnesses[i + 1] : null, chance.Next(), () =>
            {
                // The clients confirm concurrently. The atomic count passes zero once, so one kill
                // is scheduled, and later confirmations just take it below zero.
                if (Interlocked.Decrement(ref killAfter) == 0)
                {
                    Task.Delay(delay).ContinueWith(_ => program.Kill(), TaskScheduler.Default);
                }
            }))).WaitAsync(HeadlessHost.Patience);
        }
        finally
        {
            // Also ends the program when the login or the play has failed. Waiting for the exit
            // keeps the next round from opening the folder while the old process still has it.
            program.Kill();
            await program.WaitForExitAsync();
            clients.ForEach(client => client.Dispose());
        }
    }

    /// <summary>Plays one hero, and remembers what the server has confirmed.</summary>
    private sealed record Witness(string Name, ulong Guid, int Potions)
    {
        /// <summary>
        /// The newest stack size that the server has told, not a sum of the additions.
        /// </summary>
        public int Herbs { get; private set; }

        public bool IsRewarded { get; private set; }

        public bool HasFaction { get; private set; }

        public bool IsMarried { get; private set; }

        /// <summary>
        /// Sends the eight deeds in an order shuffled by the seed, the next one whenever something
        /// is confirmed. It ends when the connection does, either by a null record or by a
        /// SocketException.
        /// </summary>
        public async Task PlayAsync(ScriptedClient client, Witness? beloved, int seed, Action confirmed)
        {
            object[] deeds =
            [
                .. Enumerable.Repeat(new C2S_GmChat { chatText = $"@kvb additem {Herb} 1" }, HerbsAskedFor),
                new C2S_CompleteQuest { questID = { SmithsQuest } },
                new C2S_FactionCreate { factionName = Name },
            ];
            new Random(seed).Shuffle(deeds);
            var left = new Queue<object>(deeds);
            try
            {
                client.Send(left.Dequeue());
                client.Send(beloved is null ? new C2S_Ping() : new C2S_InviteJoinTeam { invitedGuid = beloved.Guid });
                while (await client.ReceiveAsync() is { } record)
                {
                    /// <summary>
                    /// A record that confirms nothing may still want an answer. For the courting
                    /// hero, news of the team leads to the marriage proposal; other records go to
                    /// Invitations.Accept, where null means that there is nothing to send.
                    /// </summary>
                    if (Note(record))
                    {
                        confirmed();
                        // With the queue empty, each further confirmation asks for the quest's
                        // completion once more. That gives a hand-in shuffled to an early place
                        // another chance, and it also tries for a second reward, which Check would
                        // notice.
                        client.Send(left.TryDequeue(out object? next) ? next : new C2S_CompleteQuest { questID = { SmithsQuest } });
                    }
                    else if ((record is S2C_SyncTeam or S2C_CreateTeam or S2C_NotifyJoinTeam && beloved is not null ? new C2S_MarriageApply() : Invitations.Accept(record)) is { } answer)
                    {
                        client.Send(answer);
                    }
                }
            }
            catch (System.Net.Sockets.SocketException)
            {
                // The server is dead.
            }
        }

        /// <summary>
        /// Takes over what the record confirms and tells whether that changed anything. A repeated
        /// message, such as a second S2C_SyncMarrage, leaves the four values equal and is not
        /// counted again.
        /// </summary>
        private bool Note(object record)
        {
            var before = (Herbs, IsRewarded, HasFaction, IsMarried);
            var stacks = (record as S2C_AddItem)?.itemInfo ?? (record as S2C_ItemChanged)?.itemInfo;
            Herbs = stacks?.Find(stack => stack.metaItemID == Herb)?.itemCount ?? Herbs;
            IsRewarded |= record is S2C_CompleteQuest { error: null };
            HasFaction |= record is S2C_FactionCreate { error: null };
            IsMarried |= record is S2C_SyncMarrage { spouseGuid: not 0 };
            return before != (Herbs, IsRewarded, HasFaction, IsMarried);
        }
    }
}
