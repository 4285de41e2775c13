/*
 * Serves two notification types of the level test. The start type fills in the player and brings
 * the map proxy to the chosen copy and wave; the create type pairs monster ids with templates by
 * index, and for each pair builds a record, registers it, spawns the body and starts its graph.
 * The settings come from GameToolUtil, which GameTool fills in its OnCreate. Spawning reads the
 * wave from the map proxy, so the start has to be handled before monsters are created.
 */
using Engine.Content;
using Engine.Graphs;
using Engine.Rendering;

namespace Client.Platform;

/// <summary>Does for a level test what a server would: it says who plays, where, and against whom.</summary>
public sealed class GameToolCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case NotiConst.START_GAME_TOOL:
                StartGameTool();
                break;
            case NotiConst.CREATE_MONSTER_IN_GAME_TOOL:
                CreateMonsters();
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }

    private static void StartGameTool()
    {
        if (ProxyUtil.MasterProxy is { } master && ProxyUtil.MapProxy is { } map)
        {
            master.InitGameToolPlayerInfo();
            map.InitMapID(GameToolUtil.CopyMetaID, GameToolUtil.WaveID);

            // Zeros choose the first born point of the wave that has just been loaded.
            map.TransferMap(GameToolUtil.CopyMetaID, GameToolUtil.WaveID, Vector3.Zero, 0);
        }
    }

    /// <summary>
    /// A missing machine fails the first pattern as well, and so reaches the second branch, where
    /// Require.That turns it down with the message.
    /// </summary>
    private static void StartGraph(Node monsterGO, int monsterMetaID)
    {
        var machine = monsterGO.GetComponent<StateMachine>();
        if (machine is { Graph: null })
        {
            // The game's own templates leave the choice of a graph to the monster's row.
            MonsterCommand.LoadGraph(machine, MetaDataManager.Instance.GetMonsterMetaData(monsterMetaID)?.aiName);
        }
        else if (Require.That(machine, $"stateMachine is null. monsterGO:{monsterGO.Name}"))
        {
            // This template brought its own graph, so the machine only has to be switched on.
            machine.Enabled = true;
        }
    }

    private void CreateMonsters()
    {
        var (ids, templates) = (GameToolUtil.MonsterMetaIDs, GameToolUtil.MonsterPrefabs);
        if (Require.That(ids, "monsterDatas is null.") && Require.That(templates, "monsterPrefabs is null."))
        {
            foreach (var (i, monsterMetaID) in ids.Index())
            {
                // Past the end of the templates this gives null, which CreateMonster reports and
                // skips: with three ids and two templates, index 2 makes no monster and the first
                // two are unaffected. Surplus templates are ignored.
                CreateMonster(i, monsterMetaID, templates.ElementAtOrDefault(i));
            }
        }
    }

    private void CreateMonster(int monsterIndex, int monsterMetaID, Template? template)
    {
        if (!Require.That(template, $"monsterPrefab is null. monsterIndex:{monsterIndex}"))
        {
            return;
        }

        var record = MonsterUtil.GetBasicInfoInGameTool(monsterMetaID, monsterIndex, template.Name);
        // "is var" matches null too and only names the value within the condition; Require.That
        // does the checking. The chain stops at the first gap, so one missing row gives one
        // message.
        if (MonsterUtil.GetAttributeInfo(monsterMetaID) is var attributes && Require.That(attributes, $"attributeInfo is null. monsterMetaID:{monsterMetaID}")
            && MonsterUtil.GetSkillInfo(monsterMetaID) is var skills && Require.That(skills, $"skillInfo is null. monsterMetaID:{monsterMetaID}")
            && ProxyUtil.MonsterProxy is { } monsters)
        {
            monsters.AddMonsterInSingleMode(record.ObjID, new MonsterInfo(record, attributes, skills));
            CreateMonsterInstance(monsters, record, template);
        }
    }

    private void CreateMonsterInstance(MonsterProxy monsters, MonsterBasicInfo record, Template template)
    {
        // Checked before the spawn, so that a duplicate id leaves no body without an owner in the
        // scene.
        if (monsters.MonsterIsExistedInSingleMode(record.ObjID))
        {
            LogManager.LogError($"Monster({record.ObjID}) is already existed.");
            return;
        }

        // The pattern fails only without a proxy; a null wave still matches and is then reported
        // by Require.That.
        if (ProxyUtil.MapProxy is not { Wave: var wave } || !Require.That(wave, "wave is null."))
        {
            return;
        }

        // Both positions must be set before the spawn and Place, which read CurPosition. Each
        // monster of the list starts at the same point, the wave's first.
        record.BirthPosition = record.CurPosition = wave.GetBornPoint(0).position.ToVector3();
        var monsterGO = ObjectPoolUtil.Spawn(template, record.CurPosition, Quaternion.Euler(0, record.CurHeading, 0), MonsterConst.MONSTER);
        if (Require.That(monsterGO, "monsterGO is null."))
        {
            monsterGO.GetComponentsInChildren<Renderer>().ForEach(renderer => MonsterCommand.SetMonsterRenderer(record.ObjID, renderer));
            SetMonsterCharacter(monsters, monsterGO, record);
            // Comes last, so that the graph's first actions meet a monster already placed and
            // registered.
            StartGraph(monsterGO, record.MetaID);
        }
    }

    private void SetMonsterCharacter(MonsterProxy monsters, Node monsterGO, MonsterBasicInfo record)
    {
        var monster = monsterGO.GetComponent<Monster>();
        if (!Require.That(monster, $"Can not get the component 'monster'. monsterGO:{monsterGO.Name}")
            || !Require.That(monster.NavMeshAgent, $"mavMeshAgent is null. monsterGO:{monsterGO.Name}"))
        {
            return;
        }

        monster.PlaySpawn();
        MonsterCommand.Place(monster, record.ObjID, record.CurPosition);
        monsters.AddMonsterInSingleMode(record.ObjID, monster);
        monsters.AddMonsterController(record.ObjID, monsterGO.GetOrAddComponent<MonsterController>());
        SendNotification("AddHealthBar", new HealthBarInfo { entityType = EntityType.MONSTER, entity = monster, targetName = record.Name });
        // Announced once the id leads to both the monster and its controller in the proxy.
        MapEntities.Announce(EntityType.MONSTER, record.ObjID);
    }
}
