/*
 * Checks the people of the town and the companions that follow players: talks with an Npc, statues
 * that change with a player's class, and the WuHun bodies that trail their owners. The talk tests
 * press keys or tap and then look at windows, cameras, layers and the quest state on the server.
 * The others send notifications through Send or let another player join. Bodies and windows need
 * time to load, so Settle or a wait stands between a request and its result, and is left out where
 * a test wants to catch a load halfway.
 */
using Client.Monsters;
using Client.Presentation;
using Engine.Interaction;
using Engine.Rendering;
using message;

namespace Play.Tests.Monsters;

public sealed class TownsfolkTests : IDisposable
{
    /// <summary>
    /// These are meta ids, which name a kind of Npc. The object id of a placed one is a different
    /// number and is looked up through GetNpcByObjID.
    /// </summary>
    private const int Guard = 1;
    private const int Smith = 3;
    private const int LeadersStatue = 11;
    /// <summary>
    /// Companion kinds, as passed to ModifyWuHunInstance and read back from WuHun.MetaID.
    /// </summary>
    private const int PaperCrane = 3001;
    private const int InkCarp = 3002;

    private readonly Game _game = new(new HeroSetup { At = (-191, 243.5f) });

    private static NpcProxy Npcs => ProxyUtil.NpcProxy!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_talk_that_begins_closes_the_window_opened_on_the_way()
    {
        _game.WaitToRead("hud.talk");
        _game.Press(Key.B);
        _game.WaitFor("BagPanel");

        Npcs.GetNpcByMetaID(Guard)!.OnTap();
        _game.WaitFor("TalkPanel");
        _game.Settle();

        Assert.False(Game.Shows("BagPanel"));
    }

    [Fact]
    public void A_talk_swaps_cameras_layers_and_shader_and_its_end_swaps_them_back()
    {
        _game.WaitToRead("hud.talk");
        var (guard, smith, cameras) = (Npcs.GetNpcByMetaID(Guard)!, Npcs.GetNpcByMetaID(Smith)!, ManagerUtil.CameraManager!);
        // One check serves both directions, so whatever a talk switches must also be switched
        // back. The guard stays on the NPC layer throughout, while the smith, who takes no part,
        // moves to OUT_SCENES. The damage panel is scaled to zero instead of being deactivated.
        void AssertTalking(bool talking)
        {
            Assert.Equal(!talking, cameras.MainCamera!.Enabled);
            Assert.All([CameraConst.NPC_CAMERA, CameraConst.NPC_BACKGROUND_CAMERA], name => Assert.Equal(talking, cameras.GetCamera(name)!.Enabled));
            Assert.Equal((Layers.NPC, talking ? Layers.OUT_SCENES : Layers.NPC), (guard.Node.Layer, smith.Node.Layer));
            Assert.All(guard.Node.GetComponentInChildren<SkinnedRenderer>()!.Materials, look => Assert.Equal(talking, look.Shader.Name == "Kit/Portrait"));
            Assert.Equal(talking, Game.Shows("TalkPanel"));
            Assert.Equal(talking ? Vector3.Zero : Vector3.One, Node.Find("DamagePanel")!.Transform.LocalScale);
        }

        _game.Press(Key.F);
        _game.WaitToRead("talk.accept");
        AssertTalking(true);
        _game.Click("Talk", "Window/Later");
        _game.Settle();
        AssertTalking(false);
        Assert.False(_game.OnServer.Hero.Quest.IsAccepted);

        // The talk is now ended by agreeing instead of by putting it off. Both ways out have to
        // restore the scene, but only this one accepts the quest.
        _game.Press(Key.F);
        _game.WaitToRead("talk.accept");
        _game.Press(Key.F);
        _game.Settle();
        AssertTalking(false);
        Assert.True(_game.OnServer.Hero.Quest.IsAccepted);

        _game.Press(Key.F);
        _game.Settle();
        Assert.True(Game.Reads(Game.Sentence("talk.Guard.1").Split('|')[0]));
        _game.Press(Key.Escape);
        _game.Settle();

        // Without its cameras a talk does not begin, rather than leave the screen black.
        cameras.RemoveCamera(CameraConst.NPC_CAMERA);
        guard.OnTap();
        _game.Settle();
        Assert.True(cameras.MainCamera!.Enabled && !Game.Shows("TalkPanel"));
    }

