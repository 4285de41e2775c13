/*
 * Turns a script's text into a call that shows a model on a UI image, or takes it off again. Show
 * splits the text, reads its numbers and asks Pose for a rotation and an offset. Pose takes them
 * from the text itself for an NPC, and from metadata, through ShowParams, for weapons, monsters
 * and the like. Nothing is shown when one of these steps gives null.
 */
namespace Client.Players;

/// <summary>The scripts' texts that put a model on an image and take it off.</summary>
internal static class ModelRequests
{
    private const string NoText = "'str' is null or empty.";

    /// <summary>image|model|kind|row|width|height, then for an NPC |turn|x|y|z and for the others perhaps |distance.</summary>
    public static void Show(object? body)
    {
        if (ScriptFields.Split(body) is not { Count: >= 6 } fields)
        {
            LogManager.LogError(ScriptFields.Split(body) is null ? NoText : "'args' length is less than 6.");
        }
        else if (fields.Read<int>(2, 3) is [int kind, int rowID] && fields.Read<float>(4, 5) is [float width, float height]
            && Pose((EntityType)kind, rowID, fields) is var (rotation, offset))
        {
            UIViewUtil.ShowModelOnUI(fields[1], kind, fields[0], width, height, rotation, offset);
        }
    }

    /// <summary>Four fields, of which the first names the image.</summary>
    public static void Hide(object? body)
    {
        if (ScriptFields.Split(body) is { Count: 4 } fields)
        {
            UIViewUtil.HideUIModel(fields[0]);
        }
        else
        {
            LogManager.LogError(ScriptFields.Split(body) is null ? NoText : "'args' length is not 4.");
        }
    }

    /// <summary>
    /// Null stops the request, while a kind without an arm of its own is still shown, unturned and
    /// at zero offset. For a monster with UIShow_param [180, 0, -1, 5] and a seventh field of 0.5,
    /// the turn is 180 about the vertical axis and the offset is (0, -1, 5.5).
    /// </summary>
    private static (Vector3 Rotation, Vector3 Offset)? Pose(EntityType kind, int rowID, ScriptFields fields) => kind switch
    {
        EntityType.NPC => fields.Read<float>(6, 7, 8, 9) is [var turn, var x, var y, var z] ? (Vector3.Up * turn, new Vector3(x, y, z)) : null,
        EntityType.WEAPON => ShowParams(kind, rowID, 6) is { } p ? (new Vector3(p[0], p[1], p[2]), new Vector3(p[3], p[4], p[5])) : null,
        EntityType.MONSTER or EntityType.PLAYER or EntityType.WU_HUN or EntityType.MOUNT or EntityType.WING =>
            ShowParams(kind, rowID, 4) is { } p && (fields.Count > 6 ? fields.Read<float>(6) : [0]) is [var nearer]
                ? (Vector3.Up * p[0], new Vector3(p[1], p[2], p[3] + nearer))
                : null,
        _ => (Vector3.Zero, Vector3.Zero),
    };

    private static List<float>? ShowParams(EntityType kind, int rowID, int count)
    {
        var tables = MetaDataManager.Instance;
        var values = kind switch
        {
            EntityType.MONSTER => tables.GetMonsterMetaData(rowID)?.UIShow_param,
            EntityType.PLAYER => tables.GetRoleMetaData(rowID)?.UIShow_param,
            _ => tables.GetItemMetaData(rowID)?.UIShow_param,
        };
        // A missing row, a missing list and a short list all fail this one comparison, since null
        // >= count is false. Surplus numbers are let through and ignored by Pose.
        if (values?.Count >= count)
        {
            return values;
        }

        LogManager.LogError($"ShowModelOnUI failed. UIShow_param does not hold {count} numbers. entityType:{kind}; id:{rowID}.");
        return null;
    }
}
