/*
 * Follows single heroes through quests, gathering, escorts, riding and game master commands on a
 * lockstep server, where time passes only as a test lets it. Bots send client messages, and the
 * tests compare the answers with the hero's state on the server and with what a bystander hears.
 * Switches make the disk full, and Restart reloads the world, which shows what had really been
 * saved. Quests are looked up by goal in the content, so places and maps come from the quest's
 * row.
 */
using message;
using Protocol;
using Server;

namespace Play.Tests.Servers;

/// <summary>What a hero owns and has achieved: quests, rewards, gear, and that none of it is told before it is saved.</summary>
public sealed class HeroTests : IDisposable
{
    private const int Smith = 3, Spear = 1101, Deer = 4001, Potion = 6001, Lamp = 7002, ToTheSmith = 3;

    private readonly LockstepServer _server = new(options => options with { GameMasters = ["Root"] });

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_report_counts_only_beside_its_receiver_and_is_rewarded_once_with_the_weapon_of_the_class()
    {
        var (ann, bo) = (_server.Join(new() { Quest = ToTheSmith }), _server.Join(new() { Name = "Bo", At = (-190, 210) }));
        // The three reports must give three different results: too far from the smith, accepted
        // beside him, and no such quest once the first success has moved the hero on.
        Assert.Equal((int)ErrorId.TooFarAway, Report(ann).error!.id);

        ann.WalkTo(PlaceOf(ann, Smith));
        Assert.Null(Report(ann).error);
        Assert.Equal((int)ErrorId.NoSuchQuest, Report(ann).error!.id);

        Assert.Equal(Spear, Assert.Single(ann.Hero.Items, item => item.Slot == 14).Id);
        // The property pattern wants a record with this single item, so bo must be told of the
        // spear by itself and not within a longer list.
        Assert.Contains(bo.Take<S2C_SyncVisibleItems>(), news => news.equipInfo is [{ metaItemID: Spear, equipType: 1 }]);
        Assert.Equal(ann.Hero.Level, Assert.Single(bo.Take<S2C_SyncVisibleBasic>()).level);
    }

    [Fact]
    public void A_reward_is_told_only_when_it_is_on_the_disk()
    {
        Faults.Expect("Nothing can be saved");
        var ann = _server.Join(new() { Quest = ToTheSmith });
        ann.WalkTo(PlaceOf(ann, Smith));
        // Clearing the list here makes the check for silence below cover just what follows the
        // report.
        ann.Heard.Clear();

        _server.Server.Switches.IsDiskFull = true;
        // Send expects no answer, whereas Ask would wait for one that must not come while the disk
        // is full.
        ann.Send(new C2S_CompleteQuest { questID = { ToTheSmith } });
        _server.Run(2);
        Assert.Empty(ann.Heard);

        _server.Server.Switches.IsDiskFull = false;
        _server.Run(2);
        Assert.Single(ann.Take<S2C_CompleteQuest>());
        // The bot stays valid across the restart, but its hero is read anew from the disk, so the
        // next quest and the worn spear must both have been saved.
        _server.Restart();
        Assert.Equal((ToTheSmith + 1, true), (ann.Hero.Quest.Id, ann.Hero.FindItem(Spear)!.IsWorn));
    }

    [Fact]
    public void Leaving_on_a_full_disk_is_answered_as_a_failure_and_saved_when_there_is_room()
    {
        Faults.Expect("Nothing can be saved");
        var ann = _server.Join(new());
        ann.WalkTo(new(-200, 0, 196));
        _server.Server.Switches.IsDiskFull = true;

        Assert.Equal((int)ErrorId.CannotSave, ann.Ask<S2C_Back2CharacterList>(new C2S_Back2CharacterList()).error!.id);
        // Entering again is refused as well for as long as the hero's last state is not saved.
        Assert.Equal((int)ErrorId.CannotSave, ann.Ask<S2C_EnterGame>(new C2S_EnterGame { characterGUID = ann.Hero.Guid }).error!.id);

        _server.Server.Switches.IsDiskFull = false;
        _server.Run(2);
        // The disk is filled again before the restart, so that a save made on shutdown cannot
        // help. Z = 196 can then come only from the two seconds in which there was room.
        _server.Server.Switches.IsDiskFull = true;
        _server.Restart();
        Assert.Equal(196, ann.Hero.Home.Pose.Position.Z, 0.01f);
    }

