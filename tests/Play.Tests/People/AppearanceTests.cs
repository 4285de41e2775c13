/*
 * Checks what players wear and ride: clothes, weapons, wings, dragons and mounts on bodies in the
 * world. A test adds a stranger through the shared Strangers fixture, changes items with Change or
 * asks for a single part through AvatarRequests or Notify, and inspects the renderers, nodes and
 * layers that result. Loads take time, so Settle separates a request from its result, and two
 * requests without it test what happens when the second overtakes the first. Since one town serves
 * the whole class, Emptied runs before each test.
 */
using Client.Players;
using Engine.Animation;
using Engine.Rendering;
using message;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>Clothes, weapons and mounts on bodies in the world.</summary>
public sealed class AppearanceTests(Strangers town) : IClassFixture<Strangers>
{
    /// <summary>
    /// xUnit passes the same Strangers to all tests of the class but constructs the class anew for
    /// each, so this initializer clears the previous test's people every time.
    /// </summary>
    private readonly Strangers _town = town.Emptied();

    [Fact]
    public void New_clothes_replace_the_old_renderer_and_move_with_the_wearers_own_bones_even_on_a_mount()
    {
        var rider = _town.Add(1, job: 2, 2201, 4001);
        // Two renderers are held on to: the change must destroy old, while plain has to be the
        // very same object again when the festive clothes come off at the end.
        var (old, plain) = (rider.GetComponent<AvatarInfo>()!.body!, Clothes(rider.Node));

        _town.Change(1, Item(2202));
        var worn = rider.GetComponent<AvatarInfo>()!.body!;
        Assert.Null(old.Alive());
        Assert.NotEqual(plain!.VertexCount, worn.Mesh!.VertexCount);
        // Bones that stayed with the loaded clothes would leave them behind when the wearer moves,
        // so each bone must belong to the wearer's own Human.
        Assert.All(worn.Bones, bone => Assert.True(bone!.IsChildOf(rider.Transform.Find("Human")!)));

        var before = worn.Bounds.Center;
        Players.SyncStop(Id(1), _town.Here + new Vector3(0, 0, -3), 0);
        _town.Game.Run(1.5f);
        // The rider is sent three metres away, and the clothes must cover that distance to within
        // 0.7 m, which leaves room for the pose to shift their bounds.
        Assert.InRange((worn.Bounds.Center - before).Flat.Length(), 2.3f, 3.7f);

        // Under festive clothes the plain ones change unseen, and come back when those are taken off.
        _town.Change(1, Item(2201, isWorn: false), Item(2201));
        Assert.Same(worn, rider.GetComponent<AvatarInfo>()!.body);
        _town.Change(1, Item(2202, isWorn: false));
        Assert.Same(plain, Clothes(rider.Node));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_weapon_brings_its_glow_and_takes_it_away_and_only_the_stages_is_loaded_again(int job)
    {
        var model = _town.Add(1, job).Node;
        var (wooden, name) = (Drawn(Weapon(model)).Single().SharedMaterial, PlayerUtil.JobName(job));

        // Gives item 1102 for class 1 and 1302 for class 3. The weapon is named after the class
        // with a 2 behind it and draws three renderers, where the wooden one had a single one.
        _town.Change(1, Item(1002 + (job * 100)));
        Assert.Equal((name + "2", 3), (Weapon(model).Name, Drawn(Weapon(model)).Count));
        var glow = Drawn(Weapon(model)).OfType<Engine.Effects.ParticleRenderer>().First();
        // Asking for the weapon already held must leave it alone, so its glow survives. Asking
        // twice for item -1 below does replace it, which destroys the first glow.
        Wield(1002 + (job * 100));
        Assert.NotNull(glow.Alive());

        Wield(-1);
        glow = Drawn(Weapon(model)).OfType<Engine.Effects.ParticleRenderer>().First();
        Wield(-1);
        Assert.Null(glow.Alive());

        _town.Change(1, Item(1002 + (job * 100), isWorn: false));
        Assert.Same(wooden, Assert.Single(Drawn(Weapon(model))).SharedMaterial);

        // Settles after each request, so that a load has ended before the glow is examined.
        void Wield(int item)
        {
            AvatarRequests.SetWeapon(model, job, Id(1), item);
            _town.Settle();
        }
    }

    [Fact]
    public void A_rider_sits_on_the_saddle_with_plate_and_dragon_raised_and_stands_as_before_afterwards()
    {
        var rider = _town.Add(1, job: 3, 5101);
        var (figure, dragon) = (rider.Transform.Find("Human")!, ProxyUtil.AvatarProxy!.GetDragonGO(Id(1))!.Transform);
        // The height on foot is noted before mounting, because the lift is measured from it and
        // the dismounted rider must return to exactly this value.
        float standing = rider.HealthBarParent.LocalPosition.Y;

        _town.Change(1, Item(4001));
        float lift = rider.HealthBarParent.LocalPosition.Y - standing;
        Assert.Equal(1.1f, rider.MountTF!.LocalScale.Y, 1e-3f);
        Assert.InRange(figure.LocalPosition.Y, 1.4f, 1.7f);
        Assert.InRange(lift, 0.5f, 1);
        Assert.Equal(lift, dragon.LocalPosition.Y, 1e-3f);

        // At twice the pace the legs go twice as fast, so that no hoof slides.
        float Gait(float pace)
        {
            rider.NavMeshAgent!.Speed = pace;
            _town.Game.Step();
            return rider.MountTF!.GetComponent<Animator>()!.Speed;
        }

        Assert.Equal(2 * Gait(4), Gait(8), 1e-3f);
        Assert.InRange(Gait(8), 0.5f, 2);

        // Off again before the other mount has loaded: it never appears, and nobody sits in the air.
        Players.SyncVisibleItems(new S2C_SyncVisibleItems { objectId = Id(1), equipInfo = { Item(4002), Item(4002, isWorn: false) } });
        _town.Settle();
        Assert.Null(rider.MountTF);
        Assert.True(rider.Animator!.CurrentState().Is("Idle"));
        Assert.Equal((standing, 0, 0), (rider.HealthBarParent.LocalPosition.Y, dragon.LocalPosition.Y, figure.LocalPosition.Y));
    }

    [Fact]
    public void The_heros_wish_to_ride_waits_for_the_end_of_a_skill_unless_it_is_taken_back()
    {
        var (game, master) = (_town.Game, ProxyUtil.MasterProxy!);
        // The withdrawn wish has to come first: the second round ends with the hero mounted, and
        // the checks after the loop need that mount.
        foreach (bool isTakenBack in new[] { true, false })
        {
            game.Press(isTakenBack ? Engine.Interaction.Key.Space : Engine.Interaction.Key.J);
            game.RunUntil(() => !master.MasterCtrl!.CanMount(), 2);
            Notify("Mount", "MasterMount", "4001");
            Assert.False(master.BasicInfo!.IsRiding);
            if (isTakenBack)
            {
                Notify("Mount", "MasterDismount");
            }

            game.Run(3);
            Assert.Equal(!isTakenBack, game.Body.MountTF is not null);
        }

        var hide = game.Body.MountTF!.Node.GetComponentInChildren<SkinnedRenderer>()!;
        Assert.Equal("Kit/Hero", hide.Material.Shader.Name);
        Notify("Mount", "MasterModifyMount", "4002");
        _town.Settle();
        var second = game.Body.MountTF!.Node.GetComponentInChildren<SkinnedRenderer>()!;
        Assert.Equal("Kit/Hero", second.Material.Shader.Name);
        Notify("Mount", "MasterDismount");
        // The first mount left the hero when it was exchanged and the second on dismounting. Both
        // must have given up the hero's shader, or another rider would get them from the pool
        // still looking like the hero's.
        Assert.All([hide, second], pooled => Assert.NotEqual("Kit/Hero", pooled.Material.Shader.Name));
    }

    [Fact]
    public void Every_class_can_put_on_every_thing_that_is_made_for_it_and_be_stripped_of_all()
    {
        foreach (int job in new[] { 1, 2, 3, 4 })
        {
            var body = _town.Add(job, job);
            int bare = Drawn(body.Node).Count;
            // A row counts as wearable when its equipType is not 0, and a zhiYe of 0 fits every
            // class. The items go on one after another with nothing taken off in between, so
            // replacing is exercised as well as adding.
            foreach (var row in Client.Resources.MetaDataManager.Instance.ItemMetaDict!.Values.Where(row => row.equipType != 0 && (row.zhiYe == 0 || row.zhiYe == job)))
            {
                _town.Change(job, Item(row.ID));
            }

            Assert.True(Drawn(body.Node).Count >= bare + 3);
            Players.ClearPlayerEquip(body.Node, body.PlayerBasicInfo, body.PlayerInfo!.EquipInfo);
            _town.Settle();
            // The count must be back to that of the bare body, so a renderer left behind or one
            // removed too many would both be noticed.
            Assert.Equal(bare, Drawn(body.Node).Count);
        }
    }

    [Fact]
    public void What_is_put_on_a_transformed_player_hides_with_it_and_appears_with_it()
    {
        var model = _town.Add(1, job: 2, 2201).Node;
        Notify("Avatar", "SetPlayerOutOfScenes", new object[] { model, false });

        // The player is already out of the scenes when these arrive, so each new part must take
        // over the hidden layer by itself. Otherwise clothes, weapon or dragon would float visibly
        // around an unseen wearer.
        _town.Change(1, Item(2202), Item(1202), Item(5101));
        Node[] parts =
        [
            model.GetComponent<AvatarInfo>()!.body!.Node,
            Weapon(model).GetComponent<WeaponAvatarInfo>()!.skinWeaponBody!.Node,
            ProxyUtil.AvatarProxy!.GetDragonGO(Id(1))!,
        ];
        Assert.All(parts, part => Assert.Equal(Layers.PLAYER_OUT_SCENES, part.Layer));

        Notify("Avatar", "SetPlayerOutOfScenes", new object[] { model, true });
        // Follows the order of parts. The dragon returns to APPEARANCE and not to PLAYER, so one
        // layer for the whole model would be wrong.
        Assert.Equal([Layers.PLAYER, Layers.PLAYER, Layers.APPEARANCE], parts.Select(part => part.Layer));
    }

    [Fact]
    public void Wings_that_are_taken_off_while_they_load_never_appear()
    {
        var model = _town.Add(1).Node;
        AvatarRequests.SetWing(model, Id(1), 5001);
        // Item 0 takes the wings off, here before any frame has run and while they are still
        // loading.
        AvatarRequests.SetWing(model, Id(1), 0);
        _town.Settle();
        Assert.Null(ProxyUtil.AvatarProxy!.GetWingGO(Id(1)));

        // The wings are there without a Settle this time, since the earlier request has already
        // loaded them.
        AvatarRequests.SetWing(model, Id(1), 5001);
        Assert.Equal("Back", ProxyUtil.AvatarProxy.GetWingGO(Id(1))!.Parent!.Name);
    }

    [Fact]
    public void The_registries_keep_what_they_get_for_a_model_that_nobody_has_set_up_and_refuse_a_second()
    {
        var (looks, flashes, statue, other) = (ProxyUtil.AvatarProxy!, ProxyUtil.EntityProxy!, new Node("Statue"), new Node("Other"));
        // The statue is a bare node that was never added as a player, so its InstanceId serves as
        // the key for the dragon.
        Notify("Avatar", "SetDragon", new object[] { statue, 0, 5101 });
        _town.Settle();
        Notify("Avatar", "UpdateDragonPosition", new object[] { statue.InstanceId, 1.5f });
        var dragon = looks.GetDragonGO(statue.InstanceId)!;
        Assert.Equal((statue.Transform, 1.5f), (dragon.Transform.Parent, dragon.Transform.LocalPosition.Y));
        // The first entry stays when a key is used twice. For the dragon the refusal is also
        // logged; for the weapon id below only the kept value, 1102, is checked.
        looks.AddDragonGO(statue.InstanceId, other);
        Assert.Same(dragon, looks.GetDragonGO(statue.InstanceId));
        Faults.AssertSingle("'_dragonGO' is already existed. playerObjID " + statue.InstanceId);

        looks.AddAvatarWeaponID(other.InstanceId, 1102);
        looks.AddAvatarWeaponID(other.InstanceId, 1103);
        Assert.Equal(1102, looks.GetAvatarWeaponID(other.InstanceId));

        var (villager, renderer) = (Scenes.FindAll<Client.Monsters.Npc>()[0], other.AddComponent<MeshRenderer>());
        flashes.SetEntityRendererList(villager.ObjID, [renderer]);
        Assert.True(flashes.GetEntityRendererList(villager.ObjID, out var listed));
        Assert.Same(renderer, Assert.Single(listed));
        // A clear must drop the list even though the villager it belongs to is still in the scene.
        flashes.OnClear();
        Assert.False(flashes.HasEntityRendererList(villager.ObjID));
        // The town is shared with the other tests, so the nodes made here are removed by hand.
        statue.Destroy();
        other.Destroy();
    }
}
