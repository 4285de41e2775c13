/*
 * Routes skill notifications by their Type string to the code that handles them. Execute checks or
 * casts the untyped Body, and a helper method does so where the body has several fields or needs a
 * lookup. The work itself is done by SkillProxy, MorphFlow, entities and further notifications. A
 * body of the wrong shape is logged or passed on as null, so senders and cases must agree on exact
 * types.
 */
using System.Globalization;
using Engine.Content;

namespace Client.Combat;

public sealed class SkillCommand : SimpleCommand
{
    private const float LevelUpSoundSeconds = 3;

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "UpdateTrackPlayerInfo":
                UpdateTrackPlayerInfo(body);
                break;
            case "AddMorphPrefab":
                AddMorphPrefab(body as object?[]);
                break;
            case "StartMorphSkill":
                // A body that is no Player reaches MorphFlow as null; the other two morph cases
                // cast in the same way.
                MorphFlow.Start(body as Player);
                break;
            case "ReadyToFinishMorphSkill":
                MorphFlow.AskToFinish(body as int?);
                break;
            case "FinishMorphSkill":
                MorphFlow.Finish(body as Player);
                break;
            case "Jump":
                Jump(body as object?[]);
                break;
            // The typed cases must stay above the untyped one for the same names, which catches
            // bodies that are not bool. SkillInfo sends both names when its busy flags are set,
            // for the local player alone.
            case "DoCombatSkill" when body is bool busy:
                ProxyUtil.SkillProxy?.IsDoingCombatSkill = busy;
                break;
            case "DoMorphSkill" when body is bool busy:
                ProxyUtil.SkillProxy?.IsDoingMorphSkill = busy;
                break;
            case "DoCombatSkill" or "DoMorphSkill":
                LogManager.LogError("param is not bool.");
                break;
            case "AddSkillEffectBuff":
                // The lambda decides between adding and removing; ChangeSkill does the checks and
                // the lookup that both share.
                ChangeSkill(body, static (skills, skillID, buffID) => skills.AddSkillEffectBuff(skillID, buffID));
                break;
            case "RemoveSkillEffectBuff":
                ChangeSkill(body, static (skills, skillID, buffID) => skills.RemoveSkillEffectBuff(skillID, buffID));
                break;
            case "SkillLevelUp":
                SendNotification(NotiConst.SOUND, new object[] { "UI_SkillLevelUp", LevelUpSoundSeconds }, "PlayUISound");
                break;

            // Nothing here sends these yet.
            case "ClickLockBtn":
                // Without a living control the right side is not evaluated, so no next target is
                // looked for.
                ProxyUtil.MasterProxy?.MasterCtrl.Alive()?.SkillTrackedTarget = SkillUtil.GetNextAttackTarget();
                break;
            case "ReleaseSkillByItem":
                ReleaseSkillByItem(body);
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }

    private static void AddMorphPrefab(object?[]? args)
    {
        if (args is [string name, Template template])
        {
            ProxyUtil.SkillProxy?.AddMorphPrefab(name, template);
        }
        else
        {
            // The length is tested before the types, so the last message means two entries of
            // which one is null or of the wrong type.
            LogManager.LogError(args switch
            {
                null => "'param' is not 'object[]'.",
                { Length: not 2 } => "'args.Length' is not 2.",
                _ => "'args' is not a name and a template.",
            });
        }
    }

    private static void Jump(object?[]? args)
    {
        // The patterns match exact boxed types: a gap sent as the int 1 instead of 1f fails the
        // whole match and is logged.
        if (args is [float gap, float speedScale, int objID, bool isStart])
        {
            EntityUtil.GetEntity(objID).Alive()?.Jump(isStart, gap, speedScale);
        }
        else
        {
            LogManager.LogError("'param' is not a gap, a speed scale, an object id and a start flag.");
        }
    }

    private static void ReleaseSkillByItem(object? body)
    {
        if (body is not double itemID)
        {
            LogManager.LogError("param is not double.");
        }
        else if (ProxyUtil.MasterProxy is { } master)
        {
            if (master.MasterCtrl.Alive() is { } control)
            {
                // Rounded because a bare cast truncates: 1000.9999 becomes 1001, not 1000.
                control.ReleaseSkillByItem((int)Math.Round(itemID));
            }
            else
            {
                LogManager.LogError("masterCtrl is null.");
            }
        }
    }

    private static void ChangeSkill(object? body, Action<SkillProxy, int, int> change)
    {
        if (body is not int buffID)
        {
            LogManager.LogError("param is not int.");
        }
        else if (MetaDataManager.Instance.GetBuffMetaData(buffID) is not { } buff)
        {
            LogManager.LogError($"buffMeta({buffID}) is null.");
        }
        else if (ProxyUtil.SkillProxy is { } skills)
        {
            // The buff row's tlittleType serves as the id of the skill that the buff acts on.
            change(skills, buff.tlittleType, buffID);
        }
    }

    private void UpdateTrackPlayerInfo(object? body)
    {
        if (body is null)
        {
            // No body sends the message on without text, whereas an id that has no player info
            // sends nothing.
            Facade.SendNotificationToLua("UpdateTrackPlayerInfo");
        }
        else if (body is not int objID)
        {
            LogManager.LogError("'param' is not int.");
        }
        else if (ProxyUtil.PlayerProxy?.GetPlayerInfo(objID) is { } player)
        {
            if (player.BasicInfo is not { } basic)
            {
                LogManager.LogError("UpdateTrackPlayerInfo failed. playerBasicInfo is null. objID:" + objID);
                return;
            }

            // A player chooses the name, and must not be able to shift the fields after it.
            string? name = basic.Name?.Replace('|', '｜');
            float? health = player.AttributeInfo?.GetAttributeFinalValueByType(AttributeType.CUR_HP);
            float? maxHealth = player.AttributeInfo?.GetAttributeFinalValueByType(AttributeType.MAX_HP);
            // Seven fields in a fixed order: id 7, job 2, name A|B, level 30, health 1234.5 of
            // 2000 and GUID 99 give 7|2|A｜B|30|1234.5|2000|99. The invariant culture keeps the
            // decimal point on every system, and missing health goes out as 0. G7 rounds to seven
            // digits, so 12345678 is sent as 1.234568E+07.
            Facade.SendNotificationToLua("UpdateTrackPlayerInfo", string.Create(
                CultureInfo.InvariantCulture, $"{objID}|{basic.Job}|{name}|{basic.Level}|{health ?? 0:G7}|{maxHealth ?? 0:G7}|{basic.GUID}"));
        }
    }
}
