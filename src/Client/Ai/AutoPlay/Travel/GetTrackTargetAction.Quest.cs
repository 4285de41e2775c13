/*
 * Leads the player along the tracked quest. ChooseForQuest makes the full choice: TravelFor if the
 * quest lies on another map, otherwise a walk to the place or straight to the target. RefreshQuest
 * only aims again at a target on the same map and never travels. Both rely on GoToQuestTarget,
 * which finds the NPC, monster or gathering object and starts the walk to it.
 */
namespace Client.Ai;

// A quest link: to its map, to its place, and there to its target.
public sealed partial class GetTrackTargetAction
{
    private const float AtThePlace = 1;

    // Whoever comes later halts beside those who stand there already.
    private const float BesideOthers = 3;

    private void ChooseForQuest(Player master, MapProxy map)
    {
        if (TrackedQuest.Require() is not { } quest)
        {
            return;
        }

        var place = quest.TargetPosition;
        // The order of the cases matters. Unknown kinds go first, then an NPC quest without a
        // wave, then quests on another map. Past the NPC and USE_ITEM cases, only MONSTER and
        // GATHER on the right map are left.
        switch (quest.Kind)
        {
            case not (QuestHrefType.NPC or QuestHrefType.MONSTER or QuestHrefType.GATHER or QuestHrefType.USE_ITEM):
                TrackedQuest.AlertUnknownKind(quest);
                break;
            case QuestHrefType.NPC when map.Wave is null:
                LogManager.LogError("curWave is null.");
                break;
            case var _ when quest.CopyMetaID != map.CopyMetaID:
                TravelFor(quest, master, map);
                break;
            case QuestHrefType.NPC:
                // The wave cannot be null here, since the second case has caught that for NPC
                // quests.
                ChooseNpc(quest, master, map.Wave!);
                break;
            case QuestHrefType.USE_ITEM:
                ChooseItemPlace(quest, master);
                break;
            // Monsters and gathering objects are looked for only at the place itself; until then
            // the player walks there.
            case var _ when !IsThere(master, place):
                GoTo(master, place);
                break;
            // The search happens in this condition. If it succeeds, the walk has already started,
            // no case matches, and the switch ends without doing more.
            case var kind when !GoToQuestTarget(quest, master):
                LogManager.LogAlertDebug(kind == QuestHrefType.MONSTER
                    ? $"Can not find the monster: monsterKindID{quest.TargetID}"
                    : $"Can not find the 'gather'. gatherMetaID:{quest.TargetID}");

                // Whoever waits here may have to make room for others.
                master.TrackPosition = place;
                Stop();
                break;
        }
    }

    /// <summary>
    /// How near is near enough depends on the room at the place. From 2 m away, the player walks on
    /// to a free place (limit 1) but has arrived at a taken one (limit 3).
    /// </summary>
    private static bool IsThere(Player master, Vector3 place) =>
        GeoUtil.IsNearDst(master.Transform.Position, place, ElbowRoom.IsFree(master, place) ? AtThePlace : BesideOthers);

    private void RefreshQuest(Player master, MapProxy map)
    {
        switch (ProxyUtil.QuestProxy?.TrackQuestParam)
        {
            case null:
                LogManager.LogAlertDebug("'trackQuestParam' is not inited.");
                break;
            case { Kind: QuestHrefType.USE_ITEM }:
                break;
            case { Kind: not (QuestHrefType.NPC or QuestHrefType.MONSTER or QuestHrefType.GATHER) } quest:
                TrackedQuest.AlertUnknownKind(quest);
                break;
            // The result is ignored: if no target is in sight, the present goal stays. The cases
            // below differ only in what they log.
            case var quest when quest.CopyMetaID == map.CopyMetaID:
                GoToQuestTarget(quest, master);
                break;
            case { Kind: QuestHrefType.NPC } quest:
                LogManager.LogAlertDebug($"The target NPC({quest.TargetID}) is not in current copy. copyMetaID:{quest.CopyMetaID}.");
                break;
            case { Kind: QuestHrefType.MONSTER } quest:
                LogManager.LogAlertDebug($"The target Monster({quest.TargetID}) is not in current copy. copyMetaID:{quest.CopyMetaID}.");
                break;
            case var quest:
                LogManager.LogAlertDebug($"The gather({quest.TargetID}) is not in current copy. copyMetaID:{quest.CopyMetaID}.");
                break;
        }
    }

    /// <summary>False when none is in sight.</summary>
    private bool GoToQuestTarget(TrackQuestParam quest, Player master)
    {
        var from = master.Transform.Position;
        // The last arm takes any other kind for GATHER, so callers must sort out USE_ITEM and
        // unknown kinds beforehand. A missing proxy gives null, just like a target out of sight.
        var target = quest.Kind switch
        {
            QuestHrefType.NPC => ProxyUtil.NpcProxy?.GetNpcByMetaID(quest.TargetID)?.Node,
            QuestHrefType.MONSTER => ProxyUtil.MonsterProxy?.GetNearestMonsterGO(from, quest.TargetID),
            _ => ProxyUtil.GatherProxy?.GetNearestGather(from, quest.TargetID),
        };
        if (target is null)
        {
            return false;
        }

        if (quest.Kind == QuestHrefType.GATHER)
        {
            master.GatherTargetGO = target;
        }

        GoTo(master, target);
        return true;
    }

    private void ChooseNpc(TrackQuestParam quest, Player master, Wave wave)
    {
        if (GoToQuestTarget(quest, master))
        {
            return;
        }

        // An NPC that is not in sight may still have a point in the wave, and the player walks
        // there instead. A point with npcDataId 0 counts as none.
        if (wave.GetNpcPointByNpcID(quest.TargetID) is { npcDataId: >= 1 } point)
        {
            GoTo(master, point.position.ToVector3());
        }
        else
        {
            LogManager.LogAlertDebug($"Can not find the 'npcActor'. targetNPCID: {quest.TargetID}");
            Stop();
        }
    }

    private void ChooseItemPlace(TrackQuestParam quest, Player master)
    {
        var place = quest.TargetPosition;
        // Sampled before the test, so that arrival is judged by the same point to which the player
        // is sent.
        NavMeshUtil.SamplePosition(ref place);
        if (IsThere(master, place))
        {
            TrackedQuest.AskToUseItem(quest);
        }
        else
        {
            GoTo(master, place);
        }
    }

    private void TravelFor(TrackQuestParam quest, Player master, MapProxy map)
    {
        // INSTANT travels at once, and TRANSFER_POINT walks to the point that leads to the quest's
        // map. Any other type is only logged, and the player stays.
        if ((TransferType)quest.TransferType == TransferType.INSTANT)
        {
            Travel();
        }
        else if ((TransferType)quest.TransferType != TransferType.TRANSFER_POINT)
        {
            LogManager.LogError($"Invalid transferType: {quest.TransferType}");
        }
        else if (map.Wave is not { } wave)
        {
            LogManager.LogError($"curWave is null. copyMetaID:{map.CopyMetaID}");
        }
        else if (Routes.TransferPointTo(wave, quest.CopyMetaID) is { } point)
        {
            GoTo(master, point);
        }
        else
        {
            // The player has gone to a map from which no way leads there.
            LogManager.LogAlert($"Can not find the correct transfer point. cur copyMetaID:{map.CopyMetaID}; target CopyMetaID:{quest.CopyMetaID}.");
            // Travel serves as the way out here, although the quest asks for a transfer point;
            // otherwise the player would be stuck on this map.
            Travel();
        }
    }
}
