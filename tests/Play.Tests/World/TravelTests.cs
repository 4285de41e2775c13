/*
 * Follows a hero from map to map, by gate, big map, quest link and the server's order, and checks
 * what the client shows as well as what it asked for. A test pushes a notification or a server
 * record into the running client, lets time pass, and then looks at the sent requests, the proxies
 * or the scene. Where the notifications themselves matter, a Wiretap notes them; it is made after
 * the game, whose services and commands it replaces.
 */
using Client.Ai;
using Client.Resources;
using Client.World;
using Engine.Interaction;
using message;

namespace Play.Tests;

public sealed class TravelTests
{
    private const int Town = 1, Valley = 2, NightValley = 3, GuildYard = 4, Sparring = 1101, Stairs = 1401;

    private static MapProxy Map => ProxyUtil.MapProxy!;

    [Fact]
    public void A_click_on_the_big_map_leads_through_the_gate_and_a_teleport_asks_for_its_level()
    {
        using var game = new Game(new HeroSetup { Level = 3 });
        var tap = new Wiretap();

        WalkInto(Valley);
        Assert.Contains("Lua map_thumbnails_show_path", tap.Lines);
        game.RunUntil(() => Map.CopyMetaID == Valley && game.IsInPlay);

        game.Put(-204, 123);
        game.Run(1);
        WalkInto(NightValley);
        game.WaitToRead("等级不足,不能进入该地图");
        // The client does send the request although the hero's level 3 is too low, and sends it
        // once, not again while the hero stands there.
        Assert.Single(game.Sent.OfType<C2S_TeleportTrigger>());

        static void WalkInto(int copy)
        {
            // The map's own data says where the gate to that copy is, so no coordinates are kept
            // here; Single fails if two gates lead there. The click is then sent as the text
            // "x|z".
            var point = Map.Wave!.transferpoints!.Single(point => point.mapOrWaveID == copy).position;
            Util.SendNotification("Map", $"{point.x.ToText()}|{point.z.ToText()}", "MapThumbnailsCalculatePath");
        }
    }

    [Fact]
    public void The_tracker_leads_out_of_the_guilds_yard_also_when_its_request_overtakes_the_word_that_the_yard_stands()
    {
        using var game = new Game(new HeroSetup { Quest = 3, Level = 20 });
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        // With a delay on the way, the client can act before the latest word from the server has
        // reached it, which is the case under test.
        game.Delay = 0.05f;
        game.Press(Key.E);
        game.Run(0.5f);

        game.Go(GuildYard);

        game.RunUntil(() => game.OnServer.Room.Copy.ID == Town);
    }

    [Fact]
    public void Every_form_of_a_transfer_request_reaches_the_server_with_its_defaults()
    {
        using var game = new Game(new HeroSetup());
        Faults.Expect("invalid args.Length.");

        object[] bodies = [9002.0, "9002|3", "9002|2|7", "9002|2|7|1.5|0|-4", "9002|2|7|1", "9002|x", new TransferMapData(9002, 1, 0, Vector3.One, new Vector3(0, 0, -3))];
        Array.ForEach(bodies, body => Util.SendNotification("Map", body, "TransferMap"));
        game.Run(0.2f);

        Assert.Equal(
            [(0, 0, 1u, 1f, 0f), (1, 0, 3u, 1, 0), (2, 7, 1u, 1, 0), (2, 7, 1u, 1.5f, 0), (1, 0, 1u, 1, 180)],
            game.Sent.OfType<C2S_TransferMap>().Select(asked => (asked.line, asked.mapInstanceId, asked.waveID, asked.posX, asked.heading)));
    }

    [Fact]
    public void An_order_that_arrives_under_the_loading_screen_is_obeyed_after_it()
    {
        using var game = new Game(new HeroSetup { Level = 6 });
        game.Server.World.Travel.Gates.Go(game.OnServer, Valley);
        game.RunUntil(() => ManagerUtil.MySceneManager!.IsChangingState);

        // The copy's id sits above the low 16 bits of mapID, so this is (3 << 16) + 1 = 196609.
        // The record is handed straight to the client; the server itself still has the hero on the
        // way to the valley.
        game.Receive(new S2C_TransferMap { mapID = (NightValley << 16) + 1, waveID = 1, posX = -219, posY = 0.5f, posZ = 137, heading = 90 });
        game.Run(0.2f);
        // The order must wait: the map under the loading screen is still the first one.
        Assert.Equal(Valley, Map.CopyMetaID);
        // From here the server's own packets can't mix with an order that it never gave.
        game.SilenceLink();

        game.RunUntil(() => Scenes.ActiveName == "NightValley" && !ManagerUtil.MySceneManager!.IsChangingState, 8);
        Assert.Equal((NightValley, -219), (Map.CopyMetaID, MathF.Round(game.Body.Transform.Position.X)));
    }

