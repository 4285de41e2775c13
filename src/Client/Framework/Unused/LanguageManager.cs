namespace Client.Framework;

/// <summary>One entry of a localisation table.</summary>
public sealed class Locale
{
    public string key = "";
    public string value = "";
}

public sealed class LanguageManager : Singleton<LanguageManager>;
