/*
 * Shows and removes the visible side of buffs. SpawnBuffEffect checks the buff's row and the
 * target, then either shows a template that is there already or queues a request under the
 * effect's name; the first request starts the load, and LoadBuffEffectTemplateDone serves the
 * queue. Templates and queues are kept by the EffectProxy, so this class has no state of its own.
 * Effects come from EffectPool and hang on the target entity.
 */
using Engine.Content;

namespace LuaLayer.Buff;

/// <summary>Shows a buff on its carrier. An effect's template is loaded on first use, once for all who wait for it.</summary>
internal static class BuffEffects
{
    public static void SpawnBuffEffect(int buffID, int targetObjID)
    {
        if (MetaDataManager.Instance.GetBuffMetaData(buffID) is not { } row)
        {
            return;
        }

        if (row.buffEffects is not { Length: > 0 } name)
        {
            LogManager.LogAlertDebug($"buffEffectName is null or empty. buffID:{buffID}");
            return;
        }

        // The pattern also fails for an entity without an EntityBasicInfo, so such a target shows
        // nothing.
        if (EntityUtil.GetEntity(targetObjID) is not { EntityBasicInfo.IsDead: false } target)
        {
            return;
        }

        // Played before the template is looked up, so a stun does not wait for a load.
        if (IsStun(row))
        {
            target.PlayStun();
        }

        if (ProxyUtil.EffectProxy is not { } effects)
        {
            return;
        }

        // A buffTime of 2500 becomes 2.5, and a negative one becomes 0.
        var request = new BuffEffectData(target, buffID, MathF.Max(row.buffTime * 0.001f, 0), row.HangingType);
        if (effects.GetEffectPrefab(name) is { } template)
        {
            Show(template, request);
            return;
        }

        var waiting = effects.GetLoadingBuffEffectDatas(name);
        waiting.Add(request);
        // Stored before the load starts, so that the callback finds the request even if it is
        // called at once.
        effects.ModifyLoadingBuffEffectDatas(name, waiting);
        // Only the request that opens the list starts a load; the second sees a count of 2 and
        // just waits.
        if (waiting.Count == 1)
        {
            ManagerUtil.ResourceManager?.LoadPrefab(NotiConst.EFFECT, BuffConst.BUFF, name, LoadBuffEffectTemplateDone, name);
        }
    }

    public static void DespawnBuffEffect(int buffID, int targetObjID)
    {
        if (EntityUtil.GetEntity(targetObjID) is not { } target)
        {
            return;
        }

        if (target.Node.ActiveSelf)
        {
            target.RemoveBuff(buffID);
        }

        // A buff without a row counts as no stun, and a dead target's stun is not stopped here.
        if (IsStun(MetaDataManager.Instance.GetBuffMetaData(buffID)) && target.EntityBasicInfo is { IsDead: false })
        {
            target.StopStun();
        }
    }

    /// <summary>After a whole new list: no message will come for a buff that ended while the link was down.</summary>
    public static void DropEnded(int targetObjID)
    {
        // Does its work for the local player only.
        if (EntityUtil.IsMaster(targetObjID) && ProxyUtil.MasterProxy is { Player: { } master, BasicInfo: { } record })
        {
            // The ToList copy is needed because DespawnBuffEffect may change BuffsShown during the
            // loop.
            foreach (int buffID in master.BuffsShown.Where(buffID => !record.ContainsBuff(buffID)).ToList())
            {
                DespawnBuffEffect(buffID, targetObjID);
            }
        }
    }

    private static void LoadBuffEffectTemplateDone(Asset? loaded, object? param)
    {
        // The name travels through the load as its last argument, and is the key to the waiting
        // list.
        if (param is not string name)
        {
            LogManager.LogError("buffEffectName is null.");
            return;
        }

        if (ProxyUtil.EffectProxy is not { } effects)
        {
            return;
        }

        // The list goes after a failure too, so that the next request tries again.
        var waiting = effects.GetLoadingBuffEffectDatas(name);
        effects.RemoveLoadingBuffEffectDatas(name);
        if (loaded is not Template template)
        {
            LogManager.LogError("effectPrefab is null. buffEffectName:" + name);
            return;
        }

        effects.AddEffectPrefab(name, template);
        foreach (var request in waiting.Where(IsStillWanted))
        {
            Show(template, request);
        }
    }

    // During the load the buff may have ended, or the body gone to its pool and on to another character.
    private static bool IsStillWanted(BuffEffectData request) =>
        request.TargetEntity.Alive() is { IsActiveAndEnabled: true } target && target.ObjID == request.TargetObjID
        && (target.EntityBasicInfo?.ContainsBuff(request.BuffID) == true
            || request.BuffID == MetaDataManager.Instance.GetGlobalParamMetaData()?.xueChiBuffId);

    private static void Show(Template template, BuffEffectData request)
    {
        // If the target does not accept the effect, it goes back to the pool here, since nothing
        // else would hold it to return it later.
        if (EffectPool.Take(template, request.TargetEntity.Transform) is { } effect && !request.TargetEntity.AddBuffEffect(request.BuffID, effect, request.BuffTime, request.BuffEffectPos))
        {
            EffectPool.GiveBack(effect);
        }
    }

    private static bool IsStun(BuffMetaData? row) => row?.buffEffectType == (int)BuffEffectType.GIDDINESS;
}
