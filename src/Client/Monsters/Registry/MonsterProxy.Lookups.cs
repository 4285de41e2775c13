/*
 * Answers questions about registered monsters from two sets, _single and _net. The general lookups
 * go through Present, which can be null, and then answer null; the controller and escort lookups
 * are tied to one set whatever the mode. Bodies, records and controllers are stored apart, so an
 * id can have a record and yet no body. Node and transform come from the body, while name, owner
 * and table row come from the record's basic info.
 */
namespace Client.Monsters;

// Questions by object id, and lists. A destroyed monster counts as missing.
public sealed partial class MonsterProxy
{
    public Monster? GetMonster(int objID, bool showLog) => Present?.FindBody(objID, showLog);

    public Monster? GetMonsterInSingleMode(int objID, bool showLog) => _single.FindBody(objID, showLog);

    public Monster? GetMonsterInNetMode(int objID, bool showLog) => _net.FindBody(objID, showLog);

    public Node? GetMonsterGO(int objID) => GetMonster(objID, true)?.Node;

    public Transform? GetMonsterTF(int objID, bool showLog) => GetMonster(objID, showLog)?.Transform;

    public MonsterInfo? GetMonsterInfo(int objID) => Present?.FindRecord(objID);

    public MonsterInfo? GetMonsterInfoInSingleMode(int objID) => _single.FindRecord(objID);

    public MonsterInfo? GetMonsterInfoInNetMode(int objID) => _net.FindRecord(objID);

    public MonsterBasicInfo? GetMonsterBasicInfo(int objID, bool showLog) => Present?.FindBasicInfo(objID, showLog);

    public MonsterBasicInfo? GetMonsterBasicInfoInSingleMode(int objID, bool showLog) => _single.FindBasicInfo(objID, showLog);

    public MonsterBasicInfo? GetMonsterBasicInfoInNetMode(int objID, bool showLog) => _net.FindBasicInfo(objID, showLog);

    /// <summary>
    /// An unknown monster gives null without a report from this method; showLog concerns a known
    /// one that lacks attributes. The AttributeInfo getter raises its own alert for a missing part,
    /// whatever showLog says.
    /// </summary>
    public EntityAttributeInfo? GetAttributeInfo(int objID, bool showLog)
    {
        var record = GetMonsterInfo(objID);
        if (record is not null && showLog)
        {
            Require.That(record.AttributeInfo, $"attributeInfo is null. objID:{objID}");
        }

        return record?.AttributeInfo;
    }

    /// <summary>
    /// The record is checked before its skills, so the log tells an unknown monster from one
    /// without skills.
    /// </summary>
    public EntitySkillInfo? GetMonsterSkillInfo(int objID)
    {
        var record = GetMonsterInfo(objID);
        return Require.Hoped(record, $"GetMonsterSkillInfo failed. monsterInfo is null. objID:{objID}")
            && Require.Hoped(record.SkillInfo, $"GetMonsterSkillInfo failed. skillInfo is null. objID:{objID}") ? record.SkillInfo : null;
    }

    /// <summary>
    /// The record is looked up with logging off. With showLog, one message covers both a missing
    /// record and a record without a name.
    /// </summary>
    public string? GetMonsterName(int objID, bool showLog)
    {
        string? name = GetMonsterBasicInfo(objID, false)?.Name;
        if (showLog)
        {
            Require.That(name, $"monsterName is null. objID:{objID}");
        }

        return name;
    }

    /// <summary>
    /// Never null: a missing name is reported and comes back as an empty string.
    /// </summary>
    public string GetMonsterNameInNetMode(int objID)
    {
        string? name = GetMonsterBasicInfoInNetMode(objID, false)?.Name;
        return Require.Hoped(name, $"Can not find the 'monsterName. '{objID}", "MonsterProxy.GetMonsterNameByID") ? name : "";
    }

    /// <summary>
    /// The object id leads to the record, and the record's MetaID to the table row. Null when
    /// either step finds nothing.
    /// </summary>
    public MonsterMetaData? GetMonsterMetaData(int objID) =>
        GetMonsterBasicInfo(objID, true) is { } basicInfo ? MetaDataManager.Instance.GetMonsterMetaData(basicInfo.MetaID) : null;

    /// <summary>
    /// The cast gives null for a controller of another type, so null does not prove that the id has
    /// none.
    /// </summary>
    public MonsterRemoteController? GetMonsterRemoteController(int objID) => _net.Controllers.GetValueOrDefault(objID).Alive() as MonsterRemoteController;

    public MonsterController? GetMonsterController(int objID) => _single.Controllers.GetValueOrDefault(objID).Alive();

    /// <summary>
    /// Counts the entries, so a destroyed monster that has not been removed still counts, though
    /// GetMonster treats it as missing.
    /// </summary>
    public int GetMonsterCountInNetMode() => _net.Bodies.Count;

    public List<Monster>? GetAllMonster() => Present?.ListBodies();

    public List<Monster> GetAllMonsterInSingleMode() => _single.ListBodies();

    public List<Monster> GetAllMonsterInNetMode() => _net.ListBodies();

    /// <summary>
    /// Null records are reported and left out. The result is a new list, so monsters can be removed
    /// from the set while a caller walks through it.
    /// </summary>
    public List<MonsterInfo> GetAllMonsterInfoInSingleMode() =>
        [.. _single.Records.Where(entry => Require.Hoped(entry.Value, $"'monsterInfo' is null. objID: {entry.Key}", "MonsterProxy.GetAllMonsterInSingleMode")).Select(entry => entry.Value)];

    /// <summary>The living of one kind; 0 stands for any.</summary>
    public List<MonsterInfo> GetValidMonsterInfoListInNetMode(int monsterKindID) => _net.Select(monsterKindID, []);

    /// <summary>Those of one kind, dead or alive; 0 stands for any.</summary>
    public List<MonsterInfo> GetValidMonsterInfoListInSingleMode(int monsterKindID) => _single.Select(monsterKindID, []);

    /// <summary>The local player's cart.</summary>
    public Node? GetEscortTarget()
    {
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master)
        {
            return null;
        }

        foreach (var (objID, monster) in _net.Bodies)
        {
            // A monster without a record gives a null owner here, which equals no GUID, so it is
            // passed over. The first living match ends the search.
            if (monster.IsAlive() && GetMonsterBasicInfoInNetMode(objID, false)?.MasterGUID == master.GUID)
            {
                return monster.Node;
            }
        }

        return null;
    }

    /// <summary>
    /// Goes by the records, so it also finds a cart that has no body, which GetEscortTarget cannot.
    /// The guid has to be that of an owner: monsters without one carry 0, so a search for 0 would
    /// return the first of those.
    /// </summary>
    public MonsterBasicInfo? GetEscortBasicInfo(long guid, bool showLog)
    {
        foreach (var (objID, record) in _net.Records)
        {
            if (Require.That(record, $"monsterInfo is null. monsterObjID:{objID}")
                && Require.That(record.BasicInfo, $"monsterBasicInfo is null. monsterObjID:{objID}") && record.BasicInfo.MasterGUID == guid)
            {
                return record.BasicInfo;
            }
        }

        return null;
    }
}
