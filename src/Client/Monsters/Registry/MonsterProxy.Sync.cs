/*
 * Applies what the server reports of a monster, found by object id: moves, animator values,
 * skills, knock-back, health and attributes. Reports for the body mostly go through Remote to the
 * remote controller, and one without a controller is logged and dropped. Health and attribute
 * changes are written to the record instead, so they need no controller. Destinations of moves and
 * knock-backs are fitted to the navigation mesh before a controller gets them. SendMonsterDieMsg
 * goes the other way and tells the server of a death.
 */
using message;
using Message;
using Net.Message;

namespace Client.Monsters;

// What the server reports of monsters that exist. Nothing is held back for one that is still queued.
public sealed partial class MonsterProxy
{
    /// <summary>
    /// Compared with a squared distance, so the limit is 10 units: an offset of 6 by 8 gives 36 +
    /// 64 = 100 and still passes, since only more than 100 is refused.
    /// </summary>
    private const float FarthestBeatBackSquared = 100;

    /// <summary>
    /// Changed through SetMonsterIsMoving and SetMonsterIsStopped; SyncMove and SyncStop don't
    /// touch it themselves. OnClear empties it.
    /// </summary>
    private readonly MovingSet _moving = new();

    public void SyncMove(S2C_SyncPos syncPosData)
    {
        int objID = syncPosData.objectID;
        // The ownership test comes first, so that a report on the player's own cart is passed over
        // without a log from Remote. Without an EscortProxy the test is false too, and the move is
        // dropped.
        if (IsServerDriven(objID) && Remote(
            objID, "SyncMove failed. The monster is adding now. objID:", "SyncMove failed.. Can not find the 'monsterRemoteController'. objID: ") is { } remote)
        {
            // Only X and Z are taken from the message; the height starts from where the monster is
            // now, and Move then fits the point to the mesh.
            Move(remote, new Vector3(syncPosData.toX, remote.Transform.Position.Y, syncPosData.toZ), syncPosData.toHeading);
        }
    }

    /// <summary>
    /// A stop is handed on as a last move to the stop position, with the heading to end in. Unlike
    /// SyncMove, it uses the height that the caller gives.
    /// </summary>
    public void SyncStop(int objID, Vector3 stopPos, float heading)
    {
        if (IsServerDriven(objID) && Remote(
            objID, "SyncStop failed. The monster is adding now. objID:", "SyncStop failed.. Can not find the 'monsterRemoteController'. objID: ") is { } remote)
        {
            Move(remote, stopPos, heading);
        }
    }

    /// <summary>
    /// There is no IsServerDriven test here, so this reaches the player's own cart as well. A
    /// missing parameter name is passed on as an empty string.
    /// </summary>
    public void SyncAnimator(S2C_SyncAnimator msgData) =>
        Remote((int)msgData.objectID, "SyncAnimator failed. The monster is  adding now. objID:", "SyncAnimator failed.. Can not find the 'monsterRemoteController'. objID: ")
            ?.SyncAnimator(msgData.animatorParamName ?? "", msgData.animatorParamValue, msgData.curHeading, new(msgData.curX, msgData.curY, msgData.curZ), 0, Vector3.Zero);

    public void ReadyForSkill(S2C_ReadyForSkill? msgData)
    {
        // HandleMessage casts with "as", so a message of the wrong type arrives here as null and
        // ends at this check.
        if (Require.That(msgData, "ReadyForSkill failed. msgData is null."))
        {
            Remote(msgData.objectId, "ReadyForSkill failed. The monster is adding now. objID:", "ReadyForSkill failed.. Can not find the 'monsterRemoteController'. objID: ")
                ?.ReadyForSkill(msgData.ready, msgData.curHeading, new(msgData.curX, msgData.curY, msgData.curZ));
        }
    }

    /// <summary>The monster faces its target as this client sees it; the server's heading counts only without one.</summary>
    public void UseSkill(int srcObjID, float heading, int skillID, int targetObjID)
    {
        if (Remote(srcObjID, "UseSkill failed. The monster is  adding now. objID:", "UseSkill failed.. Can not find the 'monsterRemoteController'. objID: ") is not { } remote)
        {
            return;
        }

        // A target that this client doesn't know leaves the server's heading as it came.
        if (EntityUtil.GetEntity(targetObjID) is { } target)
        {
            remote.SetTarget(target);
            // The signed angle from Forward to the flattened direction of the target, so height
            // plays no part; a target straight along Forward gives 0.
            heading = Vector3.Forward.SignedAngleTo((target.Transform.Position - remote.Transform.Position).Flat.Normalized);
        }

        remote.UseSkill(skillID, heading);
    }

    /// <summary>
    /// Works in either mode, but needs a living body first, because the distance is measured from
    /// where this client shows the monster.
    /// </summary>
    public void HandleBeatBack(int targetID, Vector3 backToPos, float backToHeading)
    {
        if (GetMonster(targetID, true) is not { } monster)
        {
            return;
        }

        var position = monster.Transform.Position;
        // Measured to the position as the server sent it, before sampling can shift it.
        float offset = GeoUtil.GetDistanceSQR(position, backToPos, ignoreVeticalOffset: true);
        if (offset > FarthestBeatBackSquared)
        {
            LogManager.LogError(
                $"HandleBeatBack failed. offsetSQR > 100. targetID:{targetID}; monster:{monster.Name};  offsetSQR:{offset.ToText()}; curPos:{position.ToText()}; backToPos:{backToPos.ToText()}.");
            return;
        }

        // Sampling rewrites backToPos through the ref, so BeatBack gets the fitted point. Without
        // such a point, or without a map model to tell the mode, the knock-back is dropped.
        if (!NavMeshUtil.SamplePosition(ref backToPos, 1, "") || IsSingleMode is not { } single)
        {
            return;
        }

        var controller = single ? GetMonsterController(targetID) : GetMonsterRemoteController(targetID);
        if (controller is not null)
        {
            controller.BeatBack(backToPos, backToHeading);
        }
        else if (MonsterIsAdding(targetID))
        {
            LogManager.LogAlertDebug($"HandleBeatBack failed. The monster is  adding now. objID:{targetID}");
        }
        else
        {
            LogManager.LogError(single
                ? $"HandleBeatBack failed. Can not find the 'monsterController'. objID: {targetID}"
                : $"HandleBeatBack failed.. Can not find the 'monsterRemoteController'. objID: {targetID}");
        }
    }

