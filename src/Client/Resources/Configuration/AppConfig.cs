namespace Client.Resources;

/// <summary>The JSON object inside the encrypted built-in text "AppConfig".</summary>
public sealed class AppConfig
{
    public string appVersion = "";
    public string platform = "";

    /// <summary>The languages on offer, joined by "#". The first serves when the player's own is not among them.</summary>
    public string language = "";
    public string dataPlatform = "";
    public string internalNetGameCenterURL = "";
    public string internalNetGameVersion = "";
    public string internetGameCenterURL = "";
    public string internetGameVersion = "";
    public bool showAppView;
    public bool isDebug;
    public bool isGuide;
    public bool isUpdate;
    public bool showNetSwitch;
    public string defaultNet = "";
}
