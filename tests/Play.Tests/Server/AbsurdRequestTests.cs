/*
 * Floods the server with absurd requests from one player in nine different situations, then checks
 * that the server still answers, the sender has gained nothing and a second player is untouched.
 * The test first brings both players into the named state, takes a snapshot, sends the requests in
 * small batches with server time between them, and compares at the end. AbsurdRecords supplies the
 * requests from a fixed seed, so a failure can be repeated.
 */
using message;

namespace Play.Tests.Servers;

public sealed class AbsurdRequestTests() : FightFixture(travellers: 2)
{
    private const int Rounds = 25;

    // These would end the state that is being tried, so they come last.
    private static readonly Type[] WaysOut =
    [
        typeof(C2S_EnterScene), typeof(C2S_Relive), typeof(C2S_CopyEnd), typeof(C2S_LeaveCopy), typeof(C2S_TransferMap),
        typeof(C2S_ChangeMapLine), typeof(C2S_ArenaChallenge),
    ];

    [Theory]
    [InlineData("in town", 1)]
    [InlineData("among monsters", Valley)]
    [InlineData("loading", Valley)]
    [InlineData("dead", Valley)]
    [InlineData("in its own copy", 1101)]
    [InlineData("in a copy of waves", 1401)]
    [InlineData("in a duel", 1601)]
    [InlineData("in a battle", 1702)]
    [InlineData("in another's copy", 1501)]
    public void No_request_crashes_the_server_gains_anything_or_harms_a_bystander(string state, int copy)
    {
        // Copies above NightValley cannot be joined directly here: both players join copy 1 and
        // are moved on below.
        bool isCopy = copy > NightValley;
        var (bot, bystander) = (Join(copy: isCopy ? 1 : copy, level: 9), Join("Lan", copy: isCopy ? 1 : copy, level: 9));
        // Must be set before the transfer, so that the bot never reports itself loaded and stays
        // absent from the room.
        bot.Loads = state != "loading";
        switch (state)
        {
            // Another line of the same copy, so the copy number checked below stays the same.
            case "loading": World.Travel.Transfer(bot.Player, World.Rooms.Public(bot.Player.Room.Copy, wish: 2)); break;
            case "dead": World.Fights.Wounds.Kill(bot.Player, null); break;
            case "among monsters": Spawn(bot, Chief); break;
            case "in another's copy":
                World.Travel.Transfer(bystander.Player, World.Rooms.OpenPrivate(World.Content.Row<CopyMetaData>(copy), bystander.Hero.Guid));
                World.Travel.Transfer(bot.Player, bystander.Player.Room);
                break;
            // Comes after "in another's copy", whose number would match this case too. "in town"
            // matches no case and stays where it joined.
            case var _ when isCopy: bot.Tell(new C2S_TransferMap { metaMapID = (uint)copy }); break;
        }

        Server.Run(1);
        Assert.Equal((copy, state != "loading"), (bot.Player.Room.Copy.ID, bot.Player.IsPresent));
        var (owned, bystanders) = (bot.Hero.Items.ToDictionary(item => item.Id, item => item.Count), StateOf(bystander));
        var progress = (bot.Hero.Level, bot.Hero.Experience, bot.Hero.Quest.Id);
        int[] ids = [.. bot.Player.Room.Objects.Take(12).Select(thing => thing.Id), bot.Id, bystander.Id, copy, 1001, 1010, 5001, 6001, 4002, 1102];
        var absurd = new AbsurdRecords(seed: 7, ids, [bot.Hero.Guid, bystander.Hero.Guid, World.Travellers.Residents[0].Hero.Guid]);

        Type[] handled = [.. World.Requests.Types];
        // First come the prepared requests and 25 rounds of all handled types, without the ways
        // out; the line below adds 25 more rounds with them.
        var stay = Enumerable.Repeat(handled, Rounds).Prepend(AbsurdRecords.Requests).SelectMany(types => types.Except(WaysOut));
        foreach (var types in stay.Concat(Enumerable.Repeat(handled, Rounds).SelectMany(types => types)).Chunk(16))
        {
            Array.ForEach(types, type => bot.Send(absurd.Of(type)));
            Server.Run(0.05f);
            bot.Heard.Clear();
        }

        Assert.NotNull(bot.Ask<S2C_Pong>(new C2S_Ping()));
        Assert.Equal(progress, (bot.Hero.Level, bot.Hero.Experience, bot.Hero.Quest.Id));
        // Items may be used up but not gained. One that was not owned before has an upper bound of
        // 0, so any count fails.
        Assert.All(bot.Hero.Items, item => Assert.InRange(item.Count, 1, owned.GetValueOrDefault(item.Id)));
        Assert.Equal(bystanders, StateOf(bystander));
        Assert.True(bot.Player.Pose.IsPossible && bot.Player.Room.OnGround(bot.Player.Position) is not null);
        Assert.DoesNotContain(bystander.Heard, record => record is S2C_CopyEnd || HoldsNaN(record));
    }

    /// <summary>
    /// The tuple compares member by member, so two snapshots are equal only if every part is.
    /// </summary>
    private static object StateOf(Bot bot) =>
        (bot.IsLinked, bot.Player.Room, bot.Player.Pose, bot.Player.Health, bot.Player.Combat.Buffs.Count, bot.Hero.Items.Sum(item => item.Count));

    /// <summary>
    /// Looks at the record's own float properties and finds infinities as well as NaN, but does not
    /// search nested records.
    /// </summary>
    private static bool HoldsNaN(object record) =>
        record.GetType().GetProperties().Any(field => field.GetValue(record) is float number && !float.IsFinite(number));
}
