namespace LuaLayer;

/// <summary>A long-lived service: a component on its own node under "[GameMain]", found through <see cref="ManagerUtil"/>.</summary>
public class Manager : Base
{
    public virtual int Priority => 0;

    public virtual void Shutdown()
    {
    }
}
