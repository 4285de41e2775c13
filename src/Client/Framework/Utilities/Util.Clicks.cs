/*
 * Connects script functions to a node's pointer clicks through its EventTriggerListener.
 */
using Engine.Ui;

namespace LuaLayer;

public static partial class Util
{
    /// <summary>Earlier handlers stay.</summary>
    public static void AddClick(Node go, LuaFunction luaFunction, object? param = null) =>
        EventTriggerListener.GetListener(go).onPointerClick += (_, _) => luaFunction.Call(go, param);

    /// <summary>
    /// Drops every click handler of the node, not only those from AddClick.
    /// </summary>
    public static void ClearClick(Node go) => EventTriggerListener.GetListener(go).onPointerClick = null;

    /// <summary>Only dims the image.</summary>
    public static void ClearClick(Image image) => image.Alpha = 0.5f;
}
