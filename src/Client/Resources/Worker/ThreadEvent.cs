namespace LuaLayer;

/// <summary>A job for the <see cref="ThreadManager"/>.</summary>
[Exported]
public sealed class ThreadEvent
{
    public string? Key;
    public List<object?> evParams = [];
}

/// <summary>What a job reports back.</summary>
[Exported]
public sealed class NotiData(string name, object? param)
{
    public readonly string evName = name;
    public readonly object? evParam = param;
}
