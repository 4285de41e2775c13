using Engine.Content;
using Engine.Platform;

namespace Client.Resources;

public sealed partial class MetaDataManager
{
    private readonly Dictionary<string, Dictionary<string, string?>> _locales = [];
    private string? _curLang;
    private string _language = "";

    /// <summary>
    /// Makes the language of the player's settings the current one. The first start stores there the system's language,
    /// or the first on offer when that is not among them.
    /// </summary>
    public void InitLanguageData(bool isChange = false)
    {
        if (GetLanguage() is [_, ..] language)
        {
            (AppConst.CurLanguage, _curLang) = (language, null);
        }
    }

    public void SetLocale(string lang, Dictionary<string, string?> locale)
    {
        if (_locales.ContainsKey(lang))
        {
            LogManager.LogError("The locale is already existed. lang:" + lang);
        }

        _locales[lang] = locale;
    }

    /// <summary>The key's text in the player's language, or else the key itself. The first call after <see cref="InitLanguageData"/> fixes the language.</summary>
    public string LanguageFormat(string key)
    {
        _curLang ??= ChooseLocale();
        if (!_locales.TryGetValue(_curLang, out var locale))
        {
            LogManager.LogError("LanguageFormat failed. The locale is not existed. lang:" + AppConst.CurLanguage);
            return key;
        }

        string? text = locale.GetValueOrDefault(key) ?? Missing<string>("LanguageFormat failed. value is null. key:" + key);
        return string.IsNullOrEmpty(text) ? key : text;
    }

    private static string ChooseLocale()
    {
        string? code = Languages.LocaleOf(AppConst.CurLanguage);
        if (code is null)
        {
            LogManager.LogError($"invalid CurLanguage:{AppConst.CurLanguage} default lang: {Languages.FallbackLocale}");
        }

        return code ?? Languages.FallbackLocale;
    }

    private string GetLanguage()
    {
        var settings = SettingsManager.Instance;
        if (settings.Language is [_, ..] chosen)
        {
            return _language = chosen;
        }

        if (BuiltIn.Load<TextAsset>(MetaDataConst.LANGUAGE_PATH) is { } asset
            && Json.Read<LanguageInfo>(asset.Text)?.language is { } offered)
        {
            _language = _language.Length > 0 ? _language : Languages.Choose(offered.Split('#'), Device.Current.Language);
            SettingsManager.NeedSettingLanguage = true;
            settings.SaveLanguage(_language);
        }

        return _language;
    }
}
