/*
 * Binds script functions to the pointer-down, pointer-up and drag events of a node. The public
 * methods pick the event and go through BindHandler or UnbindPointer, which reach the node's
 * listener by HandlerOf and keep _luaFuncDicts in step with it. A node has one handler slot per
 * event, so a new binding takes the place of the last, with or without a param.
 */
using static LuaLayer.LuaBehaviourType;

namespace LuaLayer;

public sealed partial class LuaBehaviour
{
    public void AddPointerDown(Node? go, LuaFunction? luaFunc) => BindPointer(POINTER_DONW, go, luaFunc);

    public void AddPointerDown(Node? go, LuaFunction? luaFunc, object? param) => BindPointer(POINTER_DONW, go, luaFunc, param);

    public void AddPointerUp(Node? go, LuaFunction? luaFunc) => BindPointer(POINTER_UP, go, luaFunc);

    public void AddPointerUp(Node? go, LuaFunction? luaFunc, object? param) => BindPointer(POINTER_UP, go, luaFunc, param);

    public void AddDrag(Node? go, LuaFunction? luaFunc) => BindPointer(DRAG, go, luaFunc);

    public void AddDrag(Node? go, LuaFunction? luaFunc, object? param) => BindPointer(DRAG, go, luaFunc, param);

    public void RemovePointerDown(Node? go) => UnbindPointer(POINTER_DONW, go);

    public void RemovePointerUp(Node? go) => UnbindPointer(POINTER_UP, go);

    public void RemoveDrag(Node? go) => UnbindPointer(DRAG, go);

    /// <summary>
    /// Returns the listener's field by reference, so callers assign straight into it. A type other
    /// than DRAG and POINTER_UP ends at onPointerDown, so a new event needs its own branch here.
    /// </summary>
    private static ref EventTriggerListener.VoidDelegate? HandlerOf(Node go, LuaBehaviourType type)
    {
        var listener = EventTriggerListener.GetListener(go);
        return ref type == DRAG ? ref listener.onDrag : ref type == POINTER_UP ? ref listener.onPointerUp : ref listener.onPointerDown;
    }

    /// <summary>
    /// The lambda is built before luaFunc is checked, but BindHandler stores it only once IsGiven
    /// has passed.
    /// </summary>
    private void BindPointer(LuaBehaviourType type, Node? go, LuaFunction? luaFunc) =>
        BindHandler(type, go, luaFunc, (node, eventData) => luaFunc!.Call(node, eventData));

    private void BindPointer(LuaBehaviourType type, Node? go, LuaFunction? luaFunc, object? param) =>
        BindHandler(type, go, luaFunc, (node, eventData) => luaFunc!.Call(node, eventData, param));

    private void BindHandler(LuaBehaviourType type, Node? go, LuaFunction? luaFunc, EventTriggerListener.VoidDelegate handler)
    {
        if (Exists(go, NoNode) && IsGiven(luaFunc, go))
        {
            // The result can be ignored: the assignment below overwrites an earlier handler by
            // itself.
            _luaFuncDicts.CacheLuaFunc(go, luaFunc, type);
            HandlerOf(go, type) = handler;
        }
    }

    private void UnbindPointer(LuaBehaviourType type, Node? go)
    {
        if (Exists(go, NoNode))
        {
            HandlerOf(go, type) = null;
            _luaFuncDicts.Remove(go, type);
        }
    }
}
