/*
 * Loads the encrypted text asset, decodes it into an AppConfig and copies the fields into
 * AppConst, logging each value on the way. Decoding finishes before the first value is copied, so
 * a text that cannot be read leaves the settings as they were.
 */
using Engine.Content;

namespace Client.Resources;

internal static class AppConfigReader
{
    /// <summary>Reads the built-in configuration into <see cref="AppConst"/>. A missing or unreadable one changes nothing.</summary>
    public static void InitAppConfig()
    {
        AppConfig? config = null;
        if (BuiltIn.Load<TextAsset>(GameConst.APP_CONFIG) is { } asset)
        {
            // The assignment is the last step, so a failure in decryption or parsing leaves config
            // null and leads to the error below.
            Guard.Run(asset, () => config = BuildKeys.ReadEncrypted<AppConfig>(asset));
        }

        // JSON can set the field to null in spite of its declared type. Apply would then fail at
        // the split, with some settings already changed.
        if (config is { language: not null })
        {
            Apply(config);
            LogManager.LogDebug("InitAppConfig successfully.");
        }
        else
        {
            LogManager.LogError("Load appConfig failed.");
        }
    }

    private static void Apply(AppConfig config)
    {
        // The second argument is an assignment, whose value is what was assigned: the setting is
        // stored first and then logged.
        Note(nameof(AppConst.AppVersion), AppConst.AppVersion = config.appVersion);
        Note(nameof(AppConst.Platform), AppConst.Platform = config.platform);
        Note(nameof(AppConst.Language), AppConst.Language = config.language);
        // "Chinese#English" gives "Chinese"; a text without "#" is taken whole.
        Note(nameof(AppConst.CurLanguage), AppConst.CurLanguage = config.language.Split('#')[0]);
        Note(nameof(AppConst.DataPlatform), AppConst.DataPlatform = config.dataPlatform);
        Note(nameof(AppConst.InternalNetGameCenterURL), AppConst.InternalNetGameCenterURL = config.internalNetGameCenterURL);
        Note(nameof(AppConst.InternalNetGameVersion), AppConst.InternalNetGameVersion = config.internalNetGameVersion);
        Note(nameof(AppConst.InternetGameCenterURL), AppConst.InternetGameCenterURL = config.internetGameCenterURL);
        Note(nameof(AppConst.InternetGameVersion), AppConst.InternetGameVersion = config.internetGameVersion);
        Note(nameof(AppConst.SHOW_APP_VIEW), AppConst.SHOW_APP_VIEW = config.showAppView || Application.IsDevelopment);
        // LogManager gets the same value, and gets it before this line is logged.
        Note(nameof(AppConst.DEBUG_MODE), AppConst.DEBUG_MODE = LogManager.IsDebug = config.isDebug);
        Note(nameof(AppConst.GUIDE_MODE), AppConst.GUIDE_MODE = config.isGuide);
        Note(nameof(AppConst.UPDATE_MODE), AppConst.UPDATE_MODE = config.isUpdate);
        Note(nameof(AppConst.SHOW_NET_SWITCH), AppConst.SHOW_NET_SWITCH = config.showNetSwitch);
        Note(nameof(AppConst.DefaultNet), AppConst.DefaultNet = config.defaultNet);
    }

    /// <summary>
    /// A value that the JSON set to null is logged as empty text.
    /// </summary>
    private static void Note(string name, object value) => LogManager.LogDebug($"AppConst.{name}:{value}");
}
