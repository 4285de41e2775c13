namespace LuaLayer;

/// <summary>A script has asked for something impossible. It gets the message as an error; no managed stack trace would help it.</summary>
public sealed class ScriptException(string message) : Exception(message);
