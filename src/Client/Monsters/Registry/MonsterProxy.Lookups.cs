namespace Client.Monsters;

// Questions by object id, and lists. A destroyed monster counts as missing.
public sealed partial class MonsterProxy
{
    public Monster? GetMonster(int objID, bool showLog) => IsSingleMode switch
    {
        true => GetMonsterInSingleMode(objID, showLog),
        false => GetMonsterInNetMode(objID, showLog),
        null => null,
    };

    public Monster? GetMonsterInSingleMode(int objID, bool showLog)
    {
        var monster = _singleMonsters.GetValueOrDefault(objID).Alive();
        if (showLog)
        {
            _ = MonsterIsAdding(objID)
                ? Require.Hoped(monster, $"GetMonsterInSingleMode failed. The monster is adding now. objID:{objID}")
                : Require.That(monster, $"GetMonsterInSingleMode failed. monster is null. objID:{objID}");
        }

        return monster;
    }

    public Monster? GetMonsterInNetMode(int objID, bool showLog)
    {
        var monster = _netMonsters.GetValueOrDefault(objID).Alive();
        if (monster is null && showLog)
        {
            AlertAbsent(objID, "GetMonsterInNetMode failed. The monster is adding now. objID:", "GetMonsterInNetMode failed. monster is null. objID:");
        }

        return monster;
    }

    public Node? GetMonsterGO(int objID) => GetMonster(objID, true)?.Node;

    public Transform? GetMonsterTF(int objID, bool showLog) => GetMonster(objID, showLog)?.Transform;

    public MonsterInfo? GetMonsterInfo(int objID) => IsSingleMode switch
    {
        true => GetMonsterInfoInSingleMode(objID),
        false => GetMonsterInfoInNetMode(objID),
        null => null,
    };

    public MonsterInfo? GetMonsterInfoInSingleMode(int objID)
    {
        var record = _singleRecords.GetValueOrDefault(objID);
        Require.Hoped(record, $"GetMonsterInfoInSingleMode failed. monsterInfo is null. objID:{objID}");
        return record;
    }

    public MonsterInfo? GetMonsterInfoInNetMode(int objID)
    {
        var record = _netRecords.GetValueOrDefault(objID);
        Require.Hoped(record, $"GetMonsterInfoInNetMode failed. monsterInfo is null. objID:{objID}");
        return record;
    }

    public MonsterBasicInfo? GetMonsterBasicInfo(int objID, bool showLog) => IsSingleMode switch
    {
        true => GetMonsterBasicInfoInSingleMode(objID, showLog),
        false => GetMonsterBasicInfoInNetMode(objID, showLog),
        null => null,
    };

    public MonsterBasicInfo? GetMonsterBasicInfoInSingleMode(int objID, bool showLog)
    {
        var basicInfo = _singleRecords.GetValueOrDefault(objID)?.BasicInfo;
        if (showLog)
        {
            Require.That(basicInfo, $"GetMonsterBasicInfoInSingleMode failed. basicInfo is null. objID:{objID}");
        }

        return basicInfo;
    }

    public MonsterBasicInfo? GetMonsterBasicInfoInNetMode(int objID, bool showLog)
    {
        var basicInfo = _netRecords.GetValueOrDefault(objID)?.BasicInfo;
        if (showLog)
        {
            Require.Hoped(basicInfo, $"basicInfo is null. objID:{objID}", "MonsterProxy.GetMonsterInfoInNetMode");
        }

        return basicInfo;
    }

    public EntityAttributeInfo? GetAttributeInfo(int objID, bool showLog)
    {
        var record = GetMonsterInfo(objID);
        if (record is not null && showLog)
        {
            Require.That(record.AttributeInfo, $"attributeInfo is null. objID:{objID}");
        }

        return record?.AttributeInfo;
    }

    public EntitySkillInfo? GetMonsterSkillInfo(int objID)
    {
        var record = GetMonsterInfo(objID);
        return Require.Hoped(record, $"GetMonsterSkillInfo failed. monsterInfo is null. objID:{objID}")
            && Require.Hoped(record.SkillInfo, $"GetMonsterSkillInfo failed. skillInfo is null. objID:{objID}") ? record.SkillInfo : null;
    }

