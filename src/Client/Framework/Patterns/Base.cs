/*
 * Forwards a view's list of notification names to the controller, to register or remove them; a
 * null or empty list does nothing.
 */
namespace LuaLayer;

/// <summary>The base of managers and views.</summary>
public class Base : Component
{
    public static void RegisterNotification(IView view, string[]? names)
    {
        if (names is [_, ..])
        {
            Controller.Instance.RegisterViewCommand(view, names);
        }
    }

    public static void RemoveNotification(IView view, string[]? names)
    {
        if (names is [_, ..])
        {
            Controller.Instance.RemoveViewCommand(view, names);
        }
    }
}
