/*
 * Creates a gatherable in two steps around a template load that may end later:
 * CreateGatherInstance checks the request and starts the load, and LoadGatherPrefabDone spawns and
 * registers the body. GatherProxy ties them together with a mark that the object is being added.
 * The mark must be set before CreateGatherInstance runs, is tested again after the load, and is
 * taken away once the object is registered or turned down. Removal undoes the registration and
 * then returns the body to its pool.
 */
using Engine.Content;

namespace Client.Monsters;

/// <summary>Puts gatherables into the scene and takes them out.</summary>
public sealed class GatherCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "CreateGatherInstance":
                CreateGatherInstance(notification.Body as MonsterBasicInfo);
                break;
            case "RemoveGather":
                RemoveGather(notification.Body);
                break;
            case "ClearGather":
                ProxyUtil.GatherProxy?.ClearGather();
                break;
            default:
                LogManager.LogError("invalid notification type:" + notification.Type);
                break;
        }
    }

    private static void RemoveGather(object? param)
    {
        // Needs a boxed int exactly; unlike Convert.ToInt32, the pattern does not accept other
        // number types.
        if (param is not int id)
        {
            LogManager.LogError("param is not int.");
        }
        else if (ProxyUtil.GatherProxy is { } gatherables)
        {
            if (!gatherables.GetGather(id, out var gather))
            {
                LogManager.LogError($"The 'gather' is not existed. gatherObjID: {id}");
            }
            else if (Require.That(gather, $"gather is null. gatherObjID:{id}"))
            {
                // The entry and the announcement go before the body does, so that neither refers
                // to a node that is already back in the pool.
                gatherables.RemoveGather(id);
                MapEntities.Withdraw(id);
                ObjectPoolUtil.Despawn(gather.Node, NpcConst.GATHER);
            }
        }
    }

    private void CreateGatherInstance(MonsterBasicInfo? info)
    {
        if (!Require.That(info, "CreateGatherInstance failed. monsterBasicInfo is null.") || ProxyUtil.GatherProxy is not { } gatherables)
        {
            return;
        }

        // Without the mark the request is not carried out, since the object may have been
        // withdrawn before this command ran.
        if (!gatherables.GatherIsAdding(info.ObjID))
        {
            LogManager.LogAlertDebug($"CreateGatherInstance failed. The gather is not adding now. playerObjID:{info.ObjID}");
        }
        else if (MetaDataManager.Instance.GetMonsterMetaData(info.MetaID) is { } row)
        {
            if (gatherables.GatherIsExisted(info.ObjID))
            {
                LogManager.LogAlertDebug($"The gahter({info.ObjID}) is already existed.");
            }
            else if (row.model?.Split('/') is [var group, var name])
            {
                ResUtil.LoadPrefab(MonsterConst.MONSTER, group, name, loaded => LoadGatherPrefabDone(loaded as Template, info, row));
                // Leaves the mark in place on purpose: the load has only been started, and
                // LoadGatherPrefabDone needs the mark to see whether the object is still wanted.
                return;
            }
            else
            {
                LogManager.LogError($"'gatherModelArray.Length' is not 2. Invalid model. {row.ID}");
            }
        }

        // Reached when no load was started; the mark goes, so that the object does not count as
        // being added any longer.
        gatherables.RemoveGatherAdding(info.ObjID);
    }

    private void LoadGatherPrefabDone(Template? template, MonsterBasicInfo info, MonsterMetaData row)
    {
        if (!Require.That(template, $"Load gather failed. gatherPrefab is null. gatherMetaID:{row.ID}") || ProxyUtil.GatherProxy is not { } gatherables)
        {
            return;
        }

        // The server may have removed it meanwhile, or the map may have been left.
        if (gatherables.IsUnderWay(info.ObjID))
        {
            var position = info.BirthPosition;
            // A birth point off the mesh is only logged; the body is spawned all the same.
            if (!NavMeshUtil.SamplePosition(ref position))
            {
                LogManager.LogAlertDebug($"The 'gather' is not spawned on the NavMesh. {info.ObjID}");
            }

            if (ObjectPoolUtil.Spawn(template, position, Quaternion.Euler(0, info.CurHeading, 0), NpcConst.GATHER) is not { } body)
            {
                return;
            }

            body.Name = MonsterUtil.NodeName(info, row, template.Name);
            Register(gatherables, body, info.ObjID, row);
        }

        // Comes after Register, so the mark covers the whole time until the entry exists. It is
        // also reached if the object is no longer wanted and nothing was spawned.
        gatherables.RemoveGatherAdding(info.ObjID);
    }

    /// <summary>
    /// A body without a Gather component goes straight back to the pool, and nothing is announced.
    /// </summary>
    private void Register(GatherProxy gatherables, Node body, int objID, MonsterMetaData row)
    {
        var gather = body.GetComponent<Gather>();
        if (!Require.That(gather, $"gather is null. gatherGO:{body.Name}"))
        {
            ObjectPoolUtil.Despawn(body, NpcConst.GATHER);
            return;
        }

        (gather.MetaID, gather.ObjID) = (row.ID, objID);
        // Both IDs are set by now. Gather sends them to the quest scripts when tapped, so they
        // must be right before others can find the object.
        gatherables.AddGather(objID, gather);
        SendNotification("AddHealthBar", new HealthBarInfo { entityType = EntityType.MONSTER, entity = gather, targetName = row.name });
        MapEntities.Announce(EntityType.GATHER, objID);
    }
}
