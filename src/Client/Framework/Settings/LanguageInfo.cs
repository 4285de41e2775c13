namespace Client.Framework;

/// <summary>The built-in text "Config/Language".</summary>
public sealed class LanguageInfo
{
    /// <summary>The offered languages joined by "#", the default first.</summary>
    public string? language;
}
