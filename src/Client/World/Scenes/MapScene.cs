/*
 * Common base of hub and battle. SceneLoaded gives the map its ground, InstantiateRes sorts each
 * loaded result by category to the command or proxy that keeps it, and Dispose undoes the scene
 * when the next change begins. The helpers at the end serve the subclasses' FinishToChangeScene,
 * which must call AnnounceEntry first and stop if it returns false. Nearly everything travels as a
 * notification, so names and types must match what the receivers expect.
 */
using Engine.Content;
using Engine.Timelines;

namespace Client.World;

/// <summary>What the scenes of play share: how they take over what was preloaded, and how they are torn down.</summary>
public abstract partial class MapScene : BasicScene
{
    private protected static AppFacade Facade => AppFacade.Instance;

    /// <summary>The name of the template and of the camera through which the map is seen.</summary>
    private protected abstract string MapCameraName { get; }

    public override void SceneLoaded()
    {
        if (ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        // The node has to bear exactly this name; without it the map keeps no new ground and the
        // error names the copy.
        if (Node.Find("NavMesh") is { } ground)
        {
            map.NavMeshGO = ground;
        }
        else
        {
            LogManager.LogError("navMeshGO is null. copyMetaID:" + map.CopyMetaID);
        }
    }

    /// <summary>
    /// Receives one result for each request made in GetPreloadRes. A failed load comes with a null
    /// object, so each branch either checks for that or passes it to something that does, except
    /// for player bodies.
    /// </summary>
    public override void InstantiateRes(Res res)
    {
        string name = res.ResID.Name;
        switch (res.ResID.Category)
        {
            case ResConst.EQUIPMENT_CATEGORY:
                InstantiatePlayerPrefabs(name, res.Obj);
                break;
            case ResConst.CUTSCENE_CATEGORY:
                InstantiateCutscene(name, res.Obj);
                break;
            case ResConst.MORPH_CATEGORY:
                // The cast turns an object of the wrong type into null, so HandOver reports it
                // like a failed load.
                HandOver(res.Obj as Template, NotiConst.SKILL, "AddMorphPrefab", name, "morphPrefab is null. morphPrefabName:");
                break;
            case ResConst.CAMERA_CATEGORY:
                InstantiateCamera(name, res.Obj as Template);
                break;
            case ResConst.EFFECT_CATEGORY:
                HandOver(res.Obj, NotiConst.EFFECT, "AddEffectPrefab", name, "obj is null. effectName:");
                break;
            // An atlas arrives as a set of objects, not as one. If the set is missing the guard
            // fails and the next case, with the same category, reports it.
            case ResConst.TEXTURE_CATEGORY when res.Objs is { } sprites:
                Facade.SendNotification(NotiConst.ATLAS, new object[] { name, res.ResID.IsPermanent, sprites }, "AddAtlas");
                break;
            case ResConst.TEXTURE_CATEGORY:
                LogManager.LogError("AddAtlasRes failed. objs is null.  atlasName:" + name);
                break;
            case ResConst.MESH_TREE_CATEGORY when res.Obj is { } tree:
                Facade.SendNotification(NotiConst.MAP, tree, "AddMeshTree");
                break;
            case ResConst.MESH_TREE_CATEGORY:
                LogManager.LogError("AddMeshTreeRes failed. objs is null.  meshTreeName:" + name);
                break;
            default:
                LogManager.LogAlertDebug("Invalid res category " + res.ResID.Category);
                break;
        }
    }

    /// <summary>
    /// Sealed, so hub and battle are torn down by this one sequence and differ only where isBattle
    /// is asked. The scripts are told first, while entities, effects and cameras are still there;
    /// the ground and the cameras go near the end.
    /// </summary>
    public sealed override void Dispose()
    {
        bool isBattle = SceneType == SceneType.BATTLE;

        // A level script may have frozen time, and every timer of the next map would stand still.
        Time.Scale = 1;
        Facade.SendNotificationToLua("SceneDispose");
        Facade.SendNotificationToLua("PopMainCourses");
        UIViewUtil.ClearUIModelDict();
        Facade.RemoveManager(ManagerName.INPUT);
        Send(NotiConst.ENTITY, "ClearEntity");
        Send(NotiConst.WAVE, "ClearWaveData");
        Facade.SendNotification("SetJoypadVisible", false);
        Send(NotiConst.EFFECT, "ClearEffect");
        Send(NotiConst.ATLAS, "ClearTempAtlas");
        Send(NotiConst.CUTSCENE, "ClearCutscene");
        Send(NotiConst.PARTICLE_SYSTEM, "ClearParticleSystem");
        Send(NotiConst.SHADOW, "ClearMasterShadow");
        if (isBattle)
        {
            Send(NotiConst.MEMORY, "StopMemoryTimer");
            Send(NotiConst.SHADOW, "ResetMasterShadow");
        }
        else
        {
            Send(NotiConst.SHADOW, "ResetMasterShadow");
            Send(NotiConst.MEMORY, "StopMemoryTimer");
        }

        // Runs before the cameras are cleared, so cutscenes are shut down while the cameras are
        // still registered.
        ShutDownCutscenes();
        Facade.SendNotificationToLua(NotiConst.MASTER, null, "ClearMasterGO");
        Facade.SendNotificationToLua(NotiConst.MAP, null, "ClearMapEntity");
        Send(NotiConst.MAP, "ClearNavMeshGO");
        // The command for each kind of scene clears its own set of cameras, so a new kind of map
        // would need its own choice here.
        Send(NotiConst.CAMERA, isBattle ? "ClearCameraInBattleScene" : "ClearCameraInHubScene");
        Send(NotiConst.GAME_MAIN, "ClearQualityControllers");
    }

    private protected static void Send(string name, string type) => Facade.SendNotification(name, null, type);

    /// <summary>Gives a loaded object, with its name, to the command that keeps such things.</summary>
    private protected static void HandOver(object? loaded, string command, string type, string name, string errorWithoutIt)
    {
        if (loaded is null)
        {
            LogManager.LogError(errorWithoutIt + name);
        }
        else
        {
            // The array mixes a string and an object and is therefore an object array, with the
            // name first and the loaded object second.
            Facade.SendNotification(command, new[] { name, loaded }, type);
        }
    }

    /// <summary>How every entry begins: the server may send the map's objects, auto-play goes on, the scripts raise the HUD.</summary>
    private protected static bool AnnounceEntry()
    {
        // Without this proxy nothing has been sent yet, so the caller can stop without a
        // half-announced entry.
        if (ProxyUtil.GameMainProxy is not { } game)
        {
            return false;
        }

        game.SendEnterSceneMessage(false);
        Send(NotiConst.MASTER, "CheckMasterAI");
        Facade.SendNotificationToLua("FinishToChangeScene");
        Facade.SendNotificationToLua("PushMainCourses");
        return true;
    }

    private protected static void TellScriptsTheMap()
    {
        if (ProxyUtil.MapProxy is { } map)
        {
            // The two receivers need different numbers: the first gets the map's own ID, the
            // weather gets the ID of the copy's row.
            Facade.SendNotificationToLua(NotiConst.MAP, map.MapID, "ResetMapID");
            Facade.SendNotificationToLua(NotiConst.WEATHER, map.CopyMetaID, "CheckWeather");
        }
    }

    private static void ShutDownCutscenes()
    {
        var cutscenes = ProxyUtil.CutsceneProxy;
        // Up only while the notification is sent, so that whatever handles it can tell a scene's
        // end from an ordinary stop. It must come down again, or later cutscenes would be taken
        // for ending ones.
        cutscenes?.IsSceneEnding = true;
        Send(NotiConst.CUTSCENE, "ShutDownAllCutscene");
        cutscenes?.IsSceneEnding = false;
    }

    private static void InstantiatePlayerPrefabs(string jobName, object? body)
    {
        // 0 means that the name belongs to no class. Any other number is bound to job and sent as
        // the key of the body.
        if ((int)PlayerUtil.GetPlayerJobByJobName(jobName) is not 0 and var job)
        {
            Facade.SendNotification(NotiConst.PLAYER, new[] { job, body }, "AddPlayerPrefab");
        }
        else
        {
            LogManager.LogError("Invalid playerJob" + jobName);
        }
    }

    private static void InstantiateCutscene(string cutsceneName, object? loaded)
    {
        // Covers both a failed load and an object that is no template.
        if (loaded is not Template template)
        {
            LogManager.LogError("cutscenePrefab is null. cutsceneName:" + cutsceneName);
            return;
        }

        var stage = template.InstantiateUnder(GameManager.CutsceneParent);
        if (stage.GetComponent<Timeline>() is not { } cutscene)
        {
            LogManager.LogError("cutscene is null. cutsceneGO:" + stage.Name);
        }
        else if (ProxyUtil.CutsceneProxy is not { } cutscenes)
        {
            LogManager.LogError("cutsceneProxy is null.");
        }
        else if (cutsceneName.Contains(CutsceneConst.CUTSCENE, StringComparison.Ordinal))
        {
            // A cutscene whose name passes the test is kept twice: as the current morph cutscene,
            // where a later one replaces it, and under its name. One that fails the test is
            // instantiated but not registered.
            cutscenes.MorphCutscene = cutscene;
            cutscenes.AddCutscene(cutsceneName, cutscene);
        }
    }
}
