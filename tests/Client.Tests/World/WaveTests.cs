/*
 * Checks how a copy's wave data and the server's messages become monster counts, countdowns,
 * trigger areas and safe areas. Start sets up the map from a kind of copy, a piece of JSON and two
 * times, and the tests then send wave events, deliver messages or let the host run. Results are
 * read from Map, Waves and what was sent to Lua, so Start has to come first wherever those are
 * used. The last two tests need no started map.
 */
using SimpleNetwork;
using Client.World;
using message;

namespace Client.Tests.World;

public sealed class WaveTests : MapTest
{
    /// <summary>
    /// One monster alone, so that a single MonsterDead is also the last death of the wave.
    /// </summary>
    private const string OneMonster = """ "monsterPoints": [{"monsterDataId": 1, "monsterNum": 1}], """;

    /// <summary>
    /// Area 1 gives 3, one for each point although the first says 5. The wave's own points give 4,
    /// since monster 2 is logged as no monster and its 9 is left out: 3 + 4 = 7.
    /// </summary>
    [Fact]
    public void An_areas_point_counts_once_and_the_waves_own_by_their_number()
    {
        Start(CopyType.STORY, """
            "triggerAreas": [{"index": 1, "monsterPoints": [{"monsterNum": 5}, {}, {}]}, {"index": 2}],
            "monsterPoints": [{"monsterDataId": 1, "monsterNum": 4}, {"monsterDataId": 2, "monsterNum": 9}],
            """);

        Client.AssertLogged("monsterMetaData.race is not monster. monsterID:2");
        Assert.Equal(["1#7"], ToLua("InitBattleWaveData"));
        Client.Send("Wave", "RemoveTriggerAreaMonster", 1);
        Assert.Equal((2, 0), (Waves.GetTriggerAreaMonsterCount(1), Waves.GetTriggerAreaMonsterCount(2)));
    }

    [Theory]
    [InlineData(CopyType.ATTRIBUTE_MATERIAL, 1, 0)]
    [InlineData(CopyType.PERSONAL_MONEY, 0, 1)]
    [InlineData(CopyType.STORY, 0, 0)]
    [InlineData(CopyType.TEAM_EXP, 0, 0)]
    [InlineData(CopyType.CLIMB_TOWER, 0, 0)]
    public void The_next_wave_is_asked_for_by_the_last_death_in_one_kind_and_by_the_clock_in_another(CopyType type, int byDeath, int byClock)
    {
        Start(type, OneMonster, passTime: 60, waveTime: 5);

        Client.Send("Wave", "MonsterDead");
        Assert.Equal([0], ToLua("UpdateBattleMonsterNum"));
        Assert.Equal(byDeath, CountOf("Map", "NextWave"));

        // Seventy seconds outlast both the 5 of the wave and the 60 of the copy. The count after a
        // request by death must not grow here, and the clock may ask only once.
        Client.Host.Run(70, frame: 0.11f);
        Assert.Equal(byDeath + byClock, CountOf("Map", "NextWave"));
    }

    /// <summary>
    /// A story copy uses passTime for both countdowns, personal money keeps the two apart, and the
    /// tower uses waveTime for both, even when that is 0 and passTime is 300.
    /// </summary>
    [Theory]
    [InlineData(CopyType.STORY, 300, 60, 300, 300)]
    [InlineData(CopyType.STORY, 0, 60, 0, 0)]
    [InlineData(CopyType.PERSONAL_MONEY, 300, 60, 300, 60)]
    [InlineData(CopyType.CLIMB_TOWER, 300, 60, 60, 60)]
    [InlineData(CopyType.CLIMB_TOWER, 300, 0, 0, 0)]
    public void A_transfer_sets_the_countdowns_by_the_kind_of_copy(CopyType type, int passTime, int waveTime, float copyLeft, float waveLeft)
    {
        Start(type, passTime: passTime, waveTime: waveTime);
        Assert.Equal((copyLeft, waveLeft, copyLeft > 0), (Map.CopyChallengeTime, Map.WaveChallengeTime, Map.IsLimitTimeMode));

        Client.Host.Run(10, frame: 0.125f);
        // A countdown that starts at 0 stays there instead of going negative.
        Assert.Equal(MathF.Max(0, copyLeft - 10), Map.CopyChallengeTime, tolerance: 0.3f);
    }

    [Fact]
    public void The_servers_clocks_count_whole_seconds_and_the_fallen_and_may_switch_the_wave()
    {
        Start(CopyType.PERSONAL_MONEY, """ "monsterPoints": [{"monsterDataId": 1, "monsterNum": 5}], """, passTime: 300, waveTime: 60);
        long now = ServerDateTime.GetTimeMillis();

        // A message for another map id must change nothing, so the wave is still 1.
        Receive(Map, new S2C_CopyEndTime { mapId = Map.MapID + 1, waveID = 2 });
        Assert.Equal(1, Map.WaveID);

        // 1999 ms are cut to 1 whole second, which also leaves almost a second of slack for the
        // time the test takes. A wave end that is already past leaves the full 60 seconds, and 2
        // fallen of 5 leave 3.
        Receive(Map, new S2C_CopyEndTime { mapId = Map.MapID, waveID = 2, endTime = now + 1999, waveEndTime = now - 5000, monsterCount = 2 });
        Assert.Equal((2, 1f, 60f), (Map.WaveID, Map.CopyChallengeTime, Map.WaveChallengeTime));
        Assert.Equal([3], ToLua("UpdateBattleMonsterNum"));
    }

