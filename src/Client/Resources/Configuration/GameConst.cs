namespace Client.Resources;

/// <summary>The file and setting names of start-up.</summary>
public static class GameConst
{
    public const string APP_CONFIG = "AppConfig";
    public const string FILES_NAME = "files.txt";
    public const string DATA_VERSION = "DataVersion";
    public const string INTERNAL_NET = "InternalNet";
    public const string INTERNET = "Internet";
}
