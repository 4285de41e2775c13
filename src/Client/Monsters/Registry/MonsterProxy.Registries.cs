/*
 * Registers and removes monsters in two sets, _single and _net, which store record, body and
 * controller separately under the same object id. An add keeps the first entry for an id and
 * reports a second one. Adding a single-mode record also moves on the index from which the next
 * local id is built. RemoveMonster picks the set by IsSingleMode and takes out all three entries.
 * A wave hears of a loss through a separate call, whose form by id reads the record and so has to
 * come before the removal.
 */
namespace Client.Monsters;

// What enters and leaves the two sets.
public sealed partial class MonsterProxy
{
    private const int FirstLocalIndex = 1;

    /// <summary>What the object id of the next monster that the client makes itself is built from.</summary>
    public int SingleModeMonsterIndex { get; private set; } = FirstLocalIndex;

    /// <summary>
    /// Belongs together with emptying the single-mode set. If old records stayed, the ids built
    /// from 1 upwards could meet entries that are still there, and their adds would be refused.
    /// </summary>
    public void ResetSingleModeMonsterIndex() => SingleModeMonsterIndex = FirstLocalIndex;

    /// <summary>
    /// The index moves on only when the record went in: the first success takes it from 1 to 2.
    /// After a refusal it stays, so an id built from it again is the same one.
    /// </summary>
    public bool AddMonsterInSingleMode(int monsterObjID, MonsterInfo monsteInfo)
    {
        if (!_single.Records.TryAdd(monsterObjID, monsteInfo))
        {
            LogManager.LogError($"MonsterInfor({monsterObjID}) is already existed.");
            return false;
        }

        SingleModeMonsterIndex++;
        return true;
    }

    /// <summary>
    /// False for a null record as well as for a taken id. In the second case the earlier record
    /// stays as it was.
    /// </summary>
    public bool AddMonsterInfoInNetMode(int objID, MonsterInfo? monsterInfo)
    {
        if (!Require.That(monsterInfo, $"AddMonsterInfoInNetMode failed. monsterInfo is null. objID:{objID}"))
        {
            return false;
        }

        bool added = _net.Records.TryAdd(objID, monsterInfo);
        if (!added)
        {
            LogManager.LogError($"AddMonsterInfoInNetMode failed. The monster info is already existed. objID:{objID}");
        }

        return added;
    }

    /// <summary>
    /// The type of the second argument picks the overload: a MonsterInfo is the record, a Monster
    /// the body. The index does not move here, because the record's add moves it once per monster.
    /// </summary>
    public void AddMonsterInSingleMode(int monsterObjID, Monster monster) =>
        Require.Done(_single.Bodies.TryAdd(monsterObjID, monster), "Failed to add monster. The monster is already existed. monsterObjID:", monsterObjID);

    public void AddMonsterController(int objID, MonsterController monsterController)
    {
        if (!_single.Controllers.TryAdd(objID, monsterController))
        {
            LogManager.LogError($"Teh MonsterController({objID}) is already existed.");
        }
    }

    /// <summary>
    /// The movement entry is dropped before the add is tried, so it goes even when the id is taken
    /// and the earlier monster stays.
    /// </summary>
    public void AddMonsterInNetMode(int objID, Monster monster)
    {
        // It may have been on the move when it last went out of sight.
        _moving.Forget(objID);
        if (!_net.Bodies.TryAdd(objID, monster))
        {
            LogManager.LogError($"monster({objID}) is already existed.");
        }
    }

    public void AddMonsterRemoteController(int objID, MonsterRemoteController monsterRemoteController)
    {
        if (!_net.Controllers.TryAdd(objID, monsterRemoteController))
        {
            LogManager.LogError($"Teh monsterRemoteController({objID}) is already existed.");
        }
    }

    /// <summary>
    /// Asks for the key alone, so a destroyed monster that is still registered counts as existing
    /// here, while GetMonster reports it missing.
    /// </summary>
    public bool MonsterIsExistedInSingleMode(int objID) => _single.Bodies.ContainsKey(objID);

    public bool MonsterIsExistedInNetMode(int objID) => _net.Bodies.ContainsKey(objID);

    /// <summary>
    /// IsSingleMode can be null, which matches neither case, so nothing is removed then.
    /// </summary>
    public void RemoveMonster(int objID)
    {
        switch (IsSingleMode)
        {
            case true:
                RemoveMonsterInSingleMode(objID);
                break;
            case false:
                RemoveMonsterInNetMode(objID);
                break;
        }
    }

