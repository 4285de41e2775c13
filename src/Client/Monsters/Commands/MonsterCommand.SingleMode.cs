/*
 * Creates monsters that the client runs by itself. A MonsterPoint is turned into a record, stored,
 * put on the adding list and handed to CreateMonsterInstanceInSingleMode, which a notification can
 * also reach directly with a finished record. After the template has loaded, the callback spawns
 * the body, SetMonsterInfoInSingleMode places and registers it, and the graph is loaded last. The
 * adding mark must be set before the instance is requested, and it is cleared when the body is
 * done or an attempt fails on the way.
 */
using Engine.Content;
using Engine.Graphs;

namespace Client.Monsters;

// Creation in a single-player copy, where a monster runs a graph of its own.
public sealed partial class MonsterCommand
{
    /// <summary>Makes a spawned body the monster of that record. False, with an error, when a piece is missing.</summary>
    public bool SetMonsterInfoInSingleMode(Node? monsterObj, MonsterBasicInfo? monsterBasicInfo, MonsterMetaData? monsterData, Vector3 spawnPos)
    {
        // Fetched before the checks, which is harmless: a null node gives a null monster, and the
        // chain below tests the node first, so the message names the piece that is really missing.
        var monster = monsterObj.Alive()?.GetComponent<Monster>();
        if (!Require.That(monsterObj, "SetMonsterInfoInSingleMode failed. 'monsterObj' is null.")
            || !Require.That(monsterBasicInfo, "SetMonsterInfoInSingleMode failed. 'monsterBasicInfo' is null.")
            || !Require.That(monsterData, "SetMonsterInfoInSingleMode failed. 'monsterData' is null.")
            || !Require.That(monster, $"SetMonsterInfoInSingleMode failed. Can not get the component 'Monster'. monsterGO:{monsterObj.Name}")
            || !Require.That(monster.NavMeshAgent, $"SetMonsterInfoInSingleMode failed. navMeshAgent is null. monsterGO:{monsterObj.Name}"))
        {
            return false;
        }

        int objID = monsterBasicInfo.ObjID;
        // Sets the id and position before the monster is registered and announced, so whoever
        // looks it up finds it in place.
        Place(monster, objID, spawnPos);
        monster.PlaySpawn();
        if (ProxyUtil.MonsterProxy is { } monsters)
        {
            monsters.AddMonsterInSingleMode(objID, monster);
            // A pooled body may still carry its controller from an earlier use, so one is added
            // only when there is none.
            monsters.AddMonsterController(objID, monsterObj.GetOrAddComponent<MonsterController>());
        }

        SetMonsterHealthBar(objID, monsterData.name, monster, monsterObj);
        MapEntities.Announce(EntityType.MONSTER, objID);
        return true;
    }

    /// <summary>The graph starts when it has arrived.</summary>
    internal static void LoadGraph(StateMachine machine, string? aiName) =>
        ManagerUtil.ResourceManager?.LoadObject<Graph>(GraphCategory, GraphGroup, aiName ?? "", GraphExtension, LoadSingleModeFsmDone, machine);

    private static void LoadSingleModeFsmDone(Asset? obj, object? param)
    {
        // The body may have been pooled or destroyed while the graph loaded, so the machine must
        // still be alive and its node active. The graph is set before the machine is enabled; if
        // the load fails, the machine is left as it was.
        if (obj is Graph graph && (param as StateMachine).Alive() is { Node.ActiveInHierarchy: true } machine)
        {
            machine.Graph = graph;
            machine.Enabled = true;
        }
    }

    private void CreateMonsterInSingleMode(object? param)
    {
        switch (param)
        {
            case MonsterPoint point:
                CreateMonsterInSingleMode(point);
                break;
            case MonsterPoint[] points:
                CreateMonsterInSingleMode(points);
                break;
            default:
                LogManager.LogError("Invalid param");
                break;
        }
    }

    public void CreateMonsterInSingleMode(MonsterPoint[]? monsterPoints)
    {
        // Null and empty are only logged here. No return is needed, as the loop below then has
        // nothing to walk.
        if (monsterPoints is null or [])
        {
            LogManager.LogAlertDebug(monsterPoints is null ? "'monsterPoints' is null." : "MonsterPoint's count is 0.", "MonsterCommand.CreateMonsterInSingleMode");
        }

        foreach (var point in monsterPoints ?? [])
        {
            CreateMonsterInSingleMode(point);
        }
    }

