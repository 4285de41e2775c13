/*
 * Brings another player's character into the world, from a queued record to a dressed and
 * registered body. CreatePlayerInstance spawns at once if the class has a template, joins a load
 * already under way, or starts one; LoadPlayerPrefabDone then runs the waiting creations. The id
 * must be marked as adding in PlayerProxy beforehand, and SpawnPlayer takes that mark away once it
 * has tried to spawn.
 */
using Engine.Content;
using Engine.Graphs;

namespace Client.Players;

public sealed partial class PlayerCommand
{
    private const string Pool = "Player";

    private void CreatePlayerInstance(PlayerInfo? record)
    {
        if (record?.BasicInfo is not { Job: int job } basicInfo)
        {
            LogManager.LogError(record is null ? "CreatePlayerInstance failed. playerInfo is null." : "CreatePlayerInstance failed. basicInfo is null.");
        }
        else if (ProxyUtil.PlayerProxy is not { } players)
        {
            return;
        }
        else if (!players.PlayerIsAdding(basicInfo.ObjID))
        {
            LogManager.LogAlertDebug($"CreatePlayerInstance interrupted. The player is not adding now. playerObjID:{basicInfo.ObjID}");
        }
        else if (players.GetPlayerPrefab(job, out var template))
        {
            SpawnPlayer(players, template, basicInfo.ObjID);
        }
        else if (players.GetPlayerPrefabLoadingCallBacks(job, out var parked))
        {
            // Only the id is kept for later; SpawnPlayer looks the record up again when the
            // template arrives.
            parked.Add(loaded => SpawnPlayer(players, loaded, basicInfo.ObjID));
        }
        else
        {
            // The list is registered before the load starts, so that further creations of the same
            // class find it and wait. Three players of one class arriving together thus cause one
            // load and three spawns.
            parked = [loaded => SpawnPlayer(players, loaded, basicInfo.ObjID)];
            players.AddPlayerPrefabLoadingCallBacks(job, parked);
            string name = PlayerUtil.JobName(job);
            ResUtil.LoadPrefab(ResConst.EQUIPMENT_CATEGORY, $"{ResConst.CLOTHES}/{name}", name,
                players.BodyLoads.Begin<Asset?>(job, loaded => LoadPlayerPrefabDone(players, loaded as Template, job, parked)));
        }
    }

    /// <summary>Also after a failure the waiting creations run, which frees their ids and leaves the class to be tried again.</summary>
    private static void LoadPlayerPrefabDone(PlayerProxy players, Template? template, int job, List<Action<Template?>> parked)
    {
        if (template is null)
        {
            LogManager.LogError("LoadPlayerPrefabDone failed. prefab is null.");
        }
        else if (!players.ContainsPlayerPrefab(job))
        {
            // A template may have been stored through the AddPlayerPrefab notification during the
            // load. That one is kept for later creations, though the waiting ones still use the
            // one just loaded.
            players.AddPlayerPrefab(job, template);
        }

        // The entry goes before the list runs. A creation set off by one of these spawns then
        // cannot add to the list while ForEach walks it, which would throw.
        players.RemovePlayerPrefabLoadingCallBacks(job);
        parked.ForEach(spawn => spawn(template));
    }

    /// <summary>From the record that is registered now: the player may have left and come again since it was queued.</summary>
    private void SpawnPlayer(PlayerProxy players, Template? template, int objID)
    {
        // A player who left and came again can have two creations waiting. The first spawns from
        // the current record and clears the mark, and the second stops here.
        if (!players.PlayerIsAdding(objID) || !players.GetPlayerInfo(objID, out var record) || record.BasicInfo is not { } basicInfo)
        {
            LogManager.LogAlertDebug($"SpawnPlayer interrupted. The player is not adding now. playerObjID:{objID}");
            return;
        }

        if (template is null)
        {
            LogManager.LogError("SpawnPlayer failed. playerPrefab is null.");
        }
        else if (ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, Pool) is { } body)
        {
            body.Name = $"{objID}_{(PlayerJob)basicInfo.Job}_{basicInfo.Name}";
            SetUp(players, body, record, basicInfo);
        }

        // Cleared after a failed spawn too, so that the id can be added again.
        players.RemovePlayerAdding(objID);
        // Death is applied last, since it needs the registered player; after a failed spawn there
        // may be none, and nothing happens.
        if (basicInfo.IsDead)
        {
            players.GetPlayer(objID)?.CharacterIsDead();
        }
    }

    private void SetUp(PlayerProxy players, Node body, PlayerInfo record, PlayerBasicInfo basicInfo)
    {
        SetPlayer(players, body, basicInfo);
        // This body is driven by PlayerControl, so a MasterControl found on it has to go.
        body.GetComponent<MasterControl>()?.Destroy();
        var control = body.GetOrAddComponent<PlayerControl>();
        control.Enabled = true;
        control.Init(record);
        players.AddPlayer(basicInfo.ObjID, control);
        players.WalkOn(basicInfo.ObjID);
        if (body.GetComponent<StateMachine>() is not { } mind)
        {
            LogManager.LogError("SpawnPlayer failed. The state machine is missing. playerGO:" + body.Name);
            return;
        }

        // Only in the arena does the body act by its own state machine, and the graph is set
        // before the machine is enabled. With no map proxy the comparison also holds, and the
        // machine is switched off.
        if (ProxyUtil.MapProxy?.CopyKind != CopyType.ARENA)
        {
            mind.Enabled = false;
        }
        else if (ProxyUtil.AIProxy?.GetFsmTemplate("ArenaAI", out var graph) == true)
        {
            mind.Graph = graph;
            mind.Enabled = true;
        }

        PlayerUtil.InitPlayerEquip(body, basicInfo, record.EquipInfo);
        LogManager.LogDebug($"<color=#7FFF00>Add player successfully</color>. playerObjID:{basicInfo.ObjID}; playerName:{basicInfo.Name}, playerGO:{body.Name}.", "CreatePlayerInstance");
        Facade.SendNotificationToLua(NotiConst.MAP, $"{(int)EntityType.PLAYER}|{basicInfo.ObjID}|{basicInfo.GUID}", "AddMapEntity");
    }

    /// <summary>
    /// Gives the body its identity before PlayerControl is set up: ids first, then the
    /// registration, then the health bar, which is described from the entity's ObjID.
    /// </summary>
    private void SetPlayer(PlayerProxy players, Node body, PlayerBasicInfo basicInfo)
    {
        if (body.GetComponent<Player>() is not { } player)
        {
            LogManager.LogError("SetPlayer failed. player is null. playerGO:" + body.Name);
            return;
        }

        (player.ObjID, player.GUID) = (basicInfo.ObjID, basicInfo.GUID);
        players.AddPlayer(basicInfo.ObjID, player);
        SetHealthBar(player, basicInfo);

        // A pooled body would keep the pace of its last owner, who may have left on a mount.
        if (player.EntityAttributeInfo?.GetAttributeFinalValueByType(AttributeType.MOVE_SPEED) > 0)
        {
            // Reached only with a speed above 0. Missing attributes compare as false, so the pace
            // is then left as it is.
            player.UpdateSpeed();
        }

        if (player.SkillInfo is { } skills)
        {
            skills.InitCombatSkills();
        }
        else
        {
            LogManager.LogError("SetPlayer failed. skillInfo is null. playerGO:" + body.Name);
        }
    }
}
