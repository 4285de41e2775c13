/*
 * Brings the local player's character into a new map. CreateMasterInstance leads the way: it lets
 * the proxy swap in or out the tutorial's data, takes a body from the pool, sets up shadow and
 * state machine, and puts the record's ids on the player. BringIntoPlay then dresses the body,
 * places it, points the camera at it and adds companion, wing and dragon. Data comes from the
 * proxy's record and equipment; the body goes back as MasterGO, which later updates work on. A
 * missing part is logged and ends the path, except for the shadow, which the character can do
 * without.
 */
using Engine.Graphs;
using Engine.Navigation;
using Engine.Rendering;

namespace Client.Entities;

// Every map gets a new character: a body from the pool, given the local player's control, looks and place.
public sealed partial class MasterCommand
{
    /// <summary>
    /// The pool name has to be the one DespawnMaster gives, so that a body returns to where it was
    /// taken from.
    /// </summary>
    private static Node? SpawnBody(PlayerBasicInfo record)
    {
        // The pool is asked once a prefab for the job is found; no proxy, no prefab and no body
        // from the pool all end in the same error.
        if (ProxyUtil.PlayerProxy?.GetPlayerPrefab(record.Job) is not { } template
            || ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, PlayerPool) is not { } go)
        {
            // The loading screen would wait for the character without a word.
            LogManager.LogError("CreateMasterInstance failed. There is no body. job:" + record.Job);
            return null;
        }