    [Fact]
    public void A_mount_is_faster_only_while_it_is_ridden_and_stays_out_of_copies()
    {
        var (ann, bo) = (_server.Join(new() { Items = new() { [Deer] = 1 } }), _server.Join(new() { Name = "Bo" }));
        float onFoot = ann.Player.Speed;
        bo.Heard.Clear();

        ann.Tell(new C2S_MountRide { ride = 1 });
        Assert.True(ann.Player.Speed > onFoot);
        // Bo's list was cleared before the ride, and the pattern has no slice, so exactly these
        // two records must arrive, the attributes before the mount's look.
        Assert.True(bo.Heard is [S2C_SyncVisibleAttr, S2C_SyncVisibleItems { equipInfo: [{ show: 1, curAppearance: Deer }] }]);

        // Entering this copy must dismount the hero by itself, which brings the speed back to its
        // value on foot; riding there is then refused.
        ann.Tell(new C2S_TransferMap { metaMapID = 1101 });
        Assert.Equal(onFoot, ann.Player.Speed);
        Assert.Equal((int)ErrorId.CannotRideHere, ann.Ask<S2C_MountRide>(new C2S_MountRide { ride = 1 }).error!.id);
    }

    [Fact]
    public void The_lamp_is_kept_until_it_is_used_at_the_pond()
    {
        var quest = QuestWith(QuestGoal.Use);
        var ann = _server.Join(new() { Quest = quest.ID, Copy = quest.copy });
        var use = new C2S_ItemUse { itemGUID = Lamp, itemNum = 1 };
        Assert.Equal((int)ErrorId.WrongPlace, ann.Ask<S2C_ItemUse>(use).error!.id);

        // Warp skips the walk and sets the hero on the very point the quest names. The same
        // request that failed before must now use up the lamp and move on to the next quest.
        _server.World.Travel.Warp(ann.Player, new(Quests.PointOf(quest.at), 0));
        Assert.Null(ann.Ask<S2C_ItemUse>(use).error);
        Assert.Equal((null, quest.next), (ann.Hero.FindItem(Lamp), ann.Hero.Quest.Id));
    }

    [Fact]
    public void Of_two_who_gather_one_herb_one_gets_it_and_it_grows_again()
    {
        var quest = QuestWith(QuestGoal.Gather);
        var setup = new HeroSetup { Quest = quest.ID, Copy = quest.copy, At = (quest.at![0], quest.at[1]), Level = 20 };
        Bot[] both = [_server.Join(setup), _server.Join(setup with { Name = "Bo" })];
        // Finds the first gatherable in Ann's sight within 5 of her, or null while none stands
        // there. It looks afresh at each call, which is how the regrown herb is noticed below.
        Gatherable? Herb() => both[0].Player.InSight.OfType<Gatherable>().FirstOrDefault(herb => herb.DistanceTo(both[0].Player) < 5);
        int first = Herb()!.Id;

        // Cai has no place given and so starts away from the herb. His attempt must fail for
        // distance.
        var far = _server.Join(setup with { Name = "Cai", At = null });
        Array.ForEach([far, both[0]], bot => bot.Tell(new C2S_CollectItem { monsterId = first, start = true }));
        // Without start set, the message breaks off the gathering Ann has just begun. After two
        // seconds the same herb must still stand, as neither attempt was completed.
        both[0].Tell(new C2S_CollectItem { monsterId = first });
        _server.Run(2);
        Assert.Equal((first, 0), (Herb()!.Id, far.Hero.Quest.Progress));

        Array.ForEach(both, bot => bot.Tell(new C2S_CollectItem { monsterId = first, start = true }));
        _server.Run(2);

        // Both began on the same herb, Ann first, so she gets the one unit and Bo nothing. The
        // herb that grows again within 60 seconds is a new object with another id.
        Assert.Equal([1, 0], both.Select(bot => bot.Hero.Quest.Progress));
        _server.RunUntil(() => Herb() is { } grown && grown.Id != first, 60);
    }

    [Fact]
    public void A_cart_obeys_only_its_owner_and_its_own_speed_and_pays_only_at_its_goal()
    {
        var quest = QuestWith(QuestGoal.Escort);
        var setup = new HeroSetup { Quest = quest.ID, At = (quest.start![0], quest.start[1]) };
        var (ann, bo) = (_server.Join(setup), _server.Join(setup with { Name = "Bo" }));
        ann.Hero.Quest = ann.Hero.Quest with { IsAccepted = true };
        int id = ann.Ask<S2C_StartEscort>(new C2S_StartEscort()).escortId;
        var cart = ann.Player.Room.Find<Cart>(id)!;
        var start = cart.Position;
        _server.Run(2);

        // Two orders that must not move the cart: a short step from someone who is not its owner,
        // and a leap from the owner to a distant place.
        bo.Tell(new C2S_SyncPos { objectID = id, curX = start.X + 1, curZ = start.Z });
        ann.Tell(new C2S_SyncPos { objectID = id, curX = -200, curZ = 196 });
        Assert.Equal(start, cart.Position);
        ann.Tell(new C2S_SyncPos { objectID = id, curX = start.X + 1, curZ = start.Z });
        // Single also proves that the two refused orders were not passed on to bo.
        Assert.Equal(id, Assert.Single(bo.Take<S2C_SyncPos>()).objectID);
        Assert.NotNull(ann.Ask<S2C_EndEscort>(new C2S_EndEscort()).error);

        // Its owner travels without it: it waits.
        ann.Tell(new C2S_TransferMap { metaMapID = (uint)quest.copy });
        var waiting = ann.Ask<S2C_EscortPosition>(new C2S_EscortPosition());
        // The upper 16 bits of mapId hold the map, which is still 1 although the owner has left
        // it, and the cart stands where its last accepted step of 1 brought it.
        Assert.Equal((1, start.X + 1), (waiting.mapId >> 16, waiting.posX));
    }

