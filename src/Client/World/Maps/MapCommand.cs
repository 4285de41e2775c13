/*
 * Turns notifications into work on the current map. Execute picks a branch by the notification's
 * type, checks the kind of its body, and calls the map proxy directly or through a private helper.
 * Requests such as a transfer, a line change or the next wave are sent from here through MapProxy,
 * whose message handlers act on the server's answers. CopyStart and CopyEnd belong together: the
 * first sets IsLevelScriptIn, and the second reads it to decide which bodies may end the copy.
 */
using Engine.Navigation;
using Engine.Rendering;

namespace Client.World;

/// <summary>Map work for scripts, scenes, level scripts and auto-play.</summary>
public sealed class MapCommand : SimpleCommand
{
    private const float WaveChangeSeconds = 3;

    private static readonly Vector2 WaveChangeScroll = new(0, 0.75f);

    /// <summary>
    /// Without a proxy the null-conditional calls below skip their work silently, arguments
    /// included.
    /// </summary>
    private static MapProxy? Map => ProxyUtil.MapProxy;

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "SceneUnloaded":
                SceneUnloaded();
                break;
            case "SceneLoaded":
                SceneLoaded();
                break;
            case "TransferMap":
                TransferMap(body);
                break;
            case "ChangeLine":
                ChangeLine(body);
                break;
            case "CopyStart":
                CopyStart(body);
                break;
            case "LeaveCopy":
                Map?.SendLeaveCopyMessage();
                break;
            case "CopyEnd":
                CopyEnd(body);
                break;
            case "NextWave":
                Map?.SendNextWaveMsg(jump: false);
                break;
            case "ShowWaveChangeAnimation":
                ShowWaveChangeAnimation();
                break;
            // The guarded label takes a real bool, and the bare one below catches what is left,
            // null included. The 0 becomes the reported result outside the climb tower; inside it
            // SendWaveEndMsg puts the time spent there.
            case "WaveEnd" when body is bool success:
                Map?.SendWaveEndMsg(success, 0);
                break;
            case "WaveEnd":
                LogManager.LogError("'param' is not 'bool'.");
                break;
            case "MapThumbnailsCalculatePath":
                PathPreview.Start(body);
                break;
            case "AddMeshTree" when body is MeshTree tree:
                Map?.MeshTreeBase = tree;
                break;
            case "AddMeshTree":
                LogManager.LogError("meshTreeBase is null.");
                break;
            case "AddMeshTransform" when body is Transform mesh:
                Map?.MeshTF = mesh;
                break;
            case "AddMeshTransform":
                LogManager.LogError("meshTF is null.");
                break;
            case "ClearNavMeshGO":
                // The setter also drops the cached colliders, so the next read of NavMeshColliders
                // searches again and cannot return those of the old ground.
                Map?.NavMeshGO = null;
                break;

