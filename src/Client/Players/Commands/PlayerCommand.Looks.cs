/*
 * Carries out requests to change clothes, weapon, wings or dragon, which arrive as text fields
 * between bars. Each handler splits the body, checks the number of fields, reads the numeric ones,
 * finds the model and passes it to AvatarRequests, while SetUIPlayerEquipActive sends a
 * notification instead. UpdatePlayerAvatar serves the local player and models on images; the
 * character stage handlers do nothing unless Stage finds a selection scene.
 */
namespace Client.Players;

// The scripts' changes of look: for the local player, a model on an image, or a figure on the character stage.
public sealed partial class PlayerCommand
{
    private const string NoText = "'str' is null or empty.";
    private const string LooksTag = "PlayerCommand.UpdatePlayerAvatar";

    // The figures of the creation screen go by their class plus this; those of the selection by their class.
    private const int CreationIdOffset = 10;

    // Its panels open, and dress the first figure, while the scene change is taking its last step.
    private static SelectCharacterScene? Stage => (ManagerUtil.MySceneManager is { } scenes ? scenes.CurScene ?? scenes.NextScene : null) as SelectCharacterScene;

    /// <summary>
    /// Fashion goes the same way as clothes. Any other slot is passed over without a log entry, so
    /// callers that want an error must check the slot themselves.
    /// </summary>
    private static void Wear(Node model, int slot, int job, int objID, int itemID, bool isNormal)
    {
        if ((EquipType)slot is EquipType.CLOTHES or EquipType.FASHION)
        {
            AvatarRequests.SetClothes(model, job, objID, itemID, isNormal);
        }
        else if ((EquipType)slot is EquipType.WEAPON)
        {
            AvatarRequests.SetWeapon(model, job, objID, itemID, isNormal);
        }
    }

    /// <summary>slot|item, for a model on an image with |image and perhaps |class.</summary>
    private static void UpdatePlayerAvatar(object? body)
    {
        // With two fields the local player's own body is dressed. With a third, say "img", the
        // model of that name is dressed in the local player's class, and a fourth field of 3 makes
        // it class 3 instead.
        if (ScriptFields.Split(body) is not { } fields)
        {
            LogManager.LogAlertDebug("UpdatePlayerAvatar failed. 'str' is null or empty.", LooksTag);
        }
        else if (ProxyUtil.MasterProxy is not { BasicInfo: { } own } master)
        {
            LogManager.LogError("UpdatePlayerAvatar failed. masterBasicInfo is null.");
        }
        else if (fields.Count < 2)
        {
            LogManager.LogAlertDebug("'arguments.Length' is less than 2.", LooksTag);
        }
        else if (fields.Read<int>(0, 1) is not [int slot, int itemID] || (fields.Count > 3 ? fields.Read<int>(3) : [own.Job]) is not [int job])
        {
            return;
        }
        else if (fields.Count == 2)
        {
            if (master.MasterGO.Alive() is { } hero)
            {
                // The live body is dressed under the player's own id and as normal; the model on
                // an image below gets id 0 and is not normal.
                Wear(hero, slot, job, own.ObjID, itemID, isNormal: true);
            }
        }
        else if (UIViewUtil.GetUIModelByName(fields[2]) is { } model)
        {
            Wear(model, slot, job, 0, itemID, isNormal: false);
        }
        else
        {
            LogManager.LogAlertDebug("'playerGO' is null.", LooksTag);
        }
    }

    /// <summary>select or create|class|model|slot|item.</summary>
    private static void UpdateSelectCharacterAvatar(object? body)
    {
        // Fields 1, 3 and 4 are numbers: class, slot and item. Field 0 chooses the screen and
        // field 2 names the model, so both stay text.
        if (StageFields(body, 5, "UpdateSelectCharacterAvatar") is not { } fields || Stage is not { } stage || fields.Read<int>(1, 3, 4) is not [int job, int slot, int itemID])
        {
            return;
        }

        // Anything but the exact words "create" and "select" is refused before a model is looked
        // up.
        bool creates = fields[0] == "create";
        if (!creates && fields[0] != "select")
        {
            LogManager.LogError("invalid selectCharacterType:" + fields[0]);
        }
        else if ((creates ? stage.GetCreaterGO(fields[2]) : stage.GetCharacterGO(fields[2])).Alive() is not { } model)
        {
            return;
        }
        else if ((EquipType)slot is EquipType.CLOTHES or EquipType.WEAPON)
        {
            // The two screens can show the same class, so their figures need different ids: class
            // 3 is 13 on the creation screen and 3 on the selection screen.
            Wear(model, slot, job, creates ? job + CreationIdOffset : job, itemID, isNormal: false);
        }
        else
        {
            // Fashion ends here as well, although Wear would accept it.
            LogManager.LogError("invalid equipType:" + slot);
        }
    }

    /// <summary>model|id|item.</summary>
    private static void UpdateSelectCharacterDragon(object? body)
    {
        // Takes exactly three fields. The model is looked up only among the selection's figures,
        // not among those being created.
        if (ScriptFields.Split(body) is not { } fields)
        {
            LogManager.LogError(NoText);
        }
        else if (fields.Count != 3)
        {
            LogManager.LogError("UpdateSelectCharacterDragon failed. 'arguments.Length' is not 3.");
        }
        else if (Stage is not { } stage || fields.Read<int>(1, 2) is not [int objID, int itemID])
        {
            return;
        }
        else if (stage.GetCharacterGO(fields[0]).Alive() is { } model)
        {
            AvatarRequests.SetDragon(model, objID, itemID);
        }
        else
        {
            LogManager.LogError("characterGO is null. characterGOName:" + fields[0]);
        }
    }

    /// <summary>model|id|item.</summary>
    private static void UpdatePlayerWing(object? body)
    {
        if (StageFields(body, 3, "UpdatePlayerWing") is { } fields && Stage is { } stage && fields.Read<int>(1, 2) is [int objID, int itemID])
        {
            // The looked-up figure is handed on without a check here, unlike in
            // UpdateSelectCharacterDragon.
            AvatarRequests.SetWing(stage.GetCharacterGO(fields[0]), objID, itemID);
        }
    }

    /// <summary>
    /// An empty body is caught first and gets a debug alert of its own; any other body goes to
    /// AtLeast, which is given the request's name.
    /// </summary>
    private static ScriptFields? StageFields(object? body, int count, string request)
    {
        if (ScriptFields.Split(body) is not null)
        {
            return ScriptFields.AtLeast(body, count, request);
        }

        LogManager.LogAlertDebug(NoText, LooksTag);
        return null;
    }

    /// <summary>image|1 or 0.</summary>
    private void SetUIPlayerEquipActive(object? body)
    {
        if (ScriptFields.Split(body) is not { } fields)
        {
            LogManager.LogError(NoText);
        }
        else if (fields.Count != 2)
        {
            LogManager.LogAlertDebug("'arguments' is null. or 'arguments.Length' is less than 2", "PlayerCommand.UpdatePlayerAvatar ");
        }
        else if (fields.Read<int>(1) is [int flag])
        {
            // Only 1 shows the equipment. A text such as "img|0" hides it, and so does any other
            // number.
            SendNotification(NotiConst.AVATAR, new object?[] { UIViewUtil.GetUIModelByName(fields[0]), flag == 1, true }, "SetAvatarActive");
        }
    }
}
