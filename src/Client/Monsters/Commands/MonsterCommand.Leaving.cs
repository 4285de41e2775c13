/*
 * Takes monsters out of play in two separate steps. A death marks the stored record as dead and
 * gives the body its killer's transform, but leaves that body in the scene; a removal later
 * releases what the monster holds elsewhere, returns the node to the pool and then drops it from
 * the proxy. Both steps exist once for single mode and once for net mode, because the proxy keeps
 * the two sets apart. A removal may also come while the template is still loading: then there is
 * no body to return, and only the adding mark and the record are dropped.
 */
using Engine.Graphs;
using message;
using static Client.Framework.LogManager;

namespace Client.Monsters;

// Death and removal. A corpse stays registered until the server removes it.
public sealed partial class MonsterCommand
{
    /// <summary>
    /// The state machine is switched off first, so that a pooled body does not come back with its
    /// graph running. A body that has no state machine skips that step and is pooled all the same.
    /// </summary>
    private static void DespawnMonster(Node monsterGO)
    {
        monsterGO.GetComponent<StateMachine>()?.Enabled = false;
        ObjectPoolUtil.Despawn(monsterGO, MonsterConst.MONSTER);
    }

    private static void Unlock(Monster monster)
    {
        // The target is cleared only when it is this very monster, so a lock on another monster
        // survives.
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is { } control && control.SkillTrackedTarget == monster)
        {
            control.SkillTrackedTarget = null;
        }
    }

    private static void MonsterDieInSingleMode(S2C_CreatureDie? death)
    {
        if (!Require.That(death, "MonsterDieInSingleMode failed. msgData is null.") || ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        int objID = death.objectID;
        // This comes before the record is looked up, so it runs even for an id without a record,
        // where the method then returns.
        monsters.RemoveMonsterInSingleModeForTriggerArea(objID);
        if (monsters.GetMonsterBasicInfoInSingleMode(objID, true) is not { } info)
        {
            return;
        }

        (info.CurHP, info.IsDead) = (0, true);
        // The record already says dead at this point, and keeps saying so when no body is found
        // for it.
        var monster = monsters.GetMonsterInSingleMode(objID, true);
        if (Require.Hoped(monster, $"MonsterDieInSingleMode failed. monster is null. objID:{objID}"))
        {
            monster.Die(Killer(monster, death.srcObjectID, logMissing: true, "MonsterDieInSingleMode exception. Invalid entity type. attackerObjID:"));
        }
    }

    private static void MonsterDieInNetMode(S2C_CreatureDie? death)
    {
        if (!Require.That(death, "MonsterDieInNetMode failed. msgData is null.") || ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        int objID = death.objectID;
        // A death that arrives during the load stops here, before the record is touched or a
        // killer is looked up.
        if (monsters.MonsterIsAdding(objID))
        {
            LogAlertDebug($"MonsterDieInNetMode failed. The monster is adding now. monsterObjID:{objID}", level: AlertLevel.LOW);
            return;
        }

        // A gatherable may carry this id. Leaving here keeps it from raising the alert for a
        // missing monster record.
        if (ProxyUtil.GatherProxy?.GatherIsExisted(objID) == true)
        {
            return;
        }

        if (monsters.GetMonsterInfoInNetMode(objID) is not { } record)
        {
            LogAlertDebug($"MonsterDieInNetMode failed. monsterInfo is null. objID:{objID}", level: AlertLevel.HIGH);
            return;
        }

        if (!Require.That(record.BasicInfo, $"MonsterDieInNetMode failed. monsterBasicInfo is null. objID:{objID}"))
        {
            return;
        }

        (record.BasicInfo.CurHP, record.BasicInfo.IsDead) = (0, true);
        var (monster, remote) = (monsters.GetMonsterInNetMode(objID, true), monsters.GetMonsterRemoteController(objID));
        // Both pieces are checked before either is told to die, so body and controller die
        // together or not at all. The record has been marked dead in either case.
        if (Require.That(monster, $"MonsterDieInNetMode failed. The monster is not existed. objID:{objID}")
            && Require.That(remote, $"MonsterDieInNetMode failed. The monsterCtrl is not existed. objID:{objID}"))
        {
            var killer = Killer(monster, death.srcObjectID, logMissing: false, "MonsterDieInNetMode exception. Invalid entity type. attackerObjID:");
            remote.Die();
            monster.Die(killer);
        }
    }

    /// <summary>
    /// Finds the transform by the kind of entity that the id belongs to. The result may be null,
    /// for an unknown kind or a missing proxy, and callers pass it on to Die as it is. Only a kill
    /// by the master also releases the skill target here; after other kills the target stays until
    /// Withdraw or ClearMonster releases it.
    /// </summary>
    private static Transform? Killer(Monster victim, int killerID, bool logMissing, string strangerAlert)
    {
        if (EntityUtil.IsMaster(killerID))
        {
            Unlock(victim);
            return ProxyUtil.MasterProxy?.MasterTF;
        }

        if (EntityUtil.IsPlayer(killerID))
        {
            return ProxyUtil.PlayerProxy?.GetPlayerTF(killerID);
        }

        if (EntityUtil.IsMonster(killerID))
        {
            return ProxyUtil.MonsterProxy?.GetMonsterTF(killerID, logMissing);
        }

        LogAlertDebug($"{strangerAlert}{killerID}");
        return null;
    }

    private void RemoveMonsterInSingleMode(object? param)
    {
        if (param is not int objID)
        {
            LogError("'param' is not 'int'.");
            return;
        }

        if (ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        if (monsters.MonsterIsAdding(objID))
        {
            LogAlertDebug($"RemoveMonsterInSingleMode failed. The monster is adding now. monsterObjID:{objID}", level: AlertLevel.LOW);
            // No body exists yet, so there is nothing to despawn. Taking the id off the adding
            // list is what lets the load callback notice, through IsStillWanted, that the monster
            // is gone.
            monsters.RemoveMonsterAdding(objID);
            monsters.RemoveMonsterInfoInSingleMode(objID);
        }
        else if (!monsters.MonsterIsExistedInSingleMode(objID))
        {
            LogAlertDebug($"The monster is not existed. objID:{objID}", "RemoveMonsterInSingleMode");
        }
        else if (monsters.GetMonsterInSingleMode(objID, false) is var monster
            && Require.Hoped(monster, $"monster is null. objID: {objID}", "MonsterCommand.RemoveMonsterInSingleMode"))
        {
            // The order matters: Withdraw works with the monster's id and buffs, so it runs before
            // the body goes to the pool, and the proxy forgets the id last.
            Withdraw(monster);
            DespawnMonster(monster.Node);
            monsters.RemoveMonsterInSingleMode(objID);
        }
    }

    // Gatherables have ids of the same kind, and leave by the same message.
    private void RemoveMonsterInNetMode(object? param)
    {
        if (param is not int objID)
        {
            LogError("RemoveMonsterInNetMode failed. 'param' is not 'int'.");
            return;
        }

        if (ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        if (monsters.MonsterIsAdding(objID))
        {
            LogAlertDebug($"RemoveMonsterInNetMode failed. The monster is adding now. Remove monster's adding state monsterObjID:{objID}", level: AlertLevel.LOW);
            monsters.RemoveMonsterAdding(objID);
            monsters.RemoveMonsterInfoInNetMode(objID);
        }
        else if (ProxyUtil.GatherProxy is { } gatherables)
        {
            // The id is tried as a gatherable first, loading or present. Only when it is neither
            // does the overload for monsters get it.
            if (gatherables.GatherIsAdding(objID))
            {
                LogAlertDebug($"RemoveMonsterInNetMode failed. The gahter is adding now. Remove gather's adding state monsterObjID:{objID}");
                gatherables.RemoveGatherAdding(objID);
            }
            else if (gatherables.GatherIsExisted(objID))
            {
                SendNotification(NotiConst.GATHER, objID, "RemoveGather");
            }
            else
            {
                RemoveMonsterInNetMode(monsters, objID);
            }
        }
    }

    private void RemoveMonsterInNetMode(MonsterProxy monsters, int objID)
    {
        // The && binds before the ||, so the name is looked up only in debug mode, where a missing
        // name ends the removal. In both modes a missing body ends it.
        if (AppConst.DEBUG_MODE && monsters.GetMonsterName(objID, false) is null || monsters.GetMonsterInNetMode(objID, true) is not { } monster)
        {
            return;
        }

        Withdraw(monster);
        if (Require.That(monster.NavMeshAgent, $"navMeshAgent is null. monster:{monster.Name}"))
        {
            // Place warps the agent and enables it again when the body is next used. A missing
            // agent is reported but does not keep the body out of the pool.
            monster.NavMeshAgent.Enabled = false;
        }

        DespawnMonster(monster.Node);
        monsters.RemoveMonsterInNetMode(objID);
    }

    private void Withdraw(Monster monster)
    {
        // Removal must release the target itself, since a monster can leave without dying or be
        // killed by someone other than the master.
        Unlock(monster);
        if (EntityUtil.IsBossMonster(monster.ObjID))
        {
            SendNotification("RemoveBossHealthBar", monster.ObjID);
        }

        MapEntities.Withdraw(monster.ObjID);
        monster.ClearBuff();
    }

    private void ClearMonster()
    {
        if (ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        // The loop takes no entry out of the proxy. The proxy is emptied in one call afterwards,
        // so the sequences are not changed while they are being walked.
        foreach (var monster in monsters.GetAllMonsterInSingleMode().Concat(monsters.GetAllMonsterInNetMode()))
        {
            Unlock(monster);
            monster.ClearBuff();
            DespawnMonster(monster.Node);
        }

        monsters.ClearMonster();
        SendNotification("EnableBossHealthBar");
    }
}