            // Nothing here sends these yet.
            case "ChangePosition":
                ChangePosition(body);
                break;
            case "CopyEndByMenu" when body is bool success:
                Map?.SendCopyEndMsg(success);
                break;
            case "CopyEndByMenu":
                LogManager.LogError("'param' is not bool.");
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }

    private static void ChangeLine(object? body)
    {
        if (Fields.Number(body) is { } line)
        {
            Map?.SendChangeMapLineMsg(line);
        }
        else
        {
            LogManager.LogError("'param' is not 'int'.");
        }
    }

    private static void ChangePosition(object? body)
    {
        // Takes a Vector3 or a text of exactly three fields, such as "1|0|2". Any other body gives
        // null and is logged, as text of the wrong form or by its type's name.
        if ((body as Vector3? ?? ((body as string)?.Split('|') is [var x, var y, var z] ? Fields.Position(x, y, z) : null)) is not { } position)
        {
            LogManager.LogError(body is string ? "invalid args.Length." : "invalid param type " + body?.GetType().Name);
            return;
        }

        var master = ProxyUtil.MasterProxy;
        // The proxy's position is set before the ground is looked up, so it changes even when no
        // walkable point is found and the character's agent is not warped.
        master?.SetMasterPosition(position, 0);
        var ground = position.Flat;
        if (master?.MasterGO.Alive() is not { } character || !NavMeshUtil.SamplePosition(ref ground, entityName: ""))
        {
            return;
        }

        if (character.TryGetComponent<WalkAgent>(out var agent))
        {
            agent.Warp(ground);
        }
        else
        {
            LogManager.LogError("navMeshAgent is null. masterGO:" + character.Name);
        }
    }

    /// <summary>"copy|wave", "copy|line|instance", or that and a position.</summary>
    private static TransferMapData? ParseTransfer(string[] fields) => (Fields.Ints([.. fields.Take(3)]), fields) switch
    {
        ([var copy, var wave], _) => new(copy, line: 1, copyInstanceID: 0, wave),
        ([var copy, var line, var instance], [_, _, _]) => new(copy, line, instance),
        ([var copy, var line, var instance], [_, _, _, var x, var y, var z]) when Fields.Position(x, y, z) is { } position =>
            new(copy, line, instance, position),
        _ => null,
    };

    private void SceneUnloaded()
    {
        // Here the word goes out as the notification's name, where Execute matched it as a type.
        // The pool manager is told last, after the C# and Lua listeners.
        SendNotification("SceneUnloaded");
        Facade.SendNotificationToLua("SceneUnloaded");
        ManagerUtil.ObjectPoolManager?.SceneUnloaded();
    }

    private void SceneLoaded()
    {
        Facade.SendNotificationToLua("SceneLoaded");
        ProxyUtil.MonsterProxy?.ClearAllTimer();
        ManagerUtil.ObjectPoolManager?.SceneLoaded();
    }

    private void TransferMap(object? body)
    {
        // Sent before the body is checked, so gathering stops even when the transfer is then
        // refused.
        Facade.SendNotificationToLua("StopGather");
        var data = body switch
        {
            TransferMapData given => given,
            string text => ParseTransfer(text.Split('|')),
            _ => Fields.Number(body) is { } copy ? new TransferMapData(copy) : null,
        };
        if (data is null)
        {
            LogManager.LogError(body is string ? "invalid args.Length." : "'data' is null.");
            return;
        }

        Map?.SendMapTransferMsg(data.CopyMetaId, data.Line, data.CopyInstanceId, data.Position, data.Heading, data.WaveId);
    }

    /// <summary>The body is true from a level script, and absent from a scene.</summary>
    private void CopyStart(object? body)
    {
        if (body is not (null or bool))
        {
            LogManager.LogError("'param' is not bool.");
            return;
        }

        if (body is not null)
        {
            Facade.SendNotificationToLua(NotiConst.MAP, body, "UpdateCopyOrvexState");
        }

        if (Map is not { } map)
        {
            return;
        }

        // A start from a scene sends null and so lowers the flag, which lets CopyEnd accept plain
        // results again.
        map.IsLevelScriptIn = body is true;
        // A single copy notes its start time and, except in the tutorial, lets auto-battle begin.
        // Any other map has the Lua side send escort data instead.
        if (map.IsSingleCopy)
        {
            map.SingleCopyStart();
            if (!map.IsGuideCopy)
            {
                SendNotification(NotiConst.AI, null, "StartAutoBattle");
            }
        }
        else
        {
            Facade.SendNotificationToLua(NotiConst.ESCORT, null, "SendEscortDataMsg");
        }

        SendNotification(NotiConst.WAVE, map.Wave, "InitWaveData");
        map.IsCopyStart = true;
        SendNotification(NotiConst.SOUND, null, "PlayBGM");
    }

    private void CopyEnd(object? body)
    {
        // While a level script runs the copy, just an array body gets through; a bool or a fallen
        // entity's id is dropped without a log.
        if (Map is not { } map || (map.IsLevelScriptIn && body is not object?[]))
        {
            return;
        }

        switch (body)
        {
            case bool success:
                map.SendCopyEndMsg(success);
                break;
            // An int is the id of an entity that fell. The order of the cases matters: the
            // player's own fall is a loss in any copy, another's fall wins in the arena, and the
            // bare int case below keeps other falls from being logged as errors.
            case int fallen when EntityUtil.IsMaster(fallen):
                map.SendCopyEndMsg(false);
                break;
            case int when map.CopyKind == CopyType.ARENA:
                map.SendCopyEndMsg(true);
                break;
            case int:
                break;
            // The script's own end: the first element becomes the new IsLevelScriptIn and goes on
            // to Lua. No end message is sent to the server from this branch.
            case object?[] and [bool isLevelScriptIn, ..]:
                map.IsLevelScriptIn = isLevelScriptIn;
                Facade.SendNotificationToLua(NotiConst.MAP, isLevelScriptIn, "CopyEndByOrvex");
                break;
            default:
                LogManager.LogError("'param' is not bool.");
                break;
        }
    }

    private void ShowWaveChangeAnimation()
    {
        if (Map is not { } map)
        {
            return;
        }

        // Kept from before the animation, so that GoOn can tell whether the same copy is still
        // being played when it is called back.
        int copyMetaID = map.CopyMetaID;
        // Just the climb tower scrolls its clouds for three seconds first. Other copies go on at
        // once, as does a tower scene without an animation controller; a tower outside a
        // BattleScene logs an error and asks for no wave.
        if (map.CopyKind != CopyType.CLIMB_TOWER)
        {
            GoOn();
        }
        else if (ManagerUtil.MySceneManager?.CurScene is not BattleScene battle)
        {
            LogManager.LogError("'CurrCopyType' is 'CLIMB_TOWER', but 'CurrStage' is not 'BattleScene'.");
        }
        else if (battle.GetUVAnimationController() is { } clouds)
        {
            clouds.StartUVAnimation(WaveChangeScroll, WaveChangeSeconds, GoOn);
        }
        else
        {
            GoOn();
        }

        void GoOn()
        {
            // The hero may have left while the clouds went by.
            if (map.CopyMetaID == copyMetaID)
            {
                map.SendNextWaveMsg(jump: false);
                SendNotification(NotiConst.AI, null, "StartAutoBattle");
            }
        }
    }
}
