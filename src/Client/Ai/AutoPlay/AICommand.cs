/*
 * Turns notifications into changes of the auto-play model, AIProxy, and tells the Lua side what to
 * show. Execute picks the operation by the notification's type. Start, StartAutoBattle and Stop
 * then work through two properties of the proxy: the mode, and the state whose setter turns the
 * local player's machine on or off. Switching off can reset the mode to NONE, so code that needs
 * the old mode reads it before, and a new mode is set only afterwards.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Switches auto-play. Whoever starts a mode has set that mode's target before.</summary>
public sealed class AICommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        // Without the model the notification is dropped silently.
        if (ProxyUtil.AIProxy is not { } ai)
        {
            return;
        }

        switch (notification.Type)
        {
            // The case with the type test must stand before the bare one, which thereby catches a
            // null body or one of another type.
            case "StartMasterAI" when notification.Body is MasterAIType mode:
                Start(ai, mode);
                break;
            case "StartMasterAI":
                LogManager.LogError("param is not MasterAIType.");
                break;
            case "StopMasterAI":
                // The flag is read here, before Stop clears it, so that Stop can tell Lua which of
                // the two displays to end.
                Stop(ai, asAutoBattle: ai.IsAutoBattle);
                break;
            case "StartAutoBattle":
                StartAutoBattle(ai);
                break;
            case "StopAutoBattle":
                Stop(ai, asAutoBattle: true);
                break;
            case "NeedResumeAIByCutscene" when notification.Body is bool resume:
                ai.NeedResumeAIByCutscene = resume;
                break;
            case "NeedResumeAIByCutscene":
                LogManager.LogError("'param' is not 'bool'.");
                break;
            case "AddFsmTemplate":
                // A body that is not an object array arrives as null and is reported by
                // AddTemplate.
                AddTemplate(ai, notification.Body as object?[]);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "AICommand.Execute");
                break;
        }
    }

    /// <summary>None in towns.</summary>
    internal static MasterAIType AutoBattleModeOf(MapProxy map) => map switch
    {
        { IsFaction: true } => MasterAIType.FACTION,
        { IsKingWarCopy: true } => MasterAIType.KING_WAR,
        { IsCountryWarCopy: true } => MasterAIType.COUNTRY_WAR,
        { IsFactionBattleCopy: true } => MasterAIType.FACTION_BATTLE,
        { IsCollectionGardenCopy: true } => MasterAIType.COLLECTION_GARDEN,
        { IsSingleCopy: true } or { IsTeamCopy: true } => MasterAIType.TEAM_COPY,
        { IsWild: true } => MasterAIType.WILD,
        { IsIceFireWarCopy: true } => MasterAIType.ICE_FIRE_WAR,
        _ => MasterAIType.NONE,
    };

    private static void AddTemplate(AIProxy ai, object?[]? args)
    {
        // Needs exactly two items, a string and then a graph. A null array, a null item or the
        // reverse order fails the pattern.
        if (args is [string name, Graph template])
        {
            ai.AddFsmTemplate(name, template);
        }
        else
        {
            LogManager.LogError(args is { Length: 2 } ? "args are not a name and a graph." : "args.Length != 2.");
        }
    }

    // A change of mode passes through here, so that the graph begins at its start state.
    private static void SwitchOff(AIProxy ai)
    {
        // The setter logs an alert when the value stays the same, so it is called only on a real
        // change.
        if (ai.MasterAIState == PlayerAIState.AUTO)
        {
            ai.MasterAIState = PlayerAIState.MANUAL;
        }
    }

    private static void SwitchOn(AIProxy ai, MasterAIType mode)
    {
        // The mode goes first because setting AUTO enables the machine, whose graph branches on
        // the mode in CheckMasterAITypeAction.
        ai.MasterAIType = mode;
        ai.MasterAIState = PlayerAIState.AUTO;
    }

    private void Start(AIProxy ai, MasterAIType mode)
    {
        // A running auto-battle gets the full Stop, which also ends its display in Lua. Any other
        // running mode is only switched off below, so its target is not cleared. After a full Stop
        // the state is MANUAL and SwitchOff does nothing.
        if (ai is { MasterAIState: PlayerAIState.AUTO, IsAutoBattle: true })
        {
            Stop(ai, asAutoBattle: true);
        }

        SwitchOff(ai);
        SwitchOn(ai, mode);
    }

    private void StartAutoBattle(AIProxy ai)
    {
        // Comes before the map is examined, so a failed start leaves auto-play off rather than in
        // the former mode.
        SwitchOff(ai);
        if (ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        var mode = AutoBattleModeOf(map);
        if (mode == MasterAIType.NONE)
        {
            LogManager.LogError($"StartAutoBattle failed. invalid map type. CopyMetaID: {map.CopyMetaID}");
            return;
        }

        Facade.SendNotificationToLua("StopGather");
        SwitchOn(ai, mode);
        ai.IsAutoBattle = true;
        Facade.SendNotificationToLua("SetAutoBattle", true);
        Facade.SendNotificationToLua("ShowAutoBattleEffect", true);
    }

    private void Stop(AIProxy ai, bool asAutoBattle)
    {
        if (ai.MasterAIState == PlayerAIState.MANUAL)
        {
            LogManager.LogAlertDebug("The master's ai is already stopped.");
            return;
        }

        // Must run before the state changes, since the setter can reset the mode to NONE and the
        // target of the ending mode would then stay behind.
        switch (ai.MasterAIType)
        {
            case MasterAIType.WILD:
                ai.WildMonsterPointPosition = Vector3.Zero;
                break;
            case MasterAIType.QUEST:
                ProxyUtil.QuestProxy?.TrackQuestParam = null;
                break;
            case MasterAIType.TEAM:
                ProxyUtil.TeamProxy?.ClearAIData();
                break;
        }

        ai.MasterAIState = PlayerAIState.MANUAL;
        ai.IsAutoBattle = false;
        Facade.SendNotificationToLua(asAutoBattle ? "SetAutoBattle" : "ShowAutoFindingPathEffect", false);
        Facade.SendNotificationToLua("ShowAutoBattleEffect", false);
    }
}
