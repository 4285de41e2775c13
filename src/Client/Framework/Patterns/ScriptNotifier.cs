namespace Framwork.Patterns;

/// <summary>Where notifications leave for the scripts. A test sets a subclass as the service to hear them.</summary>
public class ScriptNotifier
{
    /// <summary>Name, body and type; the script gets exactly as many arguments as the sender gave.</summary>
    public virtual void Send(params object?[] arguments)
    {
        // The managers that are made first report before the scripts have started.
        if (LuaManager.State is { HasScripts: true })
        {
            Util.CallLuaMethodWith("Game", "OnNotificationHandle", arguments);
        }
    }
}