    public string? GetMonsterName(int objID, bool showLog)
    {
        string? name = GetMonsterBasicInfo(objID, false)?.Name;
        if (showLog)
        {
            Require.That(name, $"monsterName is null. objID:{objID}");
        }

        return name;
    }

    public string GetMonsterNameInNetMode(int objID)
    {
        string? name = GetMonsterBasicInfoInNetMode(objID, false)?.Name;
        return Require.Hoped(name, $"Can not find the 'monsterName. '{objID}", "MonsterProxy.GetMonsterNameByID") ? name : "";
    }

    public MonsterMetaData? GetMonsterMetaData(int objID) =>
        GetMonsterBasicInfo(objID, true) is { } basicInfo ? MetaDataManager.Instance.GetMonsterMetaData(basicInfo.MetaID) : null;

    public MonsterRemoteController? GetMonsterRemoteController(int objID) => _remoteControllers.GetValueOrDefault(objID).Alive();

    public MonsterController? GetMonsterController(int objID) => _localControllers.GetValueOrDefault(objID).Alive();

    public int GetMonsterCountInNetMode() => _netMonsters.Count;

    public List<Monster>? GetAllMonster() => IsSingleMode switch
    {
        true => GetAllMonsterInSingleMode(),
        false => GetAllMonsterInNetMode(),
        null => null,
    };

    public List<Monster> GetAllMonsterInSingleMode() =>
        Select(_singleMonsters, static (id, monster) => Require.Hoped(monster, $"'monsters' is null. objID: {id}"));

    public List<Monster> GetAllMonsterInNetMode() =>
        Select(_netMonsters, static (id, monster) => Require.That(monster, $"'monster' is null. objID: {id}"));

    public List<MonsterInfo> GetAllMonsterInfoInSingleMode() => Select(
        _singleRecords, static (id, record) => Require.Hoped(record, $"'monsterInfo' is null. objID: {id}", "MonsterProxy.GetAllMonsterInSingleMode"));

    /// <summary>The living of one kind; 0 stands for any.</summary>
    public List<MonsterInfo> GetValidMonsterInfoListInNetMode(int monsterKindID) => Candidates(single: false, monsterKindID, []);

    /// <summary>Those of one kind, dead or alive; 0 stands for any.</summary>
    public List<MonsterInfo> GetValidMonsterInfoListInSingleMode(int monsterKindID) => Candidates(single: true, monsterKindID, []);

    /// <summary>The local player's cart.</summary>
    public Node? GetEscortTarget()
    {
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master)
        {
            return null;
        }

        foreach (var (objID, monster) in _netMonsters)
        {
            if (monster.IsAlive() && GetMonsterBasicInfoInNetMode(objID, false)?.MasterGUID == master.GUID)
            {
                return monster.Node;
            }
        }

        return null;
    }

    public MonsterBasicInfo? GetEscortBasicInfo(long guid, bool showLog)
    {
        foreach (var (objID, record) in _netRecords)
        {
            if (Require.That(record, $"monsterInfo is null. monsterObjID:{objID}")
                && Require.That(record.BasicInfo, $"monsterBasicInfo is null. monsterObjID:{objID}") && record.BasicInfo.MasterGUID == guid)
            {
                return record.BasicInfo;
            }
        }

        return null;
    }

    private static List<T> Select<T>(Dictionary<int, T> registry, Func<int, T, bool> wanted)
    {
        var found = new List<T>(registry.Count);
        foreach (var (objID, entry) in registry)
        {
            if (wanted(objID, entry))
            {
                found.Add(entry);
            }
        }

        return found;
    }

    private List<MonsterInfo> Candidates(bool single, int kind, List<MonsterInfo> found)
    {
        found.Clear();
        foreach (var record in (single ? _singleRecords : _netRecords).Values)
        {
            if (record?.BasicInfo is { } basicInfo)
            {
                if ((single || !basicInfo.IsDead) && (kind == 0 || basicInfo.MetaID == kind))
                {
                    found.Add(record);
                }
            }
            else if (single)
            {
                LogManager.LogAlertDebug(record is null ? "'monsterInfo' is null." : "'basicInfo' is null.", "MonsterProxy.GetNearestMonsterInSingleMode");
            }
        }

        return found;
    }

    private void AlertAbsent(int objID, string whileAdding, string otherwise) =>
        LogManager.LogAlertDebug($"{(MonsterIsAdding(objID) ? whileAdding : otherwise)}{objID}");
}
