namespace Net.Message;

/// <summary>The envelope in which a message travels.</summary>
public sealed class NetMessage(short code, object? content, object? luaContent)
{
    public NetMessage() : this(0, null, null)
    {
    }

    public NetMessage(short code, object? content) : this(code, content, null)
    {
    }

    public short Code { get; set; } = code;

    /// <summary>The record; in a request of the scripts, a memory stream of its bytes; null for a received code without a type.</summary>
    public object? Content { get; set; } = content;

    /// <summary>The record's bytes as they were received; null in a request.</summary>
    public object? LuaContent { get; set; } = luaContent;

    public override string ToString() => $"[{Code}]:\n{Content ?? "NULL"}\n{LuaContent ?? "NULL"}";
}
