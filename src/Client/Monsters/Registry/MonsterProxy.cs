/*
 * Takes in announced monsters and leads them to the creation of a body. HandleMessage passes an
 * announcement to AddMonster, which sends gatherables to the GatherProxy and the rest to Accept.
 * Accept marks the id as adding, requests the animator description and builds the record; the
 * other AddMonster registers that in the set of the current mode and queues it. On a later timer
 * tick the queue calls Create, which sends the notification to make the body. Both modes share the
 * one queue and its adding list.
 */
using System.Text.Json;
using Engine.Content;
using message;
using Message;

namespace Client.Monsters;

/// <summary>
/// Every monster that the client knows, in two sets: those that the server drives (net mode), and those of a single-player copy,
/// which think for themselves (single mode). This file takes in what the server announces.
/// </summary>
public sealed partial class MonsterProxy : BaseProxy
{
    public new const string NAME = "MonsterProxy";

    /// <summary>
    /// Keyed by the monster's meta id, not its object id, so all of a kind share one description.
    /// They are kept until OnClear.
    /// </summary>
    private readonly Dictionary<int, MonsterAnimatorController> _animatorDescriptions = [];
    private readonly SpawnQueue _queue;
    private readonly MonsterSet _net;
    private readonly MonsterSet _single;

    public MonsterProxy() : base(NAME)
    {
        // Both sets get MonsterIsAdding as a delegate, to tell a monster that is still on its way
        // from one that is missing when they log.
        _queue = new(MonsterConst.ADD_MONSTER_DELAY, Create, "AddMonster failed. _addMonsterTimer is -1.");
        (_net, _single) = (new("Net", isLocal: false, MonsterIsAdding), new("Single", isLocal: true, MonsterIsAdding));
    }

    // Null without a map model: then neither set is meant.
    private static bool? IsSingleMode => ProxyUtil.MapProxy?.IsSingleCopy;

    /// <summary>
    /// The set for the current mode, worked out anew at each call; null without a map model, so
    /// callers must allow for that.
    /// </summary>
    private MonsterSet? Present => IsSingleMode is { } single ? single ? _single : _net : null;