    [Fact]
    public void The_keys_of_a_talk_agree_to_nothing_while_a_question_covers_it()
    {
        _game.WaitToRead("hud.talk");
        _game.Press(Key.F);
        _game.WaitToRead("talk.accept");
        _game.Join(new() { Name = "Lan" }).Tell(new C2S_InviteJoinTeam { invitedGuid = _game.OnServer.Hero.Guid });
        _game.WaitToRead("team.invitation", "Lan");
        // Order matters here. The first F must not reach the talk under the invitation, and Escape
        // must clear the question without ending the talk. That the final F still accepts the
        // quest proves the talk stayed open beneath.
        foreach (var (key, agrees) in new[] { (Key.F, false), (Key.Escape, false), (Key.F, true) })
        {
            _game.Run(1);
            _game.Press(key);
            _game.Run(1);
            Assert.Equal(agrees, _game.OnServer.Hero.Quest.IsAccepted);
        }
    }

    [Fact]
    public void Placements_share_a_load_and_the_leaders_statue_changes_its_body_with_the_class()
    {
        _game.Run(2);
        int statueId = Npcs.GetNpcByMetaID(LeadersStatue)!.ObjID;
        var pedestal = Npcs.GetNpcByMetaID(LeadersStatue)!.Transform.Position;
        // Announces one player for two places, which is logged as an error but still sets the
        // first statue. The statue is looked up by the object id noted earlier, so that id must
        // survive a change of body.
        Npc Crown(int job)
        {
            var player = new XPlayerVisibleInfo { characterName = "Lan", characterType = job };
            _game.Receive(new S2C_BroadcastSquareDancer { idxs = { 0, 1 }, godInfos = { player } });
            _game.Settle();
            return Npcs.GetNpcByObjID(statueId)!;
        }

        var statue = Crown(3);
        Faults.AssertLogged("godInfos is shorter than idxs");
        Assert.StartsWith("HuShaStatue", statue.Node.Name);
        Assert.Equal(pedestal, statue.Transform.Position);
        // The same class again keeps the very same Npc, while another class brings a different
        // body.
        Assert.Same(statue, Crown(3));
        Assert.StartsWith("FengYuStatue", Crown(2).Node.Name);

        Send("Npc", "ClearNPC");
        int[] ids = [0x4101, 0x4102, 0x4103];
        Array.ForEach(ids, id => Send("Npc", "SpawnNpc", new XNpcInfo { objectId = id, npcMetaId = Smith, posX = -190, posZ = 246 }));
        // Three requests for one prefab leave two callbacks waiting, so they share a single load.
        // Despawning one of the three before it ends must not cost the other two their bodies.
        Assert.True(Npcs.GetNPCPrefabLoadingCallBacks("Smith", out var waiting) && waiting.Count == 2);
        Send("Npc", "DespawnNpc", ids[0]);
        _game.Settle();
        Assert.Equal([false, true, true], ids.Select(Npcs.ContainsNpc));
    }

