/*
 * Sends skill, bag and damage notifications to the client and checks what comes of them: floating
 * numbers, a sound, the target lock, the item messages sent to the server and the complaints in
 * the log. The tests share one Bout with default settings and mostly skip the user interface,
 * calling AppFacade directly or through Send. Server messages are fed in with Game.Receive where
 * malformed ones are wanted.
 */
using Client.Combat;
using Client.Entities;
using Engine.Audio;
using Engine.Interaction;
using Engine.Ui;
using message;

namespace Play.Tests.Combat;

public sealed class SkillCommandTests : IDisposable
{
    private readonly Bout _bout = new(new());

    private Game Game => _bout.Game;

    public void Dispose() => _bout.Dispose();

    [Fact]
    public void Numbers_say_what_happened_live_their_time_and_run_on_unseen_under_a_dialog()
    {
        (DamageWaveConfig Config, string Reads, float Seconds)[] cases =
        [
            (new() { targetType = DamageWaveConfig.ENEMY, damage = 1234.9f }, "-1234|", 0.8f),
            (new() { targetType = DamageWaveConfig.ENEMY, damage = 7, isCritical = true }, "-7|Crit", 1.5f),
            (new() { targetType = DamageWaveConfig.SELF, damage = 7 }, "-7|", 1),
            (new() { targetType = DamageWaveConfig.SELF, damage = -250 }, "+250|", 1.1f),
            (new() { targetType = DamageWaveConfig.SELF, isMiss = true, isCritical = true }, "|Miss", 1.1f),
            (new() { targetType = 3, damage = 7 }, "|", 1.1f),
        ];
        // The expected string joins the number's two texts with a bar, so "-7|Crit" is a value and
        // a mark, while "|Miss" has no value. The cases show that fractions are cut off (1234.9
        // reads 1234), that negative damage reads as a gain (-250 becomes +250), that a miss
        // outranks a critical hit, and that the unlisted target type 3 leaves both texts blank.
        foreach (var (config, reads, seconds) in cases)
        {
            config.pos = Game.Body.Transform.Position;
            AppFacade.Instance.SendNotification("show_damage", config);
            // Single holds because the previous round waited until its own number was switched
            // off.
            var number = Assert.Single(Scenes.FindAll<DamageWaveWord>()).Node;
            var texts = number.GetComponentsInChildren<Text>();
            Assert.Equal(reads, string.Join('|', texts.Select(text => text.Value)));
            Assert.All(texts.Where(text => text.Value.Length > 0), text => Assert.True(text is { Enabled: true, Alpha: 1 }));

            // The dialog shrinks the number to nothing but must not stop its clock, so the
            // lifetime is measured while the dialog is open.
            AppFacade.Instance.SendNotification("DialogPanelPushed", true);
            Assert.Equal(0, number.Transform.WorldScale.X);
            Assert.Equal(seconds, Game.RunUntil(() => !number.ActiveSelf), 0.06f);
            AppFacade.Instance.SendNotification("DialogPanelPushed", false);
        }
    }

    [Fact]
    public void A_potion_is_heard_where_it_is_drunk()
    {
        // Changed on the server and then sent, as the client learns of the loss only through the
        // attributes message.
        Game.OnServer.Health /= 2;
        Game.OnServer.SendAttributes();
        Game.Run(0.1f);
        Game.Press(Key.Q);
        var sound = Mixer.FindGroup("Heal")!;
        Game.RunUntil(() => sound.IsPlaying);

        var source = sound.Node.GetComponentsInChildren<SoundVariation>().Single(variation => variation.IsPlaying);
        Assert.InRange(Vector3.Distance(source.Transform.Position, Game.Body.Transform.Position), 0, 1);
    }

    [Fact]
    public void The_numbers_of_one_blow_stand_above_each_other_and_hundreds_stay_in_the_picture()
    {
        float[] few = Strike(4);
        Assert.All(few.Zip(few.Skip(1)), pair => Assert.True(pair.Second - pair.First > 48));
        // These join the four already standing, so about two hundred heights are checked against
        // the limits.
        Assert.All(Strike(196), height => Assert.InRange(height, -700, 700));

        float[] Strike(int numbers)
        {
            // Counted first, because the search below also finds numbers from an earlier call.
            int before = Scenes.FindAll<DamageWaveWord>().Count;
            for (int i = 0; i < numbers; i++)
            {
                // No frame passes between the notifications, so the numbers all start at the same
                // moment and place.
                AppFacade.Instance.SendNotification(
                    "show_damage", new DamageWaveConfig { targetType = DamageWaveConfig.ENEMY, damage = 7, isCritical = i % 2 == 0, pos = Game.Body.Transform.Position });
            }

            float[] heights = [.. Scenes.FindAll<DamageWaveWord>().Select(number => number.Transform.LocalPosition.Y).Order()];
            Assert.Equal(before + numbers, heights.Length);
            return heights;
        }
    }

