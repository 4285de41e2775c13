namespace Client.Monsters;

/// <summary>The monsters of one mode, by object id. A duplicate never replaces the first entry.</summary>
/// <param name="isLocal">They are this client's own business, so that a missing one is an error and not just late.</param>
internal sealed class MonsterSet(string mode, bool isLocal, Func<int, bool> isAdding)
{
    public Dictionary<int, MonsterInfo> Records { get; } = [];

    public Dictionary<int, Monster> Bodies { get; } = [];

    public Dictionary<int, MonsterController> Controllers { get; } = [];

    /// <summary>A destroyed one counts as missing.</summary>
    public Monster? FindBody(int objID, bool showLog)
    {
        var monster = Bodies.GetValueOrDefault(objID).Alive();
        if (monster is not null || !showLog)
        {
            return monster;
        }

        if (isAdding(objID))
        {
            LogManager.LogAlertDebug($"GetMonsterIn{mode}Mode failed. The monster is adding now. objID:{objID}");
        }
        else if (isLocal)
        {
            LogManager.LogError($"GetMonsterIn{mode}Mode failed. monster is null. objID:{objID}");
        }
        else
        {
            LogManager.LogAlertDebug($"GetMonsterIn{mode}Mode failed. monster is null. objID:{objID}");
        }

        return null;
    }

    public MonsterInfo? FindRecord(int objID)
    {
        var record = Records.GetValueOrDefault(objID);
        Require.Hoped(record, $"GetMonsterInfoIn{mode}Mode failed. monsterInfo is null. objID:{objID}");
        return record;
    }

    public MonsterBasicInfo? FindBasicInfo(int objID, bool showLog)
    {
        var basicInfo = Records.GetValueOrDefault(objID)?.BasicInfo;
        if (basicInfo is null && showLog && isLocal)
        {
            LogManager.LogError($"GetMonsterBasicInfoIn{mode}Mode failed. basicInfo is null. objID:{objID}");
        }
        else if (basicInfo is null && showLog)
        {
            LogManager.LogAlertDebug($"basicInfo is null. objID:{objID}", "MonsterProxy.GetMonsterInfoInNetMode");
        }

        return basicInfo;
    }

    public List<Monster> ListBodies() => [.. Bodies.Where(entry => isLocal
        ? Require.Hoped(entry.Value, $"'monsters' is null. objID: {entry.Key}")
        : Require.That(entry.Value, $"'monster' is null. objID: {entry.Key}")).Select(entry => entry.Value)];

    /// <summary>Fills the list with those of one kind; 0 stands for any. The dead among the server's monsters are left out.</summary>
    public List<MonsterInfo> Select(int kind, List<MonsterInfo> found)
    {
        found.Clear();
        foreach (var record in Records.Values)
        {
            if (record?.BasicInfo is { } basicInfo)
            {
                if ((isLocal || !basicInfo.IsDead) && (kind == 0 || basicInfo.MetaID == kind))
                {
                    found.Add(record);
                }
            }
            else if (isLocal)
            {
                LogManager.LogAlertDebug(record is null ? "'monsterInfo' is null." : "'basicInfo' is null.", "MonsterProxy.GetNearestMonsterInSingleMode");
            }
        }

        return found;
    }

    public void RemoveBody(int objID) => Require.Done(Bodies.Remove(objID), "The monster is not existed. objID:", objID);

    public void RemoveRecord(int objID)
    {
        if (!Records.Remove(objID, out var record))
        {
            LogManager.LogAlertDebug($"RemoveMonsterInfoIn{mode}Mode failed. The monsterInfo is not existed. objID:{objID}");
        }
        else if (Require.Hoped(record, $"RemoveMonsterInfoIn{mode}Mode failed. monsterInfo is null. objID:{objID}"))
        {
            record.Dtor();
        }
    }

    public void Clear()
    {
        // A record that was only dropped would keep its cool-down timer ticking.
        foreach (var record in Records.Values)
        {
            record.SkillInfo?.Dtor();
        }

        Records.Clear();
        Bodies.Clear();
        Controllers.Clear();
    }
}