    public override void OnClear()
    {
        ClearSingleMode();
        _net.Clear();
        _animatorDescriptions.Clear();
        _moving.Clear();
        // Reset and not Clear, so that the adding list is emptied too and MonsterIsAdding is false
        // for every id afterwards.
        _queue.Reset();
    }

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_AddMonster:
                AddMonster(msgData as S2C_AddMonster);
                break;
            case MessageCode.S2C_ReadyForSkill:
                ReadyForSkill(msgData as S2C_ReadyForSkill);
                break;
            default:
                LogManager.LogError($"Invalid msg code: {msgCode}.");
                break;
        }
    }

    /// <summary>Gatherables come by the same message, and are passed on.</summary>
    public void AddMonster(S2C_AddMonster? msgData)
    {
        if (!Require.That(msgData, "AddMonster failed. msgData is null."))
        {
            return;
        }

        int id = (int)msgData.monsterID;
        // Nothing has been marked as adding yet, so leaving here needs no undoing.
        if (!Require.That(msgData.monsterInfo, $"AddMonster failed. msgMonsterInfo is null. monsterObjID:{id}")
            || MetaDataManager.Instance.GetMonsterMetaData(msgData.monsterInfo.monsterMetaId) is not { } row)
        {
            return;
        }

        // Sorted out before the queue is asked, because gatherables have their own adding list in
        // the GatherProxy.
        if ((MonsterType)row.Type is MonsterType.QUEST_GATHER or MonsterType.COMMON_GATHER or MonsterType.FLAG_GATHER)
        {
            AddGather(id, msgData.monsterInfo, row);
        }
        else if (_queue.IsUnderWay(id))
        {
            // A repeat is refused only while the first is under way. An id left over from before a
            // clear belongs to an older generation and is accepted again.
            LogManager.LogError($"AddMonster failed. The monster is already adding now. objID:{id}");
        }
        else
        {
            Accept(id, msgData.monsterInfo, row);
        }
    }

    /// <summary>Registers the record in the set of the current mode, and queues its creation.</summary>
    public void AddMonster(int monsterObjID, MonsterInfo? monsterInfo)
    {
        if (!Require.That(monsterInfo, $"AddMonster failed. monsterInfo is null. monsterObjID:{monsterObjID}")
            || !Require.That(monsterInfo.BasicInfo, $"AddMonster failed. monsterBasicInfo is null. monsterObjID:{monsterObjID}"))
        {
            // Every refusal takes the mark off again; otherwise the id would count as under way
            // and its next announcement would be turned away.
            RemoveMonsterAdding(monsterObjID);
        }
        else if (IsSingleMode is { } single)
        {
            if (single ? AddMonsterInSingleMode(monsterObjID, monsterInfo) : AddMonsterInfoInNetMode(monsterObjID, monsterInfo))
            {
                // Queued only after it is registered, since IsAwaited compares a waiting record
                // with the registered one.
                _queue.Enqueue(monsterInfo.BasicInfo);
            }
            else
            {
                RemoveMonsterAdding(monsterObjID);
            }
        }
    }

    public void AddMonsterAdding(int monsterObjID) => _queue.StartAdding(monsterObjID);

    /// <summary>
    /// Also true for an id that ClearAddMonsterDelayQueue has left behind, which makes it fit for
    /// choosing a log text but not for refusing an announcement.
    /// </summary>
    public bool MonsterIsAdding(int monsterObjID) => _queue.IsAdding(monsterObjID);

    /// <summary>
    /// Only the mark goes. A record that is already queued stays there and is still let out at its
    /// tick, but IsAwaited is then false for it.
    /// </summary>
    public void RemoveMonsterAdding(int monsterObjID) => _queue.StopAdding(monsterObjID);

    /// <summary>
    /// Whether this very record still waits for its body. It does not after a removal or a clear,
    /// even if the server has announced the same id anew.
    /// </summary>
    public bool IsAwaited(MonsterBasicInfo basicInfo) => _queue.IsUnderWay(basicInfo.ObjID) && GetMonsterBasicInfo(basicInfo.ObjID, false) == basicInfo;

    /// <inheritdoc cref="SpawnQueue.Pause"/>
    public void ClearAllTimer() => _queue.Pause();

    /// <summary>
    /// Ids stay in the adding list but become outdated: if 7 was added in generation 0, this raises
    /// the generation to 1, so MonsterIsAdding(7) stays true while IsUnderWay(7) turns false.
    /// </summary>
    public void ClearAddMonsterDelayQueue() => _queue.Clear();

    /// <summary>
    /// Null while the text is still loading, if it could not be read, or if the kind has no skills
    /// and none was requested.
    /// </summary>
    public MonsterAnimatorController? GetMonsterAnimatorController(int monsterMetaID) => _animatorDescriptions.GetValueOrDefault(monsterMetaID);

    public void AddMonsterAnimatorController(int monsterMetaID, MonsterAnimatorController monsterAnimatorController)
    {
        // Two of a kind announced before the first text has come each ask for it; the first
        // description stays and the second is logged and dropped.
        if (!_animatorDescriptions.TryAdd(monsterMetaID, monsterAnimatorController))
        {
            LogManager.LogAlertDebug($"The monsterAnimatorController is already existed. monsterMetaID:{monsterMetaID}");
        }
    }

    /// <summary>
    /// Replaces the dictionary instead of adding to it. Unlike ReadAnimatorDescription, it lets a
    /// JsonException through to the caller.
    /// </summary>
    public void ParseMetaData<TKey, TValue>(ref Dictionary<TKey, TValue>? dict, string textSrc) where TKey : notnull =>
        dict = Json.Read<Dictionary<TKey, TValue>>(textSrc);

    /// <summary>
    /// A code registered here also needs its case in HandleMessage, or it ends in the error for
    /// invalid codes.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_AddMonster, typeof(S2C_AddMonster));
        RegisterProto(MessageCode.S2C_ReadyForSkill, typeof(S2C_ReadyForSkill));
    }

    private static void AddGather(int id, XMonsterInfo announced, MonsterMetaData row)
    {
        if (ProxyUtil.GatherProxy is not { } gatherables)
        {
            return;
        }

        if (gatherables.IsUnderWay(id))
        {
            LogManager.LogError($"AddGather failed. The gather is already adding now. monsterObjID:{id}");
            return;
        }

        // Built before the id is marked, so a failure leaves no mark to take back.
        var basicInfo = MonsterUtil.GetBasicInfo(id, announced);
        if (Require.That(basicInfo, $"AddGather failed. gatherBasicInfo is null. monsterObjID:{id}"))
        {
            gatherables.AddGatherAdding(id);
            gatherables.AddGather(id, basicInfo);
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddMonster</color>. monsterObjID:{id}; monsterMetaID:{row.ID}; monsterName:{row.name}.",
                "AddMonster");
        }
    }

    /// <summary>
    /// Null if any part can't be built; Accept then takes the adding mark off.
    /// </summary>
    private static MonsterInfo? BuildRecords(int id, XMonsterInfo announced, MonsterMetaData row)
    {
        var basicInfo = MonsterUtil.GetBasicInfo(id, announced);
        var attributes = MonsterUtil.GetAttributeInfo(announced.attrInfo);
        if (!Require.That(basicInfo, $"AddMonster failed. monsterBasicInfo is null. monsterObjID:{id}")
            || !Require.That(attributes, $"AddMonster failed monsterAttributeInfo is null. monsterMetaID:{row.ID}"))
        {
            return null;
        }

        basicInfo.CurHP = attributes.GetAttributeFinalValueByType(AttributeType.CUR_HP);
        if (basicInfo.CurHP <= 0)
        {
            LogManager.LogAlertDebug($"AddMonster. curHP <= 0. monsterMetaID:{row.ID} monsterObjID:{id}");
            // A monster announced with 0 or less starts with 1, so that it doesn't enter as dead.
            // Only the basic info is raised; the CUR_HP attribute keeps its value.
            basicInfo.CurHP = 1;
        }

        // Skills come from the kind's meta id, not from the announcement.
        var skills = MonsterUtil.GetSkillInfo(row.ID);
        if (!Require.That(skills, $"AddMonster failed. monsterSkillInfo is null. monsterMetaID:{row.ID}"))
        {
            return null;
        }

        LogManager.LogDebug(
            $"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddMonster</color>. monsterObjID:{id}; monsterMetaID:{row.ID}; monsterName:{row.name}; masterGUID:{announced.masterId}; masterName:{announced.masterName}; curHP:{basicInfo.CurHP}.",
            "AddMonster");
        return new MonsterInfo(basicInfo, attributes, skills);
    }

    private void Accept(int id, XMonsterInfo announced, MonsterMetaData row)
    {
        AddMonsterAdding(id);
        // The description is requested but not waited for, so the record may be registered and
        // queued before the text arrives.
        if (!RequestAnimatorDescription(row))
        {
            return;
        }

        if (BuildRecords(id, announced, row) is { } monsterInfo)
        {
            AddMonster(id, monsterInfo);
        }
        else
        {
            RemoveMonsterAdding(id);
        }
    }

    // False when one is needed and can't even be asked for.
    private bool RequestAnimatorDescription(MonsterMetaData row)
    {
        // Only a kind with skills of either sort needs a description, and a null list counts as
        // none. One that is already held is not loaded again.
        if (row is not ({ Skill.Count: > 0 } or { conditionSkill.Count: > 0 }) || _animatorDescriptions.ContainsKey(row.ID))
        {
            return true;
        }

        var resources = ManagerUtil.ResourceManager;
        resources?.LoadText("MonsterAnimatorController", $"{row.ID}", text => ReadAnimatorDescription(row.ID, text.Text));
        return resources is not null;
    }

    /// <summary>
    /// If the text is unreadable or yields null, nothing is stored, so the next announcement of
    /// this kind asks for it again.
    /// </summary>
    private void ReadAnimatorDescription(int monsterMetaID, string text)
    {
        try
        {
            if (Json.Read<MonsterAnimatorController>(text) is { } description)
            {
                AddMonsterAnimatorController(monsterMetaID, description);
            }
        }
        catch (JsonException fault)
        {
            LogManager.LogError($"The monsterAnimatorController can not be read. monsterMetaID:{monsterMetaID}; {fault.Message}");
        }
    }

    private void Create(MonsterBasicInfo basicInfo)
    {
        // The mode is read when the record is let out, not when it was queued.
        if (IsSingleMode is { } single)
        {
            AppFacade.Instance.SendNotification(NotiConst.MONSTER, basicInfo, single ? "CreateMonsterInstanceInSingleMode" : "CreateMonsterInstanceInNetMode");
        }
    }
}