    [Fact]
    public void The_lock_passes_from_one_enemy_to_the_other_and_an_item_aims_at_the_nearest_that_lives()
    {
        var (near, far) = (_bout.Post(0, 2), _bout.Post(0, 4));
        // Tracking starts at the near enemy, so the first click must move the lock to the far one,
        // the second back, and the third away again. After each click exactly one monster may be
        // locked.
        _bout.Control.SkillTrackedTarget = EntityUtil.GetEntity(near.Id);
        foreach (int id in (int[])[far.Id, near.Id, far.Id])
        {
            Send(NotiConst.SKILL, "ClickLockBtn");
            Assert.Equal([id], ProxyUtil.MonsterProxy!.GetAllMonster()!.Where(monster => monster.IsLocked).Select(monster => monster.ObjID));
        }

        // The text holds the item's id and the skill's id. With the skill as it is loaded, the use
        // names no target.
        Assert.True(Use("99|7002") is { itemGUID: 99, itemNum: 1, targetId: 0, curPosX: 0 });
        // The skill is now made to aim at enemies and the nearer one is marked dead, which leaves
        // the far one as the nearest living target.
        Client.Resources.MetaDataManager.Instance.GetSkillMetaData(7002)!.selectObject = (int)SkillTargetType.ENEMY;
        EntityUtil.GetEntity(near.Id)!.EntityBasicInfo!.IsDead = true;
        // Three decimals survive in the message: 0.34567 is sent as 0.346.
        Game.Body.Transform.Position = Game.Body.Transform.Position with { Y = 0.34567f };
        Assert.True(Use("99|7002") is { curPosY: 0.346f } use && use.targetId == far.Id);

        C2S_ItemUse Use(string item)
        {
            Send(NotiConst.BAG, "UseItemWithSkill", item);
            Game.Run(0.2f);
            // Last, since the message from an earlier use is still in the list.
            return Game.Sent.OfType<C2S_ItemUse>().Last();
        }
    }

    [Fact]
    public void What_scripts_and_server_get_wrong_is_logged_and_changes_nothing()
    {
        (string Name, string Type, object? Body, string Complaint)[] cases =
        [
            (NotiConst.SKILL, "Jump", new object[] { 1f, 2f }, "is not a gap"),
            (NotiConst.SKILL, "ReleaseSkillByItem", 12, "param is not double."),
            (NotiConst.SKILL, "DoMorphSkill", 1.0, "param is not bool."),
            (NotiConst.SKILL, "UpdateTrackPlayerInfo", "7", "'param' is not int."),
            (NotiConst.SKILL, "RemoveSkillEffectBuff", 5, "skill(1010) is not existed in skillEffectBuffDict."),
            (NotiConst.BAG, "UseItemWithSkill", "1|7002|3", "args.Length is not 2."),
            (NotiConst.BAG, "UseItemWithSkill", "lamp|7002", "args are not two numbers."),
        ];
        foreach (var (name, type, body, complaint) in cases)
        {
            Send(name, type, body);
            Faults.AssertLogged(complaint);
        }

        // The first message sets the value to 50 / 100 = 0.5. The second has no maximum, so it
        // must be logged and leave 0.5 standing instead of dividing by zero.
        Game.Receive(new S2C_AngryChanged { curAngry = 50, maxAngry = 100 });
        Game.Receive(new S2C_AngryChanged { curAngry = 50 });
        // Two skills but only one level: 1001 gets 9, which is also what 1003 then reports, while
        // 1050 has no partner in the list and keeps its 3.
        Game.Receive(new S2C_SkillLevelUp { skillId = { 1001, 1050 }, skillLevel = { 9 } });
        Game.Run(0.2f);

        var skills = ProxyUtil.SkillProxy!;
        Assert.Equal((0.5f, 9, 3), (skills.AngryValue, skills.GetSkillLevel(1003), skills.GetSkillLevel(1050)));
        Assert.Empty(Game.Sent.OfType<C2S_ItemUse>());
        Faults.AssertLogged("maxAngry is 0.");
    }

    /// <summary>
    /// Takes the type before the body, the reverse of SendNotification, so that the body can be
    /// left out.
    /// </summary>
    private static void Send(string name, string type, object? body = null) => AppFacade.Instance.SendNotification(name, body, type);
}
