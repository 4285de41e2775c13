/*
 * Takes in the server's skill messages and turns them into stored skill state or into casts by
 * other entities. InitMsgCodeToProtoMap ties each code to a message type, and HandleMessage
 * switches on the code and passes the typed data to its handler. Casts by others go on to the
 * monster or player proxy, while level, rage and stamina messages write state that the other
 * methods of the class read. A refused cast is only logged, so nothing here rolls a cast back.
 */
using message;
using Message;

namespace Client.Combat;

public sealed partial class SkillProxy
{
    /// <summary>
    /// Data reaches the handlers in two ways. Those called through Handle take a non-null message,
    /// while an "as" cast gives null when the data is missing or of another type, so
    /// OnSkillLevelUp, OnCharacterSkillInfo and OnStaminaChanged accept null and check for it
    /// themselves.
    /// </summary>
    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_BroadcastCastSkill:
                Handle<S2C_BroadcastCastSkill>(msgData, OnBroadcastCastSkill);
                break;
            case MessageCode.S2C_UseSkill:
                Handle<S2C_UseSkill>(msgData, OnUseSkill);
                break;
            case MessageCode.S2C_CastSkillResult:
                Handle<S2C_CastSkillResult>(msgData, OnCastSkillResult);
                break;
            case MessageCode.S2C_SkillDamageInfoResult:
                Handle<S2C_SkillDamageInfoResult>(msgData, HitResults.Apply);
                break;
            case MessageCode.S2C_SkillLevelUp:
                OnSkillLevelUp(msgData as S2C_SkillLevelUp);
                break;
            case MessageCode.S2C_CharacterSkillInfo:
                OnCharacterSkillInfo(msgData as S2C_CharacterSkillInfo);
                break;
            case MessageCode.S2C_AngryChanged:
                Handle<S2C_AngryChanged>(msgData, OnAngryChanged);
                break;
            case MessageCode.S2C_StaminaChanged:
                OnStaminaChanged(msgData as S2C_StaminaChanged);
                break;
            case MessageCode.S2C_TriggerSkill:
                CompanionSkill.Trigger(this, msgData as S2C_TriggerSkill);
                break;
            case MessageCode.S2C_BroadcastSkillDamageInfo:
                // The code is still registered below, so it needs its own case to stay out of the
                // invalid-code branch. Its data is dropped, because damage is applied through
                // S2C_SkillDamageInfoResult.
                LogManager.LogAlertDebug("S2C_BroadcastSkillDamageInfo 已不使用， 与S2C_SkillDamageInfoResult合并", "SkillProxy.HandleMessage");
                break;
            default:
                LogManager.LogAlertDebug($"Invalid msgCode: {msgCode}", "SkillProxy.HandleMessage");
                break;
        }
    }

    /// <summary>
    /// Each type here must agree with the one HandleMessage expects for the same code; a mismatch
    /// would make the "as" casts there yield null. A new message needs an entry here and a case
    /// there.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_BroadcastCastSkill, typeof(S2C_BroadcastCastSkill));
        RegisterProto(MessageCode.S2C_UseSkill, typeof(S2C_UseSkill));
        RegisterProto(MessageCode.S2C_CastSkillResult, typeof(S2C_CastSkillResult));
        RegisterProto(MessageCode.S2C_BroadcastSkillDamageInfo, typeof(S2C_BroadcastSkillDamageInfo));
        RegisterProto(MessageCode.S2C_SkillDamageInfoResult, typeof(S2C_SkillDamageInfoResult));
        RegisterProto(MessageCode.S2C_SkillLevelUp, typeof(S2C_SkillLevelUp));
        RegisterProto(MessageCode.S2C_CharacterSkillInfo, typeof(S2C_CharacterSkillInfo));
        RegisterProto(MessageCode.S2C_AngryChanged, typeof(S2C_AngryChanged));
        RegisterProto(MessageCode.S2C_StaminaChanged, typeof(S2C_StaminaChanged));
        RegisterProto(MessageCode.S2C_TriggerSkill, typeof(S2C_TriggerSkill));
    }

    private static void OnUseSkill(S2C_UseSkill cast)
    {
        // The kind is worked out from the object id alone. Only monsters cast through this
        // message; players' casts arrive by OnBroadcastCastSkill.
        var kind = EntityUtil.KindOf(cast.objectId);
        if (kind == EntityType.MONSTER)
        {
            ProxyUtil.MonsterProxy?.UseSkill(cast.objectId, cast.curHeading, cast.skillId, cast.targetId);
        }
        else
        {
            LogManager.LogError("Invalid entityType: " + kind);
        }
    }

    private static void OnBroadcastCastSkill(S2C_BroadcastCastSkill cast)
    {
        var kind = EntityUtil.KindOf(cast.objectId);
        // Tested before the kind, so that a cast by the local player is never passed to
        // PlayerProxy and played a second time.
        if (EntityUtil.IsMaster(cast.objectId))
        {
            LogManager.LogError("The entity should not be the master. objID:" + cast.objectId);
        }
        else if (kind == EntityType.PLAYER)
        {
            ProxyUtil.PlayerProxy?.UseSkill(cast.objectId, cast.skillId, cast.objectHeading, new(cast.targetPosX, cast.targetPosY, cast.targetPosZ));
        }
        else
        {
            LogManager.LogError($"Invalid entity type {kind}, objID {cast.objectId}.");
        }
    }

    // The skill has long begun, and plays on.
    private static void OnCastSkillResult(S2C_CastSkillResult result)
    {
        // A missing error and an id of 0 both mean success and end here without a log. With an id
        // of 7, the prompt for 7 is looked up and logged, or its absence is.
        if (result.error?.id is { } code and not 0)
        {
            string? prompt = MetaDataManager.Instance.GetPromptData(code);
            LogManager.LogAlertDebug(prompt is null ? $"promptData is null. errorID:{code}" : $"errorID: {code}, promptData: {prompt}.", "OnCastSkillResult");
        }
    }

    private void OnCharacterSkillInfo(S2C_CharacterSkillInfo? message)
    {
        Trace("OnCharacterSkillInfo 角色技能信息初始化");
        // One pattern covers both a null message and a null list; the log then tells the two
        // apart.
        if (message?.skillInfos is not { } skills)
        {
            LogManager.LogError(message is null ? "'msgData' is null." : "'msgSkillInfoList' is null.");
            return;
        }

        foreach (var (i, skill) in skills.Index())
        {
            if (skill is null)
            {
                LogManager.LogAlertDebug($"'msgSkillInfo' is null. i: {i}", "SkillProxy.OnCharacterSkillInfo");
            }
            else
            {
                // Writes just the listed id and leaves sub-skills alone, unlike UpdateSkillLevel.
                // Levels already stored for ids not in the list stay, and if an id comes twice the
                // later entry wins.
                SetSkillLevel(skill.skillId, skill.skillLevel);
            }
        }
    }

    private void OnSkillLevelUp(S2C_SkillLevelUp? message)
    {
        Trace("OnSkillLevelUp 技能升级返回");
        if (message is null)
        {
            LogManager.LogError("'msgData' is null.");
        }
        else if (message.error?.id is null or 0)
        {
            // Reached only when the error is missing or 0; any other id leaves the levels as they
            // were, without a log. The ids and levels are parallel lists, and UpdateSkillLevel
            // also carries each level to the sub-skills.
            UpdateSkillLevel(message.skillId, message.skillLevel);
        }
    }

    private void OnAngryChanged(S2C_AngryChanged rage)
    {
        LogManager.LogDebug($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AngryChanged</color>. curAngry:{rage.curAngry}; maxAngry:{rage.maxAngry}.");
        // Guards the division below. On a zero maximum the previous AngryValue is kept.
        if (rage.maxAngry == 0)
        {
            LogManager.LogError("maxAngry is 0.");
        }
        else
        {
            AngryValue = rage.curAngry / rage.maxAngry;
        }
    }

    private void OnStaminaChanged(S2C_StaminaChanged? stamina)
    {
        if (stamina is null)
        {
            LogManager.LogError("S2C_StaminaChanged. msgData is null.");
            return;
        }

        // Stored before the maximum is checked, so a message with a zero maximum still updates the
        // current stamina. The maximum itself is only logged, not kept.
        CurStamina = stamina.curStamina;
        if (stamina.maxStamina == 0)
        {
            LogManager.LogError("maxStamina is 0.");
        }
        else
        {
            LogManager.LogDebug($"<color=#99FFFF>Receive a msg</color>: S2C_StaminaChanged. curStamina:{stamina.curStamina}; maxStamina:{stamina.maxStamina}.");
        }
    }
}
