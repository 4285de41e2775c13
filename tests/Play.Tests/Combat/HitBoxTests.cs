/*
 * Lets hit boxes made to measure strike posts and players, and checks which hits the client
 * reports and how damage is worked out. Most tests send a Damage through Spawn, which sets it at
 * the hero under a chosen owner, then run the game and count HitsOn. One swings a box fixed to a
 * companion, and the last calls the damage calculation directly. Rows of content and player data
 * are changed in place and stay changed, so within a test each check rests on the lines before it.
 */
using Client.Combat;
using Client.Entities;
using Client.Resources;
using Engine.Content;
using Engine.Physics;
using message;

namespace Play.Tests.Combat;

public sealed class HitBoxTests
{
    /// <summary>
    /// The damage row that the hit boxes carry; the limits of skill 1001 apply to its hits.
    /// </summary>
    private const string Blow = "1001";

    [Fact]
    public void A_hit_box_spaces_its_hits_keeps_to_its_fan_waits_out_its_delay_and_drags_its_victims_until_it_closes()
    {
        using var bout = new Bout(new());
        var (game, hero) = (bout.Game, bout.Game.Body);
        var (ahead, behind, beside) = (bout.Post(0, 2), bout.Post(0, -2), bout.Post(2, 0));
        var skill = MetaDataManager.Instance.GetSkillMetaData(1001)!;
        // Lifts the skill's own limit, so that at first only the settings of the hit box decide
        // the number of hits.
        skill.damageTimes = 0;

        // The fan of 90 degrees takes in the post ahead and leaves out the one behind.
        Assert.Equal((5, 0), HitsOf(new() { activeTime = 0.5f, damageTimes = 5, arc = 90 }, hero.Node));
        Assert.Empty(bout.HitsOn(beside.Id));
        // Hits fall at 0, 0.25 and 0.5 s; the next, at 0.75, would come after the box has closed
        // at 0.7.
        Assert.Equal((3, 3), HitsOf(new() { activeTime = 0.7f, activeTimeType = ActiveTimeType.BaseOnPeriod, period = 0.25f }, hero.Node));
        // The delay of 1.5 s outlasts the 1.2 s that HitsOf runs. The run after it lets this box
        // open and close, so that its hits do not enter the next count.
        Assert.Equal((0, 0), HitsOf(new() { activeTime = 1, delayActiveTime = 1.5f }, hero.Node));
        game.Run(2);
        // Owned by a monster, the box hits neither of the other's kind nor the owner itself.
        Assert.Equal((0, 0), HitsOf(new() { activeTime = 1 }, EntityUtil.GetEntity(behind.Id)!.Node));

        // A blow shorter than a frame, and a delay that frames use up exactly.
        game.FrameRate = 4;
        // A frame now lasts 0.25 s, five times the box's active time and exactly its delay; the
        // blow must still land once.
        Assert.Equal((1, 1), HitsOf(new() { activeTime = 0.05f, delayActiveTime = 0.25f }, hero.Node));
        game.FrameRate = 30;
        (skill.damageTimes, skill.damageInterval) = (2, 0.8f);
        // The skill now allows a victim 2 hits, so 3 of the box's 5 are lost.
        Assert.Equal((2, 2), HitsOf(new() { activeTime = 0.5f, damageTimes = 5 }, hero.Node));
        // The second box comes 1.2 s after the first, beyond the interval of 0.8 s, and has its 2
        // hits again.
        Assert.Equal((2, 2), HitsOf(new() { activeTime = 0.5f, damageTimes = 5 }, hero.Node));

        var victim = EntityUtil.GetEntity(ahead.Id)!.Transform;
        var start = victim.Position;
        Spawn(new() { activeTime = 0.5f, extraEffect = { isAdsorption = true } }, hero.Node);
        foreach (float seconds in (float[])[0.2f, 0.6f])
        {
            game.Run(seconds);
            hero.Transform.Position += Vector3.Right;
            game.Step();
            // The same value is right both times. At 0.2 s the box is open and the victim follows
            // the hero's step of 1; by the second step it has closed, and the victim stays behind.
            Assert.Equal(start.X + 1, victim.Position.X, 0.05f);
        }

        (int, int) HitsOf(Damage hitBox, Node owner)
        {
            // Earlier reports go, so that the counts are of this box alone.
            game.Sent.Clear();
            Spawn(hitBox, owner);
            game.Run(1.2f);
            return (bout.HitsOn(ahead.Id).Count(), bout.HitsOn(behind.Id).Count());
        }
    }

