/*
 * Receives notifications about other players, the local player's looks and name plates, and sends
 * each by its type to a handler. Execute checks some bodies in its case patterns and leaves the
 * others to the handlers, which log or drop what they cannot read. The player_update handlers
 * repack their data for the health bars and send it on as new notifications. Creation and removal
 * share the registry in PlayerProxy, reached through ProxyUtil.
 */
using Engine.Content;

namespace Client.Players;

/// <summary>Creates and removes other players' characters, and passes on changes to name plates and looks.</summary>
public sealed partial class PlayerCommand : SimpleCommand
{
    private static readonly BriefEffect LevelUp = new("EF_Char_levelup_001", 3, "'effectGO' is null.", "PlayerCommand.HideLevelUpEffect");

    /// <summary>
    /// For callers that hold loose values and no PlayerBasicInfo. It asks the same rule as
    /// NamePlates.IsRed, so both give the same answer for the same values.
    /// </summary>
    public static bool CheckPlayerRedNameState(int playerPkValue, int playerPkFlag, long playerGuid, long playerFactionID, int playerCountryType) =>
        RedNames.IsRed(playerPkValue, playerPkFlag, playerGuid, playerFactionID, playerCountryType);

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "UpdatePlayerAvatar":
                UpdatePlayerAvatar(body);
                break;
            case "UpdateSelectCharacterAvatar":
                UpdateSelectCharacterAvatar(body);
                break;
            case "UpdateSelectCharacterDragon":
                UpdateSelectCharacterDragon(body);
                break;
            case "UpdatePlayerWing":
                UpdatePlayerWing(body);
                break;
            case "ShowPlayerLevelUpEffect":
                ShowPlayerLevelUpEffect(body);
                break;
            case "CreatePlayerInstance":
                // A body of another type becomes null here, and CreatePlayerInstance logs it.
                CreatePlayerInstance(body as PlayerInfo);
                break;
            case "RemovePlayer" when body is int objID:
                RemovePlayer(objID);
                break;
            case "ClearPlayer":
                ClearPlayer();
                break;
            case "player_update_title":
                UpdatePlayerTitle(body);
                break;
            case "player_update_name":
                UpdatePlayerRedName(body);
                break;
            case "player_update_pkValue":
                UpdatePlayerPkLevelImage(body);
                break;
            case "player_update_factionFlag":
                UpdatePlayerFactionFlag(body);
                break;
            // Matches only an array of exactly two items that starts with an int.
            case "AddPlayerPrefab" when body is object?[] and [int job, var template]:
                ProxyUtil.PlayerProxy?.AddPlayerPrefab(job, template as Template);
                break;
            case "PlayerDeath" when body is int objID:
                ProxyUtil.PlayerProxy?.HandleEntityDie(objID);
                break;
            case "UpdateAllPlayerRedName":
                ProxyUtil.PlayerProxy?.UpdateAllPlayersRedNameState();
                break;
            // Reached when a guarded case above has turned the body down. RemovePlayer with the
            // text "7" in place of the number 7 ends here, and not as an unknown type.
            case "RemovePlayer" or "PlayerDeath" or "AddPlayerPrefab":
                LogManager.LogError($"{notification.Type} failed. Invalid body: {body}");
                break;

            // Nothing here sends these yet.
            case "SetUIPlayerEquipActive":
                SetUIPlayerEquipActive(body);
                break;
            default:
                LogManager.LogError("Invalid command type: " + notification.Type);
                break;
        }
    }

    /// <summary>
    /// Without a map proxy no bar is requested.
    /// </summary>
    public void SetHealthBar(Entity player, PlayerBasicInfo basicInfo)
    {
        if (ProxyUtil.MapProxy is not null)
        {
            SendNotification("AddHealthBar", NamePlates.Describe(player, basicInfo));
        }
    }

    /// <summary>
    /// Takes an object array of two items, the first an int: { 7, "x" } gives (7, "x"). An int[] is
    /// refused even with two items, since an array of values is not an object[]. Null tells the
    /// caller to stop, and the alert has then been logged under its tag.
    /// </summary>
    private static (int ObjID, object? Value)? Pair(object? body, string tag)
    {
        if (body is object?[] and [int objID, var value])
        {
            return (objID, value);
        }

        LogManager.LogAlertDebug("'arguments' is null.", tag);
        return null;
    }

    private static void ShowPlayerLevelUpEffect(object? body)
    {
        // The body must be a string, but its content is not read. The effect appears where the
        // local player stands.
        if (body is not string)
        {
            LogManager.LogError("'param' is not 'string'");
        }
        else if (ProxyUtil.MasterProxy?.MasterTF.Alive() is { } master && ProxyUtil.PlayerProxy is { } players)
        {
            // The prefab may be missing; Show then loads the effect by its name.
            LevelUp.Show(players.LevelUpEffectPrefab, master.Position);
        }
    }

    private void UpdatePlayerRedName(object? body)
    {
        // The pattern fails both for a null pair and for a value of another type. In the second
        // case nothing is logged and the request ends quietly.
        if (Pair(body, "PlayerCommand.UpdatePlayerRedName ") is (int objID, PlayerBasicInfo player))
        {
            // Red is sent as 1 or 0, and the name goes through Plain, because the plate draws rich
            // text.
            SendNotification("UpdateRedName", new object[] { objID, NamePlates.Plain(player.Name), NamePlates.IsRed(player) ? 1 : 0 });
        }
    }

    private void UpdatePlayerPkLevelImage(object? body)
    {
        if (Pair(body, "PlayerCommand.UpdatePlayerPkLevelImage ") is (int objID, int pkValue))
        {
            SendNotification("UpdatePkLevelImage", new[] { objID, pkValue });
        }
    }

    private void UpdatePlayerFactionFlag(object? body)
    {
        if (Pair(body, "PlayerCommand.UpdatePlayerFactionFlag ") is var (objID, flag))
        {
            // Unlike the two handlers above, this one passes on a value of the wrong type, as
            // null.
            SendNotification("UpdatePkFactionFlag", new object?[] { objID, flag as string });
        }
    }

    private void UpdatePlayerTitle(object? body)
    {
        // The fields are object id, title id and title text, and there must be exactly three.
        // Without the local player's basic info the request is dropped, even when it concerns
        // someone else.
        if (ScriptFields.Split(body) is not { } fields)
        {
            LogManager.LogError(NoText);
        }
        else if (fields.Count != 3)
        {
            LogManager.LogAlertDebug("'arguments.Length' is not 3.", "PlayerCommand.UpdatePlayerTitle");
        }
        else if (fields.Read<int>(0, 1) is [int objID, int titleID] && ProxyUtil.MasterProxy?.BasicInfo is { } master)
        {
            // The local player's own record is kept up to date as well; for other players only the
            // notification goes out.
            if (objID == master.ObjID)
            {
                (master.TitleID, master.TitleText) = (titleID, fields[2]);
            }

            // Title 0 sends null as the resource, where TitleResource would give an empty string.
            // The text "7|0|x" thus becomes player 7, title 0, no resource and text "x".
            SendNotification("UpdateTitle", new ReleaseTitleVO(objID, titleID, titleID == 0 ? null : NamePlates.TitleResource(titleID), fields[2]));
        }
    }
}
