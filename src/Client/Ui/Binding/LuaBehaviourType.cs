namespace LuaLayer;

/// <summary>The events of a widget that a script function can be bound to.</summary>
public enum LuaBehaviourType
{
    NONE,
    CLICK,
    DRAG,
    INPUT,
    SLIDER,
    POINTER_DONW,
    POINTER_UP,
}