    [Fact]
    public void A_players_blow_on_a_player_is_its_own_clients_to_report_and_only_as_the_rule_of_the_map_allows()
    {
        using var bout = new Bout(new() { Quest = 8, Copy = 3, At = (-240, 145) });
        var (game, hero) = (bout.Game, bout.Game.Body);
        var bot = game.Join(new() { Name = "Lan", Quest = 8, Copy = 3, At = (-239, 145) });
        // The other player must be known to this client before its data can be changed or a blow
        // can find it.
        game.RunUntil(() => ProxyUtil.PlayerProxy!.GetAllPlayers().Count == 1);
        var other = ProxyUtil.PlayerProxy!.GetAllPlayers().Single();
        var (own, theirs, row) = (ProxyUtil.MasterProxy!.BasicInfo!, other.PlayerBasicInfo!, MetaDataManager.Instance.GetDamageMetaData(Blow)!);

        (PKState Mode, int PkValue, long Faction, int ActionObject, bool Hits)[] cases =
        [
            (PKState.PEACE, 0, 0, 2, false), (PKState.PEACE, 0, 0, 5, true), (PKState.ALL, 0, 0, 2, true), (PKState.ALL, 0, 0, 3, false),
            (PKState.GOODEVIL, 0, 0, 2, false), (PKState.GOODEVIL, 1, 0, 2, true), (PKState.TEAM, 0, 0, 2, true),
            (PKState.FACTION, 0, 0, 2, true), (PKState.FACTION, 0, 7, 2, false), (PKState.CAMP, 0, 0, 2, false),
        ];
        foreach (var one in cases)
        {
            (own.PkState, theirs.PkValue, own.FactionGuid, theirs.FactionGuid, row.actionObject) = ((int)one.Mode, one.PkValue, one.Faction, one.Faction, one.ActionObject);
            // Compares the whole case with itself, only the outcome replaced, so that a failure
            // shows which case it was. Two pairs tell the most: GOODEVIL spares a PkValue of 0 and
            // hits 1, and FACTION spares a shared faction 7, while a shared 0 counts as none.
            Assert.Equal(one, one with { Hits = Hits(hero.Node, bot.Id) });
        }

        (own.PkState, theirs.PkState) = ((int)PKState.ALL, (int)PKState.ALL);
        // Both may now fight anyone, yet the other's blow goes unreported here. The monster's blow
        // on the hero, next, is this client's to report.
        Assert.False(Hits(other.Node, hero.ObjID));
        Assert.True(Hits(EntityUtil.GetEntity(bout.Post(0, 2).Id)!.Node, hero.ObjID));

        // The hero is a teammate of its own, also without a team.
        row.actionObject = 3;
        Assert.True(Hits(hero.Node, hero.ObjID));
        row.actionObject = 2;
        // With no mode allowed by the map, the blow fails although the hero is still set to ALL.
        ProxyUtil.MapProxy!.CurCopyMetaData!.PkModel = [];
        Assert.False(Hits(hero.Node, bot.Id));

        bool Hits(Node attacker, int victimId)
        {
            game.Sent.Clear();
            Spawn(new() { activeTime = 0.1f }, attacker);
            game.Run(0.6f);
            return bout.HitsOn(victimId).Any();
        }
    }

    [Fact]
    public void Every_swing_of_a_companions_weapon_is_reported_as_its_owners()
    {
        using var bout = new Bout(new() { Quest = 4 });
        var (game, post) = (bout.Game, bout.Post(0, 2));
        Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(game.Body.ObjID, out var companion));
        var claws = new Node("Claws", companion.Node) { Layer = Layers.PLAYER_MELEE };
        // Wide enough to reach the post from wherever the companion stands.
        claws.Add(new SphereCollider { IsTrigger = true, Radius = 10 });
        var hitBox = claws.Add(new Damage { damageID = Blow });

        for (int swing = 0; swing < 2; swing++)
        {
            // The same Damage is opened twice, so the second swing must not remember the victim of
            // the first.
            hitBox.Active(companion.Node, 0.1f, 1);
            game.Run(1);
        }

