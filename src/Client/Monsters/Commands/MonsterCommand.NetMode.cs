/*
 * Gives bodies to the monsters that the server announces. A record that is already on the adding
 * list has its birth position fitted to the NavMesh and its template loaded; the callback then
 * asks again whether the monster is wanted, spawns and places the body, and registers it. From
 * there MasterGUID decides: zero means a monster under a remote controller with no state machine,
 * any other value an escort cart set up by SetUpCart. The escort graph is loaded once, kept in the
 * AI proxy and shared by later carts.
 */
using Engine.Content;
using Engine.Graphs;

namespace Client.Monsters;

// Creation where the server drives the monsters. Only carts keep a graph, and only the owner's client runs it.
public sealed partial class MonsterCommand
{
    private const string EscortGraph = "EscortAI";

    private static bool IsStillWanted(MonsterProxy monsters, MonsterBasicInfo info)
    {
        // Asked again after each template load, because a removal may have taken the id off the
        // adding list in the meantime. The whole record is passed, not just its id.
        bool wanted = monsters.IsAwaited(info);
        if (!wanted)
        {
            LogManager.LogAlertDebug($"The monster's template has arrived, but the monster is not adding now. monsterObjID:{info.ObjID}");
        }

        return wanted;
    }

    /// <summary>Made of its owner's name, in the player's language.</summary>
    internal static string CartName(MonsterBasicInfo cart)
    {
        var hero = ProxyUtil.MasterProxy?.BasicInfo;
        // The player's own record serves when the ids match, otherwise the player proxy is asked.
        // If neither knows the owner, the name stored with the cart is used below.
        var owner = cart.MasterGUID == hero?.GUID ? hero : ProxyUtil.PlayerProxy?.GetPlayerBasicInfo(cart.MasterGUID);
        // With an unknown owner the flag test yields null, and null is not > 0, so the plain
        // wording is chosen. A known owner with the ESCORT_PROTECT bit set gets the longer one.
        return NamePlates.Format(
            (owner?.PkFlag & (int)PKFlag.ESCORT_PROTECT) is > 0 ? "破旧的{0}的镖车" : "{0}的镖车", NamePlates.Plain(owner is null ? cart.MasterName : owner.Name));
    }

    private static void InstallEscortGraph(AIProxy graphs, Monster cart, bool isOwn)
    {
        if (graphs.GetFsmTemplate(EscortGraph, out var known))
        {
            Install(known);
            return;
        }

        // The id is saved now because the body may serve another monster by the time the load
        // ends, and cart.ObjID would then be that monster's.
        int objID = cart.ObjID;
        ResUtil.LoadObject<Graph>(GraphCategory, GraphGroup, EscortGraph, GraphExtension, loaded =>
        {
            var graph = loaded as Graph;
            if (!Require.That(graph, "fsmTemplate is null. EscortAI"))
            {
                return;
            }

            // Two carts can come into view before the first load has ended.
            if (!graphs.GetFsmTemplate(EscortGraph, out _))
            {
                graphs.AddFsmTemplate(EscortGraph, graph);
            }

            // Installs only if the saved id still belongs to this same body. If the cart has left,
            // or its id has gone to another body, the graph stays in the proxy for the next cart
            // but is not put on this one.
            if (ProxyUtil.MonsterProxy?.GetMonsterInNetMode(objID, false) == cart)
            {
                Install(graph);
            }
        });

        void Install(Graph? graph)
        {
            // Every cart gets the graph, but the AI is switched on for the player's own alone.
            // SetUpCart has already disabled the machine of the others.
            cart.StateMachine!.Graph = graph;
            if (isOwn)
            {
                cart.SetAI(true);
            }
        }
    }

