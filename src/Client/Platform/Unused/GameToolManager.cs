namespace LuaLayer;

/// <summary>A place among the managers for a level test's own state. Start-up does not register it.</summary>
public sealed class GameToolManager : Manager;
