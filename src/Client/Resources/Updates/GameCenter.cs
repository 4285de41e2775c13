using Protocol;

namespace Client.Resources;

/// <summary>The signed request by which the client learns the current version.</summary>
public static class GameCenter
{
    public const string CLIENT_URL = RequestSignature.VersionPath + "{0}/{1}";
    public const string AUTHORIZATION = RequestSignature.HeaderName;

    private static string ACCESS_KEY => BuildKeys.Current.AccessKey;

    private static string SECRET_KEY => BuildKeys.Current.SigningSecret;

    /// <summary>The JSON of a <see cref="GameVersion"/>, "error", or null without an answer. It blocks until then.</summary>
    public static string? GetClientUrl(string url, string platform, string version)
    {
        string path = string.Format(CLIENT_URL, platform, version);
        Dictionary<string, string> headers = new() { [AUTHORIZATION] = Signature(path, null) };
        return Decrypt(NetworkManager.HttpRequest(url + path, null, headers));
    }

    public static string Signature(string path, string? message) => RequestSignature.Header(ACCESS_KEY, SECRET_KEY, path, message);

    public static string? Decrypt(string? text) => text is null or "error" ? text : NetworkManager.StringDecrypt(text);
}