    private void CreateMonsterInstanceInNetMode(MonsterBasicInfo? info)
    {
        if (!Require.That(info, "CreateMonsterInstanceInNetMode. monsterBasicInfo is null.") || ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        if (!monsters.IsAwaited(info))
        {
            LogManager.LogAlertDebug($"CreateMonsterInstanceInNetMode failed. The monster is not adding now. monsterObjID:{info.ObjID}");
            return;
        }

        if (monsters.MonsterIsExistedInNetMode(info.ObjID))
        {
            LogManager.LogError($"Monster({info.ObjID}) is already existed.");
            // The body already there is left alone; only the mark is cleared, so that the id does
            // not stay on the adding list.
            monsters.RemoveMonsterAdding(info.ObjID);
            return;
        }

        var position = info.BirthPosition;
        // A miss is only logged here and the load goes on, whereas single mode refuses to create
        // the monster.
        if (!NavMeshUtil.SamplePosition(ref position))
        {
            LogManager.LogAlertDebug($"The monster is not spawned on the NavMesh. {info.ObjID}", "MonsterCommand.CreateMonsterInstanceInNetMode");
        }

        if (MetaDataManager.Instance.GetMonsterMetaData(info.MetaID) is { } row)
        {
            LoadTemplate(monsters, info, row, [info, position], LoadMonsterPrefabDoneInNetMode);
        }
        else
        {
            // No load starts without a row, so no callback would clear the mark.
            monsters.RemoveMonsterAdding(info.ObjID);
        }
    }

    private void LoadMonsterPrefabDoneInNetMode(Asset? obj, object?[]? args)
    {
        var template = obj as Template;
        if (!Require.That(template, "Load monster failed. monsterPrefab is null."))
        {
            return;
        }

        // The pattern must match the array built for LoadTemplate in length, order and type. A
        // null record fails it too.
        if (args is not [MonsterBasicInfo info, Vector3 position])
        {
            LogManager.LogError("LoadMonsterPrefabDoneInNetMode failed. The arguments are no monsterBasicInfo and position.");
            return;
        }

        if (ProxyUtil.MonsterProxy is not { } monsters || !IsStillWanted(monsters, info))
        {
            return;
        }

        // The row is not among the arguments, so it is looked up again. If the row or the body is
        // missing, control still reaches the line that clears the mark.
        if (MetaDataManager.Instance.GetMonsterMetaData(info.MetaID) is { } row && SpawnInNetMode(template, info, row, position) is { } monster)
        {
            MapEntities.Announce(EntityType.MONSTER, info.ObjID);
            monsters.AddMonsterInNetMode(info.ObjID, monster);
            if (info.MasterGUID == 0)
            {
                // A body from the pool may have lost its machine in an earlier use, hence the
                // Alive check before Destroy.
                monster.StateMachine.Alive()?.Destroy();
                monsters.AddMonsterRemoteController(info.ObjID, monster.GetOrAddComponent<MonsterRemoteController>());
                SetMonsterHealthBar(info.ObjID, row.name, monster, monster.Node);
            }
            else if (!SetUpCart(monsters, monster, info, row))
            {
                return;
            }
        }

        monsters.RemoveMonsterAdding(info.ObjID);
    }

    private static Monster? SpawnInNetMode(Template template, MonsterBasicInfo info, MonsterMetaData row, Vector3 position)
    {
        if (ObjectPoolUtil.Spawn(template, position, Quaternion.Euler(0, info.CurHeading, 0), MonsterConst.MONSTER) is not { } body)
        {
            return null;
        }

        SetMonsterRenderers(info.ObjID, body);
        body.Name = MonsterUtil.NodeName(info, row, template.Name);
        var monster = body.GetComponent<Monster>();
        // Place uses the agent without a check of its own, so it is verified here. A body that
        // lacks either component goes straight back to the pool and is never registered.
        if (Require.That(monster, $"monster is null. monsterGO:{body.Name}") && Require.That(monster.NavMeshAgent, $"navMeshAgent is null. monsterGO:{body.Name}"))
        {
            Place(monster, info.ObjID, position);
            return monster;
        }

        DespawnMonster(body);
        return null;
    }

    // False when a model that it needs is not registered.
    private bool SetUpCart(MonsterProxy monsters, Monster cart, MonsterBasicInfo info, MonsterMetaData row)
    {
        // True does not promise a complete cart. A missing state machine, master record or
        // animator is reported, the remaining steps are skipped, and the caller goes on to clear
        // the adding mark.
        if (!Require.That(cart.StateMachine, $"stateMachine is null. monsterGO:{cart.Name}"))
        {
            return true;
        }

        if (ProxyUtil.MasterProxy is not { } master)
        {
            return false;
        }

        if (!Require.That(master.BasicInfo, "masterBasicInfo is null."))
        {
            return true;
        }

        if (ProxyUtil.EscortProxy is not { } escort)
        {
            return false;
        }

        bool isOwn = info.MasterGUID == master.BasicInfo.GUID;
        string name = CartName(info);
        if (isOwn)
        {
            escort.EscortObjID = info.ObjID;

            // It may have been someone else's before it went back to the pool.
            cart.GetComponent<MonsterRemoteController>()?.Destroy();
        }
        else
        {
            // Disabled before the graph is installed, so someone else's cart does not start to run
            // it and follows its remote controller instead.
            cart.StateMachine.Enabled = false;
            monsters.AddMonsterRemoteController(info.ObjID, cart.GetOrAddComponent<MonsterRemoteController>());
        }

        if (!Require.That(cart.Animator, $"animator is null. monsterGO:{cart.Name}"))
        {
            return true;
        }

        cart.Animator.AppliesRootMotion = false;
        if (ProxyUtil.AIProxy is not { } graphs)
        {
            return false;
        }

        InstallEscortGraph(graphs, cart, isOwn);
        // The cart shows its composed name in the colour of its quality, while ordinary monsters
        // pass the name from their row and no colour.
        SetMonsterHealthBar(info.ObjID, name, cart, cart.Node, ColorByQuality.GetColorByQuality(row.monsterQuality));
        return true;
    }
}