        // For ObjID 7 and the name Ann this gives 7_Master_, then the job, then _Ann.
        go.Name = $"{record.ObjID}_Master_{(PlayerJob)record.Job}_{record.Name}";
        return go;
    }

    /// <summary>
    /// Returns nothing because the character does not depend on it: whatever is missing here,
    /// CreateMasterInstance goes on.
    /// </summary>
    private static void SetUpShadow(MapProxy map)
    {
        if (ManagerUtil.ShadowManager is not { } shadows || ManagerUtil.CameraManager is not { } cameras)
        {
            return;
        }

        // Both templates are needed before either is instantiated, so a missing one leaves no
        // half-built pair. The message names the projector first if both are missing.
        if (shadows is not { GlobalShadowProjectorPrefab: { } projectorTemplate, MeshShadowReceiverPrefab: { } receiverTemplate })
        {
            LogManager.LogError(shadows.GlobalShadowProjectorPrefab is null ? "GlobalShadowProjectorPrefab is null." : "MeshShadowReceiverPrefab is null.");
            return;
        }

        if (cameras.CameraFollow is not { } rig)
        {
            LogManager.LogError("cameraFollow is null.");
            return;
        }

        // The projector hangs on the camera rig and so moves with it, while the receiver stays
        // under the common shadow parent.
        var projectorGO = Place(projectorTemplate.Instantiate(), "GlobalShadowProjector", rig.Transform);
        var receiverGO = Place(receiverTemplate.Instantiate(), "GlobalMeshShadowReceiver", GameManager.ShadowParent);
        // The receiver needs the projector component as well as the map's mesh tree and node, so
        // it is wired up last, when both components are known to exist.
        if (projectorGO.GetComponent<Projector>() is not { } projector)
        {
            LogManager.LogError("globalShadowProjector is null. globalShadowProjectorGO:" + projectorGO.Name);
        }
        else if (receiverGO.GetComponent<MeshShadowReceiver>() is not { } receiver)
        {
            LogManager.LogError("meshShadowReceiver is null. globalMeshShadowReceiver:" + receiverGO.Name);
        }
        else
        {
            (receiver.MeshTree, receiver.MeshNode, receiver.Projector) = (map.MeshTreeBase, map.MeshTF, projector);
        }

        static Node Place(Node node, string name, Transform parent)
        {
            node.Name = name;
            node.Transform.SetParent(parent, keepWorldPose: false);
            return node;
        }
    }

    /// <summary>A duel fights itself from the first moment; elsewhere the graph waits to be asked.</summary>
    private static bool SetUpAutoPlay(Node go, MapProxy map)
    {
        if (go.GetComponent<StateMachine>() is not { } machine)
        {
            LogManager.LogError("stateMachine is null. masterGO:" + go.Name);
            return false;
        }

        // Set outright instead of trusting the state the body comes in, since the pool may have
        // handed it out before, for a duel too.
        if (map.CopyKind != CopyType.ARENA)
        {
            machine.Enabled = false;
        }
        else if (ProxyUtil.AIProxy is { } ai && ai.GetFsmTemplate("ArenaAI", out var graph))
        {
            // The graph goes in before the machine is switched on, so that it does not start
            // without one.
            machine.Graph = graph;
            machine.Enabled = true;
        }

        // True says that the body has a state machine, not that a graph is running: outside the
        // arena the machine is off, and without an "ArenaAI" template it stays as the body brought
        // it.
        return true;
    }

    private void CreateMasterInstance()
    {
        if (Master is not { } master || ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        // Must come before the equipment is read below: it can replace PlayerInfo, and in the
        // tutorial the character wears the role table's set, afterwards an empty one.
        master.SetGuideMasterData(map.CopyKind == CopyType.BATTLE_GUIDE);
        if (master.BasicInfo is not { } record)
        {
            LogManager.LogError("masterBasicInfo is null.");
            return;
        }

        if (SpawnBody(record) is not { } go)
        {
            return;
        }

        SetUpShadow(map);
        if (!SetUpAutoPlay(go, map))
        {
            return;
        }

        // A reused body may still carry the control from its last time, so it is looked for before
        // one is added, and switched on in either case.
        go.GetOrAddComponent<MasterControl>().Enabled = true;
        go.GetComponent<PlayerControl>()?.Destroy();
        if (go.GetComponent<Player>() is not { } player)
        {
            LogManager.LogError("CreateMasterInstance failed. masterCharacter is null. masterGO:" + go.Name);
            return;
        }

        // From here on AdornMaster finds a body, so wing and dragon updates from the scripts show
        // at once. Before this they reach just the record.
        master.MasterGO = go;
        (player.ObjID, player.GUID) = (record.ObjID, record.GUID);
        if (record.IsRiding)
        {
            player.Mount(record.MountID);
        }

        player.UpdateSpeed();
        // Dressing, placing and the camera all hang on the equipment; without it the body stays
        // where SpawnBody put it, at the zero point.
        if (master.EquipInfo is { } equipment)
        {
            BringIntoPlay(player, record, equipment);
        }
        else
        {
            LogManager.LogError("masterEquipInfo is null.");
        }
    }

    /// <summary>
    /// Expects ObjID and GUID to be set on the player and MasterGO to be published. The avatar
    /// messages come first, then the scripts get the body, and the camera follows once the body
    /// stands in its place.
    /// </summary>
    private void BringIntoPlay(Player player, PlayerBasicInfo record, EntityEquipInfo equipment)
    {
        var go = player.Node;
        int weapon = equipment.ItemIn(EquipType.WEAPON) ?? 0;
        // Fashion hides clothes: with fashion 501 and clothes 300 the body wears 501, without
        // fashion 300, and with neither 0.
        int clothes = equipment.ItemIn(EquipType.FASHION) ?? equipment.ItemIn(EquipType.CLOTHES) ?? 0;
        SendNotification(NotiConst.AVATAR, new object[] { go, record.Job, record.ObjID, weapon, true }, "SetWeapon");
        SendNotification(NotiConst.AVATAR, new object[] { go, record.Job, record.ObjID, clothes, true }, "SetClothes");
        Facade.SendNotificationToLua(NotiConst.MASTER, go, "SetMasterGO");
        // Skills are a condition for the rest: without the component the character is neither
        // placed nor followed by the camera.
        if (go.GetComponent<SkillInfo>() is not { } skills)
        {
            LogManager.LogError("skillInfo is null. masterGO:" + go.Name);
            return;
        }

        skills.InitCombatSkills();
        skills.InitMorphSkill();
        // The health bar waits for this meta data, so the callback may run after the steps below;
        // it must not count on being called at this point.
        ManagerUtil.ResourceManager?.LoadMetaData("ChenhaoMetaData", () => AddHealthBar(player, record));
        SetPlayerToScene(go, record);
        SendNotification(NotiConst.CAMERA, go.Transform, "SetCameraTarget");
        MasterEnterScene();
        if (equipment.ItemIn(EquipType.WU_HUN) is { } companion)
        {
            SendNotification(NotiConst.WU_HUN, new object[] { record.ObjID, companion }, "CreateWuHunInstance");
        }

        LogManager.LogDebug($"master's wingID: {record.WingMetaID}");
        // An id of 0 means no wing, so nothing is sent for it.
        if (record.WingMetaID > 0)
        {
            Adorn(go, record.ObjID, record.WingMetaID, "SetWing");
        }

        if (equipment.ItemIn(EquipType.DRAGON) is { } dragon)
        {
            Adorn(go, record.ObjID, dragon, "SetDragon");
        }
    }

    /// <summary>
    /// Reads position and heading from the record, so the record has to hold those of the new map
    /// by now.
    /// </summary>
    private void SetPlayerToScene(Node go, PlayerBasicInfo record)
    {
        if (go.GetComponent<WalkAgent>() is { } agent)
        {
            var position = record.CurPosition;
            // The position goes in by reference and may come back moved onto the mesh. A failure
            // is logged, and the warp still takes place with the position as it then stands.
            if (!NavMeshUtil.SamplePosition(ref position))
            {
                LogManager.LogAlertDebug("Didn't spawn Player on NavMesh.", "GenerateEntityCommand.SetPlayer");
            }

            go.Transform.Rotation = Quaternion.Euler(0, record.CurHeading, 0);
            // The agent is switched on after the warp, so that it starts from the new place and
            // not from where the body was spawned.
            agent.Warp(position);
            agent.Enabled = true;
        }
        else
        {
            LogManager.LogError("'navMeshAgent' is null.");
        }

        SendNotification("SetJoypadVisible", true);
    }

    /// <summary>
    /// Runs as a callback, perhaps well after BringIntoPlay is done, which is why the player is
    /// asked first whether it is still alive.
    /// </summary>
    private void AddHealthBar(Player player, PlayerBasicInfo record)
    {
        if (!player.IsAlive())
        {
            return;
        }

        var title = record.TitleID == 0 ? null : MetaDataManager.Instance.GetTitleMetaData(record.TitleID);
        // The marriage title is the one whose text depends on the spouse, so it is built here and
        // kept in the record; other titles use the text already there. Without the global table
        // the comparison is with null, and no title counts as the marriage one.
        if (title is not null && title.titleID == MetaDataManager.Instance.GetGlobalParamMetaData()?.marryTitleId)
        {
            record.TitleText = TitleUtil.GetMarriageTitleText(record.Job, record.SpouseName);
        }

        SendNotification("AddHealthBar", new HealthBarInfo
        {
            entityType = EntityType.MASTER,
            entity = player,
            targetName = record.Name,
            targetTitleName = record.TitleText,
            targetTitleResource = title?.titleResource ?? "",
            targetPkValue = record.PkValue,
            targetPkFactionFlag = record.PkFactionFlag,
            raceType = Sides.Of(record.RaceType),
            factionName = NamePlates.FactionLine(record),
        });
    }
}