    [Fact]
    public void A_refused_transfer_is_not_taken_for_done_when_it_is_ordered_again()
    {
        Start(CopyType.STORY);
        // Read before OnClear, so that the order below names the same map again.
        int here = Map.MapID;
        Client.Send("Wave", "ClearWaveData");
        Map.OnClear();

        // With the wave data cleared, wave 1 can't be found and the transfer is refused. MapID has
        // to stay 0, or a second order for this map would look like one already carried out.
        Receive(Map, new S2C_TransferMap { mapID = (uint)here, waveID = 1 });

        Client.AssertLogged($"wave is null. copyMetaID:{Copy}; waveID:1");
        Assert.Equal(0, Map.MapID);
    }

    [Fact]
    public void Trigger_areas_are_passed_only_in_their_order()
    {
        Start(CopyType.STORY, $$""" "triggerAreas": [{"index": 1, {{Square(0)}} }, {"index": 2, {{Square(20)}} }], """);
        var player = (ProxyUtil.MasterProxy!.MasterGO = new Node()).Transform;

        // The squares span x 0 to 10 and x 20 to 30. Area 2 doesn't count while area 1 is open, z
        // -1 is outside, an edge or corner is inside, height 9 is ignored, and the gap at x 15
        // keeps the last index.
        Assert.Equal([0, 0, 1, 1, 2], new Vector3[] { new(25, 0, 5), new(5, 0, -1), new(10, 9, 5), new(15, 0, 5), new(20, 0, 0) }.Select(Visit));
        Assert.Empty(Waves.TriggerAreaModule.TriggerAreaList);

        int Visit(Vector3 place)
        {
            player.Position = place;
            Client.Host.Run(0.2f);
            return Waves.CurTriggerAreaIndex;
        }
    }

    [Fact]
    public void A_safe_area_stops_other_camps_and_all_fights_and_each_crossing_is_reported_once()
    {
        // The squares overlap from x 5 to 10: "shared" lies in both, "theirs" only in that of camp
        // 2.
        Start(CopyType.ICE_FIRE_WAR, $$""" "safeAreas": [{"camp": 0, {{Square(0)}} }, {"camp": 2, {{Square(5)}} }], """);
        Vector3 shared = new(7, 0, 5), theirs = new(12, 0, 5), outside = new(30, 0, 5);

        // Camp 1 is kept out of the part that is only camp 2's but may enter the shared strip. The
        // steps run in order as the comparison draws them, and the notifications checked next come
        // from them.
        Assert.Equal([false, true, true, true, true], new[] { (1, theirs), (1, shared), (2, theirs), (1, outside), (1, outside) }.Select(
            step => Waves.CheckSafeAreaCanMove(step.Item1, step.Item2)));
        Assert.Equal([true, false], Client.Notifications.Where(sent => sent.Type == "UpdateEnterSageAreaState").Select(sent => sent.Body));
        Assert.Equal([false, false, true], new[] { shared, theirs, outside }.Select(Waves.CheckCanReleaseSkill));
    }

    [Fact]
    public void Awards_of_one_kind_are_merged_in_the_place_of_the_first()
    {
        List<XAwardElem> awards = [Award(1, 5, 2), Award(2, 7, 1), Award(1, 5, 3)];

        Map.MergeAwardItem(awards);

        // The first 5 is the sum 2 + 3, not the award value, which happens to be 5 too. The list
        // is changed in place, and the merged entry keeps the first one's position.
        Assert.Equal([(1u, 5u), (2u, 1u)], awards.Select(award => (award.awardTypeID, award.awardNum)));

        static XAwardElem Award(uint type, uint value, uint number) => new() { awardTypeID = type, awardValue = value, awardNum = number };
    }

    /// <summary>
    /// The dots lie 12 apart, so the next would be at 30, beyond the end of the way.
    /// </summary>
    [Fact]
    public void A_straight_way_of_twenty_metres_shows_dots_at_six_and_eighteen() =>
        Assert.Equal([new(0, 0, 6), new(0, 0, 18)], PathPreview.Dots([Vector3.Zero, new(0, 0, 20)]));

    /// <summary>
    /// Corners of a square ten wide, from x = left and z = 0; coordinates left out count as 0. The
    /// doubled dollar sign keeps single braces as JSON and makes double ones the inserted values.
    /// </summary>
    private static string Square(int left) =>
        $$""" "point0": {"x": {{left}} }, "point1": {"x": {{left + 10}} }, "point2": {"x": {{left + 10}}, "z": 10}, "point3": {"x": {{left}}, "z": 10} """;
}
