/*
 * Turns atlas notifications into calls on AtlasProxy. AddAtlas expects an array of name,
 * permanence flag and objects; FaultOf words the log entry for a body that does not fit. Without a
 * registered proxy, well-formed requests do nothing.
 */
using Engine.Rendering;

namespace Client.Resources;

public sealed class AtlasCommand : SimpleCommand
{
    // The joypad takes its pictures from this one.
    private const string MainAtlas = "MainCoursesAtlas";

    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            // The array must have exactly three elements. Array covariance lets a Sprite[] pass as
            // the third.
            case "AddAtlas" when notification.Body is object?[] and [string atlasName, bool isPermanent, object?[] objs]:
                AddAtlas(atlasName, isPermanent, objs);
                break;
            case "AddAtlas":
                LogManager.LogError(FaultOf(notification.Body));
                break;
            case "ClearTempAtlas":
                ProxyUtil.AtlasProxy?.ClearTempAtals();
                break;

            // Nothing here sends these yet.
            case "RemoveAtlas" when notification.Body is string atlasName:
                ProxyUtil.AtlasProxy?.RemoveAtlas(atlasName);
                break;
            case "RemoveAtlas":
                LogManager.LogError("param is not string.");
                break;
            case "ClearAtlas":
                ProxyUtil.AtlasProxy?.ClearAtlas();
                break;
            case "LoadAndCacheTempAtlas":
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type);
                break;
        }
    }

    /// <summary>
    /// Each arm relies on those above it: ["A", 1, null] is reported for its second element, and
    /// the last arm is left with only the third to blame.
    /// </summary>
    private static string FaultOf(object? body) => (body as object?[]) switch
    {
        null => "param is not object[].",
        { Length: not 3 } => "args.Length != 3",
        [not string, _, _] => "atlasName is null.",
        [_, not bool, _] => "args[1] is not bool",
        [var atlasName, _, _] => "objs is null. atlasName:" + atlasName,
    };

    /// <summary>
    /// Anything that is not a living sprite becomes null and is logged with its position; the array
    /// keeps its length and order.
    /// </summary>
    private static Sprite? AsSprite(object? obj, int index)
    {
        var sprite = obj.Alive() as Sprite;
        if (sprite is null)
        {
            LogManager.LogError("sprite is null. i:" + index);
        }

        return sprite;
    }

    private void AddAtlas(string atlasName, bool isPermanent, object?[] objs)
    {
        if (ProxyUtil.AtlasProxy is { } atlases)
        {
            atlases.AddAtlas(atlasName, [.. objs.Select(AsSprite)], isPermanent);
            if (atlasName == MainAtlas)
            {
                // Sent after the atlas is handed to the proxy, so that a receiver can look the
                // sprites up there.
                SendNotification("SetJoypadSprite");
            }
        }
    }
}
