namespace LuaLayer;

/// <summary>The credentials of a voice service: settings of the build, empty unless it has one.</summary>
public sealed class VoiceManager : Manager
{
    public static string AppKey => BuildKeys.Current.VoiceAppKey;

    public static string AppSecret => BuildKeys.Current.VoiceAppSecret;

    public static string ApiKey => BuildKeys.Current.VoiceApiKey;
}
