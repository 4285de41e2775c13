namespace LuaLayer;

/// <summary>The game centre's answer to the version request.</summary>
public sealed class GameVersion
{
    /// <summary>The current data version.</summary>
    public string? clientVersion;

    /// <summary>The base address of the resource files, without a final "/".</summary>
    public string? clientPath;

    /// <summary>The page from which a new application is installed.</summary>
    public string? downloadAppUrl;

    public int sendLog;
}