    /// <summary>
    /// All three entries have to go. One left behind would make a later add under the same id fail
    /// as already existing.
    /// </summary>
    public void RemoveMonsterInNetMode(int objID)
    {
        RemoveMonsterEntityInNetMode(objID);
        RemoveMonsterRemoteController(objID);
        RemoveMonsterInfoInNetMode(objID);
    }

    public void RemoveMonsterInSingleMode(int objID)
    {
        RemoveMonsterEntityInSingleMode(objID);
        RemoveMonsterInfoInSingleMode(objID);
        RemoveMonsterController(objID);
    }

    public void RemoveMonsterInfoInNetMode(int objID) => _net.RemoveRecord(objID);

    public void RemoveMonsterInfoInSingleMode(int objID) => _single.RemoveRecord(objID);

    public void RemoveMonsterEntityInNetMode(int objID) => _net.RemoveBody(objID);

    public void RemoveMonsterEntityInSingleMode(int objID) => _single.RemoveBody(objID);

    /// <summary>
    /// The alert's text says that escort carts have no such controller at present, so a miss is
    /// expected for them and is not logged as an error.
    /// </summary>
    public void RemoveMonsterRemoteController(int objID)
    {
        if (!_net.Controllers.Remove(objID))
        {
            LogManager.LogAlertDebug($"The monsterCtrl is not existed(镖车目前没有MonsterControlRemote). objID:{objID}");
        }
    }

    public void RemoveMonsterController(int objID) =>
        Require.Done(_single.Controllers.Remove(objID), "The monsterController is not existed. objID:", objID);

    /// <summary>Tells the wave that the monster's trigger area has one less. The registries stay as they are.</summary>
    public void RemoveMonsterInSingleModeForTriggerArea(int objID)
    {
        // Needs the record to be registered still. After RemoveMonsterInfoInSingleMode the area is
        // no longer known, and the wave would not be told.
        var record = _single.Records.GetValueOrDefault(objID);
        if (Require.Hoped(record, $"'_singleModeMonsterInfoDict' does not contain the monster: {objID}", "MonsterProxy.RemoveMonsterInSingleModeForTriggerArea"))
        {
            RemoveMonsterInSingleModeForTriggerArea(record.BasicInfo);
        }
    }

    public void RemoveMonsterInSingleModeForTriggerArea(MonsterBasicInfo? monsterBasicInfo)
    {
        if (monsterBasicInfo is null)
        {
            LogManager.LogAlertDebug("'monsterBasicInfo' is null.", "MonsterProxy.RemoveMonsterInSingleModeForTriggerArea");
        }
        else if (monsterBasicInfo.TriggerAreaID >= 1)
        {
            // A monster of area 3 sends 3 to the wave. Area 0 stands for none and never gets here.
            AppFacade.Instance.SendNotification(NotiConst.WAVE, monsterBasicInfo.TriggerAreaID, "RemoveTriggerAreaMonster");
        }
    }

    /// <summary>
    /// Forgets the monsters and the creation queue; the adding list stays. It empties both sets,
    /// since the mode is that of the next map already when the last one is cleared.
    /// </summary>
    public void ClearMonster()
    {
        // Without a mode everything stays, the creation queue included.
        if (IsSingleMode is not { } single)
        {
            return;
        }

        // Single mode clears even an empty set, which puts the index back to 1. In net mode this
        // happens only if records are left over; with none left, the index keeps its value.
        if (single || _single.Records.Count > 0)
        {
            ClearSingleMode();
        }

        _net.Clear();
        ClearAddMonsterDelayQueue();
    }

    /// <summary>
    /// Works on the single-mode set alone. The monsters stay registered, and a null entry is
    /// reported and skipped.
    /// </summary>
    public void StopAllMonsterAI()
    {
        foreach (var (objID, monster) in _single.Bodies)
        {
            if (Require.Hoped(monster, $"'monsters' is null. objID: {objID}", "MonsterProxy.GetAllMonsterInSingleMode"))
            {
                monster.SetAI(false);
            }
        }
    }

    private void ClearSingleMode()
    {
        _single.Clear();
        ResetSingleModeMonsterIndex();
    }
}
