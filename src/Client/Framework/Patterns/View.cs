namespace LuaLayer;

public interface IView
{
    void OnNotification(INotification notification);
}

/// <summary>A component that hears the notifications for which it has registered, unless their name has a command.</summary>
public class View : Base, IView
{
    public virtual void OnNotification(INotification notification)
    {
    }
}