    /// <summary>Makes one monster at once, under an id of the client's own.</summary>
    public void CreateMonsterInSingleMode(MonsterPoint point)
    {
        if (ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        var basicInfo = MonsterUtil.GetBasicInfo(monsters.SingleModeMonsterIndex, point);
        if (!Require.That(basicInfo, "basicInfo is null."))
        {
            return;
        }

        // Basic info, attributes and skills are all obtained before anything is stored, so a
        // missing one leaves neither a record nor an adding mark behind.
        var attributes = MonsterUtil.GetAttributeInfo(point.monsterDataId);
        if (!Require.That(attributes, $"attributeInfo is null. monsterMetaID:{point.monsterDataId}"))
        {
            return;
        }

        var skills = MonsterUtil.GetSkillInfo(point.monsterDataId);
        if (Require.That(skills, $"skillInfo is null. monsterMetaID:{point.monsterDataId}"))
        {
            // False means that the record was not added. Say id 7 already has a body: basicInfo
            // becomes the record stored for 7, the id is marked as adding, and
            // CreateMonsterInstanceInSingleMode reports that it exists and takes the mark off
            // again.
            if (!monsters.AddMonsterInSingleMode(basicInfo.ObjID, new MonsterInfo(basicInfo, attributes, skills)))
            {
                // The step below goes by the record that stands, and settles what becomes of the id.
                basicInfo = monsters.GetMonsterBasicInfoInSingleMode(basicInfo.ObjID, true) ?? basicInfo;
            }

            // Must come before the next call, which turns away a record that is not awaited.
            monsters.AddMonsterAdding(basicInfo.ObjID);
            CreateMonsterInstanceInSingleMode(basicInfo);
        }
    }

    private void CreateMonsterInstanceInSingleMode(MonsterBasicInfo? info)
    {
        if (!Require.That(info, "CreateMonsterInstanceInSingleMode failed. 'monsterBasicInfo' is null.") || ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        var position = info.BirthPosition;
        if (!monsters.IsAwaited(info))
        {
            LogManager.LogAlertDebug($"CreateMonsterInstanceInSingleMode failed. The monster is not adding now. monsterObjID:{info.ObjID}");
            return;
        }

        // An existing body, a missing row and a birth position off the NavMesh all fall through to
        // the last line, which clears the mark. Only a started load returns early and leaves the
        // mark to LoadTemplate or the callback.
        if (monsters.MonsterIsExistedInSingleMode(info.ObjID))
        {
            LogManager.LogError($"Monster({info.ObjID}) is already existed.");
        }
        else if (MetaDataManager.Instance.GetMonsterMetaData(info.MetaID) is { } row)
        {
            if (NavMeshUtil.SamplePosition(ref position))
            {
                LoadTemplate(monsters, info, row, [info, row, position], LoadMonsterPrefabDoneInSingleMode);
                return;
            }

            LogManager.LogError($"The monster is not spawned on the NavMesh. objID:{info.ObjID}. name:{info.Name}.");
        }

        monsters.RemoveMonsterAdding(info.ObjID);
    }

    private void LoadMonsterPrefabDoneInSingleMode(Asset? obj, object?[]? args)
    {
        if (args is not [MonsterBasicInfo info, MonsterMetaData row, Vector3 position])
        {
            // Picks the message by what still fits. A record followed by a null row gives the
            // first, any other three arguments the second, and null or another length the third.
            LogManager.LogError(args switch
            {
                [MonsterBasicInfo, _, _] => "monsterData is null.",
                [_, _, _] => "monsterInfo is null.",
                _ => "args.Length is not 3.",
            });
            return;
        }

        if (ProxyUtil.MonsterProxy is not { } monsters || !IsStillWanted(monsters, info))
        {
            return;
        }

        if (ObjectPoolUtil.Spawn(obj as Template, position, Quaternion.Euler(0, info.CurHeading, 0), MonsterConst.MONSTER) is { } body)
        {
            // Named before the set-up, so that the errors logged below carry the name of this
            // monster and not the one the node had before.
            body.Name = MonsterUtil.NodeName(info, row, obj!.Name);
            SetMonsterRenderers(info.ObjID, body);
            if (!SetMonsterInfoInSingleMode(body, info, row, position))
            {
                // A body that could not be set up goes back to the pool. One that only lacks a
                // state machine stays registered and simply gets no graph.
                DespawnMonster(body);
            }
            else if (body.GetComponent<StateMachine>() is var machine && Require.That(machine, $"stateMachine is null. monsterGO:{body.Name}"))
            {
                LoadGraph(machine, row.aiName);
            }
        }

        // Reached whether or not the body came to be. The graph may still be loading at this
        // point, as the mark covers only the body.
        monsters.RemoveMonsterAdding(info.ObjID);
    }
}
