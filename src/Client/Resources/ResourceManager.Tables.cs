using Engine.Content;

namespace LuaLayer;

// Tables and wave files answer inside the call, or log why not. Locales come from a bundle, on a later frame.
public sealed partial class ResourceManager
{
    private const string TablesTag = "ResourceManager.LoadMetaData";

    private readonly TextArchives _archives = new();

    /// <summary>Fills the store, then calls.</summary>
    public void LoadMetaData(string fileName, Action? action)
    {
        if (CanLoad(() => LogManager.LogAlertDebug("LoadMetaData failed. Invalid res mode " + AppConst.RES_MODE, TablesTag))
            && _archives.LoadMetaDataFromZip(fileName, "text is null. fileNameTemp:") is { } text)
        {
            MetaDataManager.Instance.ParseMetaData(fileName, text);
            Guard.Run(this, action);
        }
    }

    /// <summary>Calls with the table's name and text, and fills the store afterwards.</summary>
    public void LoadMetaData(string fileName, LuaFunction? func) =>
        LoadMetaDataForScript(fileName, func, text => func?.Call(fileName, text));

    public void LoadMetaData(string fileName, LuaFunction? func, object? param0, object? param1) =>
        LoadMetaDataForScript(fileName, func, text => func?.Call(fileName, text, param0, param1));

    public void LoadWaveData(string fileName, Action<string>? func)
    {
        if (CanLoad(() => LogManager.LogAlertDebug("Invalid res mode " + AppConst.RES_MODE, "ResourceManager.LoadWaveData"))
            && _archives.LoadWaveDataFormZip(fileName) is { } text
            && func is not null)
        {
            Guard.Run(this, text, func);
        }
    }

    public void LoadWaveData(string fileName, LuaFunction? func, object? param0, object? param1)
    {
        using (func)
        {
            LoadWaveData(fileName, text => func?.Call(fileName, text, param0, param1));
        }
    }

    /// <summary>Stores the locale of a code such as "en_US", then calls with the code and the text.</summary>
    public void LoadLocales(string lang, LuaFunction? func)
    {
        if (CanLoad(() => LogManager.LogError("LoadLocales failed. invalid resMode: " + AppConst.RES_MODE)))
        {
            LoadTextAssetBundle(ResConst.LOCALES_CATEGORY, lang, asset => StoreLocale(lang, asset, func));
        }
    }

    private static void StoreLocale(string lang, TextAsset? asset, LuaFunction? func)
    {
        if (asset is null)
        {
            LogManager.LogAlertDebug(
                $"'obj' is null. Failed to Load text.{ResConst.LOCALES_CATEGORY} {lang}", "ResourceManager.LoadLocales");
        }

        Answer(func, asset?.Text, text =>
        {
            MetaDataManager.Instance.SetLocale(lang, Json.Read<Dictionary<string, string?>>(text) ?? []);
            func?.Call(lang, text);
        });
    }

    private void LoadMetaDataForScript(string fileName, LuaFunction? func, Action<string> call)
    {
        string? text = CanLoad(() => LogManager.LogAlertDebug("Invalid res mode " + AppConst.RES_MODE, TablesTag))
            ? _archives.LoadMetaDataFromZip(fileName, "The text is not existed. fileNameTemp:")
            : null;
        Answer(func, text, call);
        if (text is not null)
        {
            MetaDataManager.Instance.ParseMetaData(fileName, text);
        }
    }
}
