namespace LuaLayer.Debugger;

/// <summary>A place among the managers for a debugger's bridge. Start-up does not register it.</summary>
public sealed class DebuggerManager : Manager;
