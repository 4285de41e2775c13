/*
 * Watches the heroes that the server itself plays, eight of them in each test's world. One test
 * lets ten minutes pass and collects what two bystanders see; the others put a traveller beside a
 * hero as a team mate, or recruit one into a private room. Time moves only when a test runs the
 * server, so each loop alternates one simulated second with its checks.
 */
using message;
using Server;

namespace Play.Tests.Servers;

public sealed class TravellerTests() : FightFixture(travellers: 8)
{
    [Fact]
    public void In_ten_minutes_they_are_seen_to_walk_ride_change_clothes_hunt_come_and_go_and_never_leave_the_ground()
    {
        // One watcher stands in map 1 and one in Valley. What happens in NightValley reaches the
        // test through the residents' rooms and the kill event, not through records.
        Bot[] watchers = [Join(copy: 1), Server.Join(new() { Name = "Lan", Copy = Valley })];
        var (seen, maps, kills) = (new HashSet<string>(), new HashSet<int>(), 0);
        World.Events.Killed += (victim, _) => kills += victim is Monster ? 1 : 0;
        for (int second = 0; second < 600; second++)
        {
            Server.Run(1);
            Assert.All(World.Travellers.Residents, traveller => Assert.NotNull(traveller.Room.OnGround(traveller.Position, radius: 0.1f)));
            maps.UnionWith(World.Travellers.Residents.Select(traveller => traveller.Room.Copy.ID));
            // A record with exactly one item counts as "ride" or "dress" by the item's slot; one
            // with no item or several falls through to its type name, like other records.
            seen.UnionWith(watchers.SelectMany(watcher => watcher.Take<object>()).Select(record => record switch
            {
                S2C_SyncVisibleItems { equipInfo: [var item] } => World.Content.Row<ItemMetaData>(item.metaItemID).equipType == Slots.Mount ? "ride" : "dress",
                _ => record.GetType().Name,
            }));
        }

        // Other kinds of record may be seen too, but these six must be among them. The maps below
        // are compared exactly, so a visit to a fourth map fails.
        Assert.Superset(new HashSet<string> { "ride", "dress", nameof(S2C_AddPlayer), nameof(S2C_SyncPos), nameof(S2C_SyncMoveStop), nameof(S2C_RemoveObject) }, seen);
        Assert.Equal([1, Valley, NightValley], maps.Order());
        Assert.InRange(kills, 10, 300);
        Assert.Equal(4, World.Travellers.Residents.DistinctBy(traveller => traveller.Hero.Class).Count());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void They_accompany_a_hero_without_coming_between_it_and_the_camera(bool fights)
    {
        var bot = Join();
        var friend = World.Travellers.Residents[0];
        World.Teams.Join(bot.Player, friend);
        var middle = bot.Player.Position;
        foreach (float heading in new[] { 0f, 90, 180, 270 })
        {
            // Each heading starts again from the same middle, so that drift in one round does not
            // carry over into the next.
            bot.Player.Pose = new(middle, heading);
            var foe = fights ? Post(bot.Player) : null;
            for (int second = 0; second < 12; second++)
            {
                if (foe is not null)
                {
                    Strike(bot, foe);
                }

                Server.Run(1);
            }

            // The camera looks along -z.
            var way = (friend.Position - bot.Player.Position).Flat;
            Assert.InRange(way.Length(), 1.5f, 6);
            // The camera stands on the +z side of the hero, so a friend with Z near 1 would cover
            // it. A limit of 0.85 keeps the friend at least about 32 degrees off that line, since
            // cos 32° is about 0.85.
            Assert.InRange(way.Normalized.Z, -1, 0.85f);
            Assert.True(foe is null || foe.Foes.Contains(friend));
            // Without this the foes of earlier headings would stay around the same middle and draw
            // the friend away.
            foe?.Room.Remove(foe);
        }
    }

    [Fact]
    public void A_recruit_fights_a_person_and_is_gone_when_the_person_is()
    {
        var bot = Join(copy: 1);
        var room = World.Rooms.OpenPrivate(World.Content.Row<CopyMetaData>(1701), bot.Hero.Guid);
        World.Travel.Transfer(bot.Player, room);
        Server.RunUntil(() => bot.Player.IsPresent);
        // The hero is moved until the rules no longer shelter it, because the wait below needs a
        // fight to break out. The loop has no limit of its own.
        while (PkRules.IsSheltered(bot.Player))
        {
            bot.Player.Pose = new(room.Around(bot.Player.Position, 10), 0);
        }

        var recruit = World.Travellers.Recruit(room, Landing.AtBornPoint(room), level: 6);

        // Waits for a health change that bears the recruit's id and a negative amount, which
        // proves the fight has begun before the hero leaves.
        Server.RunUntil(() => bot.Heard.OfType<S2C_RoleHPChange>().Any(hit => hit.objectId == recruit.Id && hit.blood < 0));
        bot.Tell(new C2S_LeaveCopy());
        Server.Run(1);

        Assert.Null(World.FindPlayer(recruit.Hero.Guid));
        Assert.False(room.IsOpen);
    }

    /// <summary>In front of the player; it neither moves nor strikes nor falls.</summary>
    private Monster Post(Player player)
    {
        // The row is cloned because the content's own row is shared with other monsters. Zero
        // speed keeps the copy in place, no attack and no skills keep it harmless, and a million
        // health outlasts twelve seconds of blows.
        var row = Engine.Content.Copier.Clone(World.Content.Row<MonsterMetaData>(Frog));
        (row.speed, row.attackID, row.Skill, row.cs_hp) = (0, 0, [], 1_000_000);
        return Spawner.Spawn(player.Room, row, new(player.Room.OnGround(player.Position + player.Pose.Forward * 2, radius: 1)!.Value, 0));
    }
}
