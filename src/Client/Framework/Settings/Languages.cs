namespace Client.Framework;

/// <summary>The built-in text "Config/Language".</summary>
public sealed class LanguageInfo
{
    /// <summary>The offered languages joined by "#", the default first.</summary>
    public string? language;
}

/// <summary>One entry of a localisation table.</summary>
public sealed class Locale
{
    public string key = "";
    public string value = "";
}

public sealed class LanguageManager : Singleton<LanguageManager>;
