/*
 * Sorts appearance notifications by type and hands them on: weapons and clothes to their swap
 * classes, wings and dragons to Ornaments, models on the UI to ModelRequests. Hiding, despawning
 * and the dragon's height are handled here, on state reached through AvatarProxy. The bodies are
 * untyped, so patterns check their shape before use, and a body that does not fit is logged or
 * ignored instead of failing in a cast.
 */
namespace Client.Players;

/// <summary>Changes how a player's model looks: in the world, on the stage, as a statue or on an image.</summary>
public sealed class AvatarCommand : SimpleCommand
{
    public const string WEAPON_EFFECT = "WQTX";

    private const string NoArray = "'param' is not 'object[]'.";

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "SetAvatarActive":
                SetShown(body, Layers.OUT_SCENES);
                break;
            case "SetPlayerOutOfScenes":
                SetShown(body, Layers.PLAYER_OUT_SCENES);
                break;
            case "DespawnAvatar":
                DespawnAvatar(body);
                break;
            case "SetWeapon":
                WeaponSwap.Begin(ReadRequest(body));
                break;
            case "SetClothes":
                // A body that ReadRequest rejects arrives as null, and Begin then returns without
                // touching the model.
                ClothesSwap.Begin(ReadRequest(body));
                break;
            // The var pattern also accepts null, so a missing model still reaches Ornaments as
            // null. A wrong id type or fewer than three elements falls through to the error case;
            // further elements are ignored.
            case "SetWing" when body is object?[] and [var model, int objID, int itemID, ..]:
                Ornaments.SetWing(model as Node, objID, itemID);
                break;
            case "SetWing":
                LogManager.LogError(NoArray);
                break;
            case "SetDragon" when body is object?[] and [var model, int objID, int itemID, ..]:
                Ornaments.SetDragon(model as Node, objID, itemID);
                break;
            case "SetDragon":
                LogManager.LogError("SetDragon failed. 'param' is not 'object[]'.");
                break;
            case "UpdateDragonPosition":
                UpdateDragonPosition(body as object?[]);
                break;
            case "ClearAvatar":
                ClearAvatar();
                break;
            case "ShowModelOnUI":
                ModelRequests.Show(body);
                break;
            case "HideModelOnUI":
                ModelRequests.Hide(body);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "AvatarCommand.Execute");
                break;
        }
    }

    private static LookRequest? ReadRequest(object? body)
    {
        // Boxed values must have exactly these types: a long in place of an int, or null as the
        // model, rejects the whole body.
        if (body is object?[] and [Node model, int job, int objID, int itemID, bool isNormal, ..])
        {
            return Require.Hoped(model, $"'playerGO' is null. playerObjID:{objID}") ? new LookRequest(model, job, objID, itemID, isNormal) : null;
        }

        LogManager.LogError(NoArray);
        return null;
    }

    /// <summary>Hides a model by moving it to a layer that no camera draws, and brings each node back to its own.</summary>
    private static void SetShown(object? body, int hidingLayer)
    {
        if (body as object?[] is not [var target, bool shown, ..])
        {
            LogManager.LogError(NoArray);
            return;
        }

        if (ProxyUtil.AvatarProxy is not { } looks || (target as Node).Alive() is not { } model)
        {
            return;
        }

        // What rests while the model is hidden, such as its rain, will be wanted again.
        foreach (var node in model.GetComponentsInChildren<Transform>(includeInactive: true).Select(part => part.Node))
        {
            if (!shown)
            {
                // The first record wins: if a node on layer 8 is hidden twice, the second call
                // only logs an alert, 8 stays recorded, and showing the node brings it back to 8.
                looks.AddAvatarLayer(node.InstanceId, node.Layer);
                continue;
            }

            // A node without a record, such as one that joined later unrecorded, keeps its present
            // layer.
            node.Layer = looks.GetAvatarLayer(node.InstanceId, out int layer) ? layer : node.Layer;
            looks.RemoveAvatarLayer(node.InstanceId);
        }

        if (!shown)
        {
            // Only after the loop has recorded every node; moving them first would record the
            // hiding layer as their own.
            model.SetLayerInChildren(hidingLayer);
        }
    }

    private static void DespawnAvatar(object? body)
    {
        // The body is the bare instance id of the model's node, not an array.
        if (body is not int instanceID || ProxyUtil.AvatarProxy is not { } looks)
        {
            return;
        }

        // Asked first, because removing an absent record counts as a failed requirement. Removal
        // clears the entry in the Outfit and leaves the nodes as they are.
        if (looks.ContainsAvatarClothID(instanceID))
        {
            looks.RemoveAvatarClothID(instanceID);
        }

        if (looks.ContainsAvatarWeaponID(instanceID))
        {
            looks.RemoveAvatarWeaponID(instanceID);
        }
    }

    private static void UpdateDragonPosition(object?[]? args)
    {
        if (args is not [int objID, float height, ..])
        {
            // The order of the arms matters: an array that starts with an int gets here only if
            // its second element is missing or no float. So [5, 2] reports args[1], since a boxed
            // int is not a float, and an empty array reports args[0].
            LogManager.LogError(args switch
            {
                null => "args is null.",
                [int, ..] => "args[1] is not float.",
                _ => "args[0] is not int.",
            });
        }
        else if (ProxyUtil.AvatarProxy?.GetDragonGO(objID)?.Transform is { } dragon)
        {
            // Replaces the height alone; X and Z keep their values.
            dragon.LocalPosition = dragon.LocalPosition with { Y = height };
        }
        else
        {
            LogManager.LogError("dragonGO is null. playerObjID:" + objID);
        }
    }

    // What the models wear ends with them.
    private static void ClearAvatar() => ProxyUtil.AvatarProxy?.ClearAvatarLayers();
}
