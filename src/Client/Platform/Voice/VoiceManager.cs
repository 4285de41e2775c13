namespace LuaLayer;

/// <summary>The credentials of a voice service: settings of the build, empty unless it has one.</summary>
public sealed class VoiceManager : Manager
{
    public static string AppKey => BuildKeys.Current.VoiceAppKey;

    public static string AppSecret => BuildKeys.Current.VoiceAppSecret;

    public static string ApiKey => BuildKeys.Current.VoiceApiKey;
}

public sealed class VoiceMessage
{
    public ulong RequestID { get; set; }

    public string? Text { get; set; }

    public int Duration { get; set; }

    public string? DownloadURL { get; set; }

    public int FileSize { get; set; }

    public string? LocalPath { get; set; }

    /// <summary>As scripts read it.</summary>
    public override string ToString() => $"{RequestID}#{DownloadURL}#{Duration}#{LocalPath}#{Text}";
}
