/*
 * Gives static access to the client's settings, while the values themselves live in a State object
 * that Services supplies. The setting properties pass each read and write on to the State field of
 * the same name. The field initialisers hold until AppConfigReader replaces those that AppConfig
 * carries; code that reads a setting earlier sees the built-in value.
 */
using Engine.Platform;

namespace Client.Resources;

/// <summary>The client's configuration: built-in values at first, those of <see cref="AppConfig"/> once start-up has read it.</summary>
[Exported]
public static class AppConst
{
    /// <summary>
    /// Constants are compiled into the assemblies that use them, so a changed value reaches those
    /// only when they are rebuilt.
    /// </summary>
    public const int GAME_FRAME_RATE = 30;
    public const string APP_NAME = "Telvan";
    public const string LUA_TEMP_DIR = "LuaTemp/";
    public const string APP_PREFIX = "Telvan_";
    public const string EXT_NAME = ".resource";
    /// <summary>
    /// GetRealAssetPath in BundleStore returns this name as it stands, without lower case or
    /// extension.
    /// </summary>
    public const string STREAMING_ASSETS_DIR = "StreamingAssets";

    private const string LocalGameCenter = "http://127.0.0.1:8091";

    /// <summary>
    /// Setting this alone does not touch LogManager.IsDebug; AppConfigReader sets the two together.
    /// </summary>
    public static bool DEBUG_MODE
    {
        get => Current.DEBUG_MODE;
        set => Current.DEBUG_MODE = value;
    }

    public static bool REMOTE_DEBUG
    {
        get => Current.REMOTE_DEBUG;
        internal set => Current.REMOTE_DEBUG = value;
    }

    /// <summary>
    /// AppConfig has no field for this, so it stays at ASSET_BUNDLE until code in this assembly
    /// sets it.
    /// </summary>
    public static AppResMode RES_MODE
    {
        get => Current.RES_MODE;
        internal set => Current.RES_MODE = value;
    }

    public static bool SHOW_APP_VIEW
    {
        get => Current.SHOW_APP_VIEW;
        set => Current.SHOW_APP_VIEW = value;
    }

    public static bool SHOW_NET_SWITCH
    {
        get => Current.SHOW_NET_SWITCH;
        set => Current.SHOW_NET_SWITCH = value;
    }

    public static bool GUIDE_MODE
    {
        get => Current.GUIDE_MODE;
        set => Current.GUIDE_MODE = value;
    }

    public static string AppVersion
    {
        get => Current.AppVersion;
        set => Current.AppVersion = value;
    }

    /// <summary>
    /// Not part of AppConfig either: reading the configuration leaves it as it is.
    /// </summary>
    public static string DataVersion
    {
        get => Current.DataVersion;
        set => Current.DataVersion = value;
    }

    public static string Platform
    {
        get => Current.Platform;
        set => Current.Platform = value;
    }

    public static string Language
    {
        get => Current.Language;
        set => Current.Language = value;
    }

    /// <summary>
    /// Held apart from Language and not derived from it. Whoever changes the list must see to it
    /// that this still names one of its entries.
    /// </summary>
    public static string CurLanguage
    {
        get => Current.CurLanguage;
        set => Current.CurLanguage = value;
    }

    public static string DataPlatform
    {
        get => Current.DataPlatform;
        set => Current.DataPlatform = value;
    }

    public static string InternalNetGameCenterURL
    {
        get => Current.InternalNetGameCenterURL;
        set => Current.InternalNetGameCenterURL = value;
    }

    public static string InternalNetGameVersion
    {
        get => Current.InternalNetGameVersion;
        set => Current.InternalNetGameVersion = value;
    }

    public static string InternetGameCenterURL
    {
        get => Current.InternetGameCenterURL;
        set => Current.InternetGameCenterURL = value;
    }

    public static string InternetGameVersion
    {
        get => Current.InternetGameVersion;
        set => Current.InternetGameVersion = value;
    }

    public static string DefaultNet
    {
        get => Current.DefaultNet;
        set => Current.DefaultNet = value;
    }

    public static bool UPDATE_MODE
    {
        get => Current.UPDATE_MODE;
        set => Current.UPDATE_MODE = value;
    }

    /// <summary>
    /// Other assemblies can read this but not set it, and the configuration does not change it.
    /// </summary>
    public static bool LUA_BUNDLE_MODE
    {
        get => Current.LUA_BUNDLE_MODE;
        internal set => Current.LUA_BUNDLE_MODE = value;
    }

    public static bool LUA_BYTE_MODE
    {
        get => Current.LUA_BYTE_MODE;
        internal set => Current.LUA_BYTE_MODE = value;
    }

    public static string FrameworkRoot => Folders.Data + "/LuaLayer";

    /// <summary>
    /// Looked up on each access and not cached here, so a property always works on the State that
    /// Services gives at that moment.
    /// </summary>
    private static State Current => Services.Get<State>();

    /// <summary>
    /// Private, so other classes reach the settings only through the properties above. Each field
    /// needs a usable initial value, since a missing or unreadable configuration leaves them in
    /// force.
    /// </summary>
    private sealed class State
    {
        public bool DEBUG_MODE;
        public bool REMOTE_DEBUG;
        public AppResMode RES_MODE = AppResMode.ASSET_BUNDLE;
        public bool SHOW_APP_VIEW = true;
        public bool SHOW_NET_SWITCH = true;
        public bool GUIDE_MODE = true;
        public string AppVersion = "0.0.1";
        public string DataVersion = "0.0.1";
        public string Platform = "telvan";
        /// <summary>
        /// CurLanguage starts as the first of these, by the same rule that AppConfigReader applies
        /// to a configured list.
        /// </summary>
        public string Language = "Chinese#English";
        public string CurLanguage = "Chinese";
        public string DataPlatform = "Chinese";
        /// <summary>
        /// Without a configuration both the internal and the internet address point to the local
        /// machine.
        /// </summary>
        public string InternalNetGameCenterURL = LocalGameCenter;
        public string InternalNetGameVersion = "1.0.0";
        public string InternetGameCenterURL = LocalGameCenter;
        public string InternetGameVersion = "1.0.0";
        public string DefaultNet = GameConst.INTERNET;
        public bool UPDATE_MODE = true;
        public bool LUA_BUNDLE_MODE = true;
        public bool LUA_BYTE_MODE = true;
    }
}