        Assert.Equal([game.Body.ObjID, game.Body.ObjID], game.Sent.OfType<C2S_SkillDamageInfo>().Select(report => report.attackerId));
        Assert.Equal(2, bout.HitsOn(post.Id).Count());
    }

    [Fact]
    public void The_dice_are_rolled_in_order_and_levels_and_buffs_enter_the_amount()
    {
        using var bout = new Bout(new());
        var (hero, skills) = (bout.Game.Body, ProxyUtil.SkillProxy!);
        var victim = EntityUtil.GetEntity(bout.Post(0, 2).Id)!;
        Set(hero, (AttributeType.ATTACK, 300), (AttributeType.ACCURACY, 40), (AttributeType.HIT_RATE, 0), (AttributeType.CRIT, 12), (AttributeType.CRIT_DAMAGE, 20000));
        Set(victim, (AttributeType.DEFENCE, 100), (AttributeType.EVADE, 10), (AttributeType.TENACITY, 1));
        var (row, skill) = (MetaDataManager.Instance.GetDamageMetaData("1011")!, MetaDataManager.Instance.GetSkillMetaData(1010)!);
        (row.DamagePercent, skill.upDamagePercent, MetaDataManager.Instance.GetBuffMetaData(5)!.buffEffectParam1) = (1, 0.25f, 0.5f);
        MetaDataManager.Instance.GetGlobalParamMetaData()!.damCoefficient = 10;
        // Skill 1010 is at level 3, two above the first, which at 0.25 each adds 0.5.
        skills.UpdateSkillLevel([1010, 1020], [3]);
        AppFacade.Instance.SendNotification(NotiConst.SKILL, 5, "AddSkillEffectBuff");

        HashSet<string> outcomes = [];
        for (int seed = 0; seed < 20; seed++)
        {
            Rng.Seed(seed);
            // Draws hit, spread and critical in the order the calculation must use, then seeds
            // again so that it gets the same numbers. Drawn in another order, they would no longer
            // match.
            var (lands, spread, isCritical) = (Rng.Range(1f, 10000) <= 5000, Rng.Range(-10f, 10) / 100, Rng.Range(1f, 10000) <= 5000);
            Rng.Seed(seed);
            var hit = DamageSystem.Instance.CalculateDamage(hero, victim, "1011")!;

            // 300² / (300 + 100), times 1 + two levels' 0.5 + the buff's 0.5.
            Assert.Equal(lands ? 450 * (1 + spread) * (isCritical ? 2 : 1) : 0, hit.damage, 0.01f);
            Assert.Equal((!lands, lands ? spread : 0), (hit.miss, hit.modifiedValue));
            outcomes.Add($"{hit.miss} {hit.displayType}");
        }

        // Miss, plain hit and critical hit have all occurred, so the twenty seeds did test each
        // branch.
        Assert.Equal(3, outcomes.Count);
        (row.DamagePercent, row.DamageFixed, row.isFly) = (0, 50, 1);
        // A percentage of 0 gives no damage, even with a fixed part of 50, but it is still a hit
        // and still lifts the victim.
        Assert.True(DamageSystem.Instance.CalculateDamage(hero, victim, "1011") is { damage: 0, miss: false, lift: true });

        static void Set(Entity entity, params (AttributeType Type, float Value)[] values) =>
            Array.ForEach(values, one => entity.EntityAttributeInfo!.InitAttribute(one.Type, one.Value, 0, 0));
    }

    /// <summary>
    /// Puts the box at the hero's place whoever the owner is, so that positions are always relative
    /// to the hero and the owner decides only whose blow it is.
    /// </summary>
    private static void Spawn(Damage hitBox, Node owner)
    {
        // Built dormant, since it serves only as the model for the template; the copy that is
        // spawned does the striking.
        var root = Node.CreateDormant($"HitBox{Time.FrameCount}");
        (root.Layer, hitBox.damageID) = (Layers.PLAYER_MELEE, Blow);
        root.Add(new SphereCollider { IsTrigger = true, Radius = 4 });
        root.Add(hitBox);
        var hero = ProxyUtil.MasterProxy!.Player!.Transform;
        CharacterUtil.AddOwnerInfo(ObjectPoolUtil.Spawn(new Template(root), hero.Position, hero.Rotation, "Fx")!, owner);
    }
}
