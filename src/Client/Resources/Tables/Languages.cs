namespace Client.Resources;

/// <summary>The languages that the client can tell apart.</summary>
public static class Languages
{
    public const string Chinese = "Chinese";
    public const string ChineseTraditional = "ChineseTraditional";
    public const string English = "English";

    public const string FallbackLocale = "zh_CN";

    /// <summary>Null for a language that has no locale.</summary>
    public static string? LocaleOf(string language) => language switch
    {
        Chinese => "zh_CN",
        ChineseTraditional => "zh_TW",
        English => "en_US",
        _ => null,
    };

    /// <summary>The offered language that suits a system tag such as "zh-TW" best; the first when none does.</summary>
    public static string Choose(string[] offered, string systemTag)
    {
        string[] wanted = systemTag.Split('-', '_') switch
        {
            ["zh", "Hant" or "TW" or "HK" or "MO", ..] => [ChineseTraditional, Chinese],
            ["zh", ..] => [Chinese],
            ["en", ..] => [English],
            _ => [],
        };
        return wanted.FirstOrDefault(offered.Contains, offered[0]);
    }

    /// <summary>The name under which a table's translation into the player's language is packed.</summary>
    public static string Translated(string table) => $"{table}@{AppConst.CurLanguage}";
}
