/*
 * Holds the map's gatherables by object ID, and a queue for those whose body is still to be made.
 * AddGather with a record feeds the queue, whose callback sends the record on as a
 * CreateGatherInstance notification; AddGather with a finished Gather enters it in the dictionary
 * that the lookups read. The adding marks live in the queue, not in the dictionary, so an ID can
 * be marked while GatherIsExisted is still false.
 */
using System.Diagnostics.CodeAnalysis;

namespace Client.Monsters;

/// <summary>The gatherables of the map, and those that wait for their turn to appear.</summary>
public sealed class GatherProxy : BaseProxy
{
    public new const string NAME = "GatherProxy";

    private readonly Dictionary<int, Gather> _gatherables = [];
    private readonly SpawnQueue _queue;

    public GatherProxy() : base(NAME) => _queue = new(
        MonsterConst.ADD_GATHER_DELAY, record => AppFacade.Instance.SendNotification(NotiConst.GATHER, record, "CreateGatherInstance"), "_addGatherTimer is -1.");

    /// <summary>
    /// Only forgets the entries. Nodes that should go back to the pool need ClearGather first,
    /// because afterwards the dictionary no longer leads to them.
    /// </summary>
    public override void OnClear()
    {
        _gatherables.Clear();
        _queue.Reset();
    }

    public void AddGatherAdding(int id) => _queue.StartAdding(id);

    public void RemoveGatherAdding(int id) => _queue.StopAdding(id);

    public bool GatherIsAdding(int id) => _queue.IsAdding(id);

    /// <inheritdoc cref="SpawnQueue.IsUnderWay"/>
    public bool IsUnderWay(int id) => _queue.IsUnderWay(id);

    /// <summary>Queues its creation.</summary>
    public void AddGather(int id, MonsterBasicInfo? monsterBasicInfo)
    {
        if (Require.That(monsterBasicInfo, $"AddGather failed. monsterBasicInfo is null. gatherObjID:{id}"))
        {
            _queue.Enqueue(monsterBasicInfo);
        }
        else
        {
            // With no record there is nothing to queue, so the mark for this ID is withdrawn along
            // with it.
            RemoveGatherAdding(id);
        }
    }

    /// <summary>
    /// TryAdd keeps the first entry when the ID is taken; the false result goes to Require.Done
    /// with the message.
    /// </summary>
    public void AddGather(int id, Gather gather) => Require.Done(_gatherables.TryAdd(id, gather), "The gather is already existed. objID:", id);

    public void RemoveGather(int id) => Require.Done(_gatherables.Remove(id), "The gather is not existed. objID:", id);

    public bool GatherIsExisted(int id) => _gatherables.ContainsKey(id);

    public bool GetGather(int id, [NotNullWhen(true)] out Gather? gather) => _gatherables.TryGetValue(id, out gather);

    public bool IsGather(int id, [NotNullWhen(true)] out Gather? gather) => GetGather(id, out gather);

    public Gather? GetGather(Node? gatherGO)
    {
        foreach (var gather in _gatherables.Values)
        {
            // A match on the node alone is not enough: an entry that is no longer alive is passed
            // over.
            if (gather.IsAlive() && gather.Node == gatherGO)
            {
                return gather;
            }
        }

        return null;
    }

    public bool ContainsGather(Node? gatherGO) => GetGather(gatherGO) is not null;

    public List<Gather> GetGatherList() =>
        [.. _gatherables.Where(entry => Require.That(entry.Value, $"gather is null. objID:{entry.Key}")).Select(entry => entry.Value)];

    public int GetGatherCount() => _gatherables.Count;

    public string GetGatherName(int id)
    {
        var gather = _gatherables.GetValueOrDefault(id);
        // An unknown ID, a missing table row and a row without a name come out alike as "".
        return Require.Hoped(gather, $"gather is null. objID:{id}") ? MetaDataManager.Instance.GetMonsterMetaData(gather.MetaID)?.name ?? "" : "";
    }

    /// <summary>By distance on the ground. The later one wins a tie.</summary>
    public Node? GetNearestGather(Vector3 position, int metaID)
    {
        (Node? nearest, float least, int i) = (null, float.PositiveInfinity, 0);
        foreach (var gather in _gatherables.Values)
        {
            // Squares sort in the same order as distances, so no root is taken. With squares of 9,
            // 4 and 4 the second entry replaces the first, and the third replaces the second. The
            // distance is worked out only for entries of the wanted metaID.
            if (Require.Hoped(gather, $"'gatherActor' is null. i: {i}", "GatherProxy.GetNearestGather") && gather.MetaID == metaID
                && GeoUtil.GetDistanceSQR(position, gather.Transform.Position, ignoreVeticalOffset: true) is var distance && distance <= least)
            {
                (nearest, least) = (gather.Node, distance);
            }

            i++;
        }

        return nearest;
    }

    /// <summary>Gives all back to the pool. The adding list stays.</summary>
    public void ClearGather()
    {
        foreach (var (id, gather) in _gatherables)
        {
            if (Require.Hoped(gather, $"gather is null. objID:{id}"))
            {
                ObjectPoolUtil.Despawn(gather.Node, NpcConst.GATHER);
            }
        }

        _gatherables.Clear();
        _queue.Clear();
    }
}