    public void ChangeHP(int objID, float damage, float curHP)
    {
        if (GetMonsterInfo(objID) is { } record && Require.That(record.BasicInfo, $"ChangeHP failed. monsterBasicInfo is null. objID:{objID}"))
        {
            /// <summary>
            /// Current health is kept both here and as the CUR_HP attribute. Change both together,
            /// or readers of the two will disagree. This one is set even if the attributes are
            /// missing.
            /// </summary>
            record.BasicInfo.CurHP = curHP;
            if (Require.That(record.AttributeInfo, $"ChangeHP failed. monsterAttributeInfo is null. objID:{objID}"))
            {
                record.AttributeInfo.InitAttribute(AttributeType.CUR_HP, curHP, 0, 0);
            }
        }
    }

    public void HandleAttributeChange(int objID, IReadOnlyList<XAttributeInfo> msgAttributeInfoList)
    {
        var record = GetMonsterInfo(objID);
        // All three are checked before the loop, so a list is never applied to a record that lacks
        // a part.
        if (!Require.That(record, $"HandleAttributeChange failed. monsterInfo is null. objID:{objID}")
            || !Require.That(record.AttributeInfo, $"HandleAttributeChange failed. attributeInfo is null. objID:{objID}")
            || !Require.That(record.BasicInfo, $"HandleAttributeChange failed. basicInfo is null. objID:{objID}"))
        {
            return;
        }

        foreach (var entry in msgAttributeInfoList)
        {
            var type = (AttributeType)entry.attrType;
            record.AttributeInfo.InitAttribute(type, entry.attrValue, 0, 0);
            if (type == AttributeType.CUR_HP)
            {
                // Takes the final value that the attributes work out, as BuildRecords does, and
                // not the raw number of the entry.
                record.BasicInfo.CurHP = record.AttributeInfo.GetAttributeFinalValueByType(type);
            }
        }
    }

    public void ResetBuffInfo(int objID)
    {
        // Looks only among the server-driven records, whatever the current mode; those of a
        // single-player copy are not reached.
        var record = _net.Records.GetValueOrDefault(objID);
        if (Require.Hoped(record, $"ResetBuffInfo failed. monsterInfo is null. objID:{objID}")
            && Require.Hoped(record.AttributeInfo, $"ResetBuffInfo failed. attributeInfo is null. objID:{objID}"))
        {
            record.AttributeInfo.ResetAllAttribute();
        }
    }

    public void SetMonsterIsMoving(int objID) => _moving.Start(objID);

    public void SetMonsterIsStopped(int objID) => _moving.Stop(objID);

    /// <summary>Claims a death that a level's script has decided. The server still has the last word.</summary>
    public void SendMonsterDieMsg(int objID, int monsterMetaID, Vector3 position)
    {
        // The casts cut off the fraction towards zero: 12.9 is sent as 12, and -3.7 as -3.
        SendPocket(new NetMessage(MessageCode.C2S_MonsterDie, new C2S_MonsterDie
        {
            monsterId = objID,
            monsterMetaId = monsterMetaID,
            monsterPosX = (int)position.X,
            monsterPosY = (int)position.Y,
            monsterPosZ = (int)position.Z,
        }));
        // The message is already on its way; all that follows only serves the log, so the name is
        // looked up in debug mode alone.
        if (!AppConst.DEBUG_MODE)
        {
            return;
        }

        if (EntityUtil.GetEntityNameByObjID(objID) is { Length: > 0 } name)
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_MonsterDie</color>. objID:{objID}; monsterMetaID:{monsterMetaID}; entityName:{name}.",
                "MonsterProxy.SendMonsterDieMsg");
        }
        else
        {
            LogManager.LogError($"entityName is null or empty. objID:{objID}");
        }
    }

    // The local player's own cart is driven here, and the server only repeats what it was told.
    private static bool IsServerDriven(int objID) => ProxyUtil.EscortProxy is { } escort && escort.EscortObjID != objID;

    private static void Move(MonsterRemoteController remote, Vector3 destination, float heading)
    {
        // Sampling moves the destination onto the mesh through the ref. If it finds no point, the
        // controller gets no new order.
        if (NavMeshUtil.SamplePosition(ref destination, 1, ""))
        {
            remote.Move(destination, heading);
        }
    }

    /// <summary>
    /// Null means that the report can't be delivered, and callers just skip it. The id is appended
    /// to whichever text is chosen, so both must end where a number can follow.
    /// </summary>
    private MonsterRemoteController? Remote(int objID, string whileAdding, string otherwise)
    {
        var remote = GetMonsterRemoteController(objID);
        if (remote is null)
        {
            LogManager.LogAlertDebug((MonsterIsAdding(objID) ? whileAdding : otherwise) + objID);
        }

        return remote;
    }
}