    [Fact]
    public void A_companion_waits_for_its_owner_and_follows_also_when_it_comes_from_the_pool()
    {
        var companions = ProxyUtil.WuHunProxy!;
        var lan = _game.Join(new HeroSetup { Name = "Lan", At = (-190, 248) });
        int owner = lan.Player.Id;
        WuHun? companion = null;
        _game.RunUntil(() => companions.GetWuHun(owner, out companion));
        // The companion's place is three metres behind its owner, taken in the owner's own space
        // so that it turns with them.
        var behind = companion!.Owner!.Transform.TransformPoint(new(0, 0, -3));
        Assert.True(Vector3.Distance(behind, companion.Transform.Position) < 0.2f);
        Assert.Equal(lan.Player.Speed, companion.NavMeshAgent!.Speed);

        companion.IsVisible = false;
        // Hiding switches off drawing and animation only. Agent and state machine keep running, so
        // a hidden companion still follows.
        Assert.True(!companion.Animator!.Enabled && !companion.Renderers[0].Enabled && companion.NavMeshAgent.Enabled && companion.StateMachine!.Enabled);

        Send("WuHun", "ModifyWuHunInstance", new object[] { owner, InkCarp });
        _game.Settle();
        // No Settle follows, because this kind comes straight from the pool as the same object. It
        // went there hidden, so the next checks make sure that it returns visible and with its
        // state machine on.
        Send("WuHun", "ModifyWuHunInstance", new object[] { owner, PaperCrane });
        Assert.True(companions.GetWuHun(owner, out var again) && again == companion);
        Assert.True(companion.IsVisible && companion.StateMachine!.Enabled);

        // A second one for the same owner is refused, and does not stay behind.
        int Standing() => Scenes.FindAll<WuHun>().Count(body => body.Node.ActiveInHierarchy);
        int before = Standing();
        Send("WuHun", "CreateWuHunInstance", new object[] { owner, PaperCrane });
        Faults.AssertLogged("The player already has a wuHun.");
        Assert.Equal(before, Standing());

        Send("WuHun", "CreateSelectCharacterWuHun", "7");
        Faults.AssertLogged("CreateSelectCharacterWuHun failed.");
    }

    [Fact]
    public void A_companion_finds_its_way_round_a_house_to_its_owner()
    {
        _game.Put(-220, 210);
        _game.Settle();
        Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(_game.Body.ObjID, out var companion));
        // The hero stands at z 210 and the companion is set down at z 202, eight metres away.
        // OnGround supplies the height, since the point itself has y 0.
        companion.NavMeshAgent!.Warp(_game.OnServer.Room.OnGround(new(-220, 0, 202))!.Value);
        Assert.Equal(8, Distance(), 0.5f);

        _game.RunUntil(() => Distance() < 2, 8);

        float Distance() => (companion.Transform.Position - _game.Body.Transform.Position).Flat.Length();
    }

    [Fact]
    public void A_companion_flies_at_its_owners_shoulder_and_never_before_them()
    {
        for (int heading = 0; heading < 360; heading += 90)
        {
            _game.Put(-220, 210, heading);
            _game.Settle();
            Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(_game.Body.ObjID, out var companion));

            // Measured to the Model child and not to the companion's root, because it is the
            // visible figure that has to be at shoulder height.
            var fromOwner = companion.Node.FindChild("Model")!.Transform.Position - _game.Body.Transform.Position;

            Assert.InRange(fromOwner.Y, 1.4f, 1.8f);
            Assert.InRange(fromOwner.Flat.Length(), 0.4f, 0.7f);
            // The camera's forward is flattened, so height drops out of the product. A negative
            // value means nearer to the camera than the owner. At a distance of up to 0.7 m the
            // limit of -0.4 allows a place beside the owner but not one right in the camera's way.
            Assert.True(Vector3.Dot(fromOwner, ManagerUtil.CameraManager!.MainCameraTF!.Forward.Flat.Normalized) > -0.4f);
        }
    }

    [Theory]
    [InlineData(PaperCrane)]
    [InlineData(0)]
    public void A_companion_that_is_given_up_while_it_loads_does_not_appear(int successor)
    {
        int owner = _game.Body.ObjID;
        _game.Settle();
        Send("WuHun", "ModifyWuHunInstance", new object[] { owner, InkCarp });
        // Confirms that InkCarp is still loading. If it were already there, the next message would
        // replace a finished body and the case under test would not occur.
        Assert.False(ProxyUtil.WuHunProxy!.GetWuHun(owner, out _));

        Send("WuHun", successor == 0 ? "RemoveWuHun" : "ModifyWuHunInstance", successor == 0 ? owner : new object[] { owner, successor });
        _game.Settle();

        // No active companion gives 0, which matches the case where it was removed.
        // SingleOrDefault throws if two are active, so the abandoned one cannot slip through
        // beside its successor.
        Assert.Equal(successor, Scenes.FindAll<WuHun>().SingleOrDefault(body => body.Node.ActiveInHierarchy)?.MetaID ?? 0);
    }

    /// <summary>
    /// Takes the type before the body, the other way round from SendNotification, so that the body
    /// can be left out.
    /// </summary>
    private static void Send(string name, string type, object? body = null) => AppFacade.Instance.SendNotification(name, body, type);
}