    [Fact]
    public void A_map_is_left_and_the_next_announced_in_a_fixed_order()
    {
        using var game = new Game(new HeroSetup { Level = 6 });
        var tap = new Wiretap("Entity", "Wave", "Effect", "Atlas", "Cutscene", "ParticleSystem", "Shadow", "Memory", "Map", "Camera", "GameMain", "Master", "Loading");
        string[] leaving = ["Lua SceneDispose", "Lua PopMainCourses", "Entity/ClearEntity", "Wave/ClearWaveData", "Effect/ClearEffect", "Atlas/ClearTempAtlas",
            "Cutscene/ClearCutscene", "ParticleSystem/ClearParticleSystem", "Shadow/ClearMasterShadow"];
        string[] left = ["Cutscene/ShutDownAllCutscene", "Lua Master/ClearMasterGO", "Lua Map/ClearMapEntity", "Map/ClearNavMeshGO"];
        string[] entering = ["Master/CheckMasterAI", "Lua FinishToChangeScene", "Lua PushMainCourses"];
        string[] named = ["Lua Map/ResetMapID", "Lua Weather/CheckWeather"];

        // The two trips build on each other: this one leaves a hub and clears the hub's camera,
        // the next leaves the sparring ground and clears the battle camera. Stopping the memory
        // timer and resetting the shadow also change places between them.
        Expect(Sparring, [.. leaving, "Shadow/ResetMasterShadow", "Memory/StopMemoryTimer", .. left, "Camera/ClearCameraInHubScene", "GameMain/ClearQualityControllers",
            .. entering, "Loading/PopLoadingPanel", "Map/CopyStart", "Lua Guide/StartGuideDetection", .. named, "Memory/StartMemoryTimer"]);
        Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
        Expect(Town, [.. leaving, "Memory/StopMemoryTimer", "Shadow/ResetMasterShadow", .. left, "Camera/ClearCameraInBattleScene", "GameMain/ClearQualityControllers",
            .. entering, "Map/CopyStart", "Lua Escort/SendEscortDataMsg", "Memory/StartMemoryTimer", "Lua Story/StoryCheck", "Lua Guide/StartGuideDetection", .. named]);

        void Expect(int copy, string[] order)
        {
            tap.Lines.Clear();
            game.Go(copy);
            // Only the listed lines are compared, and a repeated one counts where it first came. A
            // notification missing from the list goes unnoticed, while a listed one that is not
            // sent fails the test.
            Assert.Equal(order, tap.Lines.Where(order.Contains).Distinct());
        }
    }

    [Fact]
    public void A_second_map_preloads_only_what_ends_with_a_scene()
    {
        using var game = new Game(new HeroSetup { Level = 6 });
        List<ResID> wanted = [];

        game.Server.World.Travel.Gates.Go(game.OnServer, Valley);
        game.RunUntil(() => ManagerUtil.MySceneManager!.IsChangingState);
        // The list is asked for in the middle of the change, when the first map's resources have
        // been loaded, so it holds what the second map still lacks.
        new HubScene().GetPreloadRes(wanted, new SceneData(Valley, "ReedValley"));

        // The other classes' bodies go with their players.
        Assert.Equal(
            [new("Equipment", 3), new("Cutscene", 1), new("Camera", 3), new("Effect", 3), new("MeshTree", 1)], wanted.CountBy(resource => resource.Category));
    }

    [Fact]
    public void Teleports_announced_before_the_wave_wait_for_it_unless_they_are_taken_back()
    {
        using var game = new Game(new HeroSetup());
        game.Run(1);
        // Without a wave the announcements heard at the start can be played again as if they had
        // come too early.
        Util.SendNotification("Wave", null, "ClearWaveData");
        var announced = game.Heard.OfType<S2C_AddTeleportation>().ToList();

        announced.ForEach(game.Receive);
        game.Receive(new S2C_RemoveObject { objectID = (uint)announced[0].teleportInfo!.objectId });
        game.Run(2);
        Assert.Empty(Shown());

        Util.SendNotification("Wave", Map.Wave, "InitWaveData");
        game.Run(2);
        // The first teleport was taken back while it waited, so the only portal shown must stand
        // at the Z of the second.
        Assert.Equal(announced[1].teleportInfo!.posZ, Assert.Single(Shown()).Transform.Position.Z, tolerance: 0.5f);

        static IEnumerable<Node> Shown() => Scenes.RootNodes.Where(root => root.ActiveSelf && root.Name.StartsWith("FX_Portal"));
    }

    [Fact]
    public void Who_leaves_under_the_clouds_between_two_floors_is_not_called_to_the_next()
    {
        using var game = new Game(new HeroSetup { Level = 15 });
        game.Go(Stairs);
        game.Run(2);
        // The three seconds of clouds start here, and the 2.95 that follow stop just short of
        // their end, so the request for the next wave is still due when the hero leaves.
        Util.SendNotification("Map", "", "ShowWaveChangeAnimation");

        // Their last moment: they go by for three seconds, and end with the scene.
        game.Run(2.95f);

        game.Go(Town);
        game.Run(2);
        Assert.DoesNotContain(game.Sent, request => request is C2S_NextWave);
    }

    [Fact]
    public void A_quest_link_is_parsed_tolerantly_and_only_its_own_step_ends_it()
    {
        using var game = new Game(new HeroSetup());
        var quests = ProxyUtil.QuestProxy!;

        Util.SendNotification("Quest", "2|101|2|-202.5|0|222|x|2", "StartQuestAI");
        Util.SendNotification("Quest", "1|2|301|1", "StartQuestAI");
        Faults.AssertSingle("questArgs.Length is less than 5.");
        // The unreadable seventh part "x" has become the 0, and the other parts are kept. The
        // second link has four parts, fewer than the five needed, so it only reports a fault and
        // leaves the first in force.
        Assert.Equivalent(new TrackQuestParam(2, 101, 0, 2, 2, new(-202.5f, 0, 222)), quests.TrackQuestParam);
        Assert.Equal(MasterAIType.QUEST, ProxyUtil.AIProxy!.MasterAIType);

        // The link ended in 2, so word that 1 is complete must not end it.
        Util.SendNotification("Quest", "0|1", "QuestModuleComplete");
        Assert.False(quests.TrackQuestParam!.IsDone);
        Util.SendNotification("Quest", "0|2", "QuestModuleComplete");
        Assert.True(quests.TrackQuestParam.IsDone);
    }
}