    [Fact]
    public void Who_comes_upon_a_battered_cart_sees_how_much_of_it_is_left()
    {
        var quest = QuestWith(QuestGoal.Escort);
        var setup = new HeroSetup { Quest = quest.ID, At = (quest.start![0], quest.start[1]) };
        var ann = _server.Join(setup);
        ann.Hero.Quest = ann.Hero.Quest with { IsAccepted = true };
        var cart = ann.Player.Room.Find<Cart>(ann.Ask<S2C_StartEscort>(new C2S_StartEscort()).escortId)!;
        // The robber is built directly, with no spawner, because it is needed merely as the source
        // of one blow with a known attack.
        var robber = new Monster(_server.World.Content.Row<MonsterMetaData>(101), cart.Pose, cart.Room);

        cart.Suffer(robber, skillId: 0);
        // Bo joins after the blow, so his first sight of the cart has to carry its present health
        // and not its maximum. The expected rest is the maximum less the robber's full attack.
        var seen = _server.Join(setup with { Name = "Bo" }).Take<S2C_AddMonster>().Single(news => news.monsterID == cart.Id).monsterInfo!;

        float left = seen.attrInfo.Single(value => value.attrType == (uint)AttributeType.CUR_HP).attrValue;
        Assert.Equal(cart.MaxHealth - robber.Attributes[AttributeType.ATTACK], left);
    }

    [Fact]
    public void A_robber_whom_a_friend_has_taken_on_fights_on_until_both_are_done()
    {
        var hero = new HeroSetup { Quest = 18, Copy = 2, At = (-147, 238) };
        var (ann, bo) = (_server.Join(hero), _server.Join(hero with { Name = "Bo" }));
        _server.RunUntil(() => RobbersOf(ann).Count() >= 2);
        var robbers = RobbersOf(ann).ToArray();
        // Bo takes on one of the robbers that came for Ann. When her quest is done the other one
        // goes, but this one stays, with bo as its target, until he is done too.
        robbers[0].Provoke(bo.Player, Reaction.None);

        Finish(ann);
        Assert.Equal((true, false), (robbers[0].IsPresent, robbers[1].IsPresent));
        Assert.Equal(bo.Player, robbers[0].Mind!.Target);
        Finish(bo);
        Assert.False(robbers[0].IsPresent);

        void Finish(Bot hero)
        {
            for (int kill = 0; kill < 6; kill++)
            {
                // Kills are credited directly to the quest and nothing dies, so a robber that is
                // gone afterwards was withdrawn by the server.
                _server.World.Quests.Count(hero.Player, QuestGoal.Kill, robbers[0].RowId);
            }

            _server.Run(2);
        }

        IEnumerable<Monster> RobbersOf(Bot owner) => owner.Player.Room.Objects.OfType<Monster>().Where(monster => monster.Mind?.Booty?.Owner == owner.Player);
    }

    /// <summary>
    /// Root is in the list the server was started with and Mallory is not. Both bots send the same
    /// two commands; for Mallory neither the level nor the number of potions may become what was
    /// asked for.
    /// </summary>
    [Theory]
    [InlineData("Root", true)]
    [InlineData("Mallory", false)]
    public void Only_the_named_accounts_give_gm_commands(string account, bool isObeyed)
    {
        var bot = _server.Join(new() { Name = account });
        int potions = bot.Hero.FindItem(Potion)!.Count;

        bot.Tell(new C2S_GmChat { chatText = "@kvb level 9" });
        bot.Tell(new C2S_GmChat { chatText = $"@kvb additem {Potion} 2" });

        Assert.Equal((isObeyed, isObeyed), (bot.Hero.Level == 9, bot.Hero.FindItem(Potion)!.Count == potions + 2));
    }

    private static S2C_CompleteQuest Report(Bot bot) => bot.Ask<S2C_CompleteQuest>(new C2S_CompleteQuest { questID = { ToTheSmith } });

    private static Vector3 PlaceOf(Bot bot, int npc) => bot.Player.Room.Wave.GetNpcPointByNpcID(npc).position.ToVector3();

    /// <summary>
    /// Takes the first quest with this goal in the content's order and throws if there is none.
    /// </summary>
    private QuestMetaData QuestWith(QuestGoal goal) => _server.World.Content.Rows<QuestMetaData>().First(quest => quest.goal == (int)goal);
}
