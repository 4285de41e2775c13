using System.Globalization;

namespace Client.Resources;

/// <summary>The signed request by which the client learns the current version.</summary>
public static class GameCenter
{
    public const string CLIENT_URL = "/apiv1/game/req/versionInfo/{0}/{1}";
    public const string AUTHORIZATION = "Authorization";

    private static string ACCESS_KEY => BuildKeys.Current.AccessKey;

    private static string SECRET_KEY => BuildKeys.Current.SigningSecret;

    /// <summary>The JSON of a <see cref="GameVersion"/>, "error", or null without an answer. It blocks until then.</summary>
    public static string? GetClientUrl(string url, string platform, string version)
    {
        string path = string.Format(CultureInfo.InvariantCulture, CLIENT_URL, platform, version);
        return Decrypt(NetworkManager.HttpRequest(url + path, null, new Dictionary<string, string> { [AUTHORIZATION] = Signature(path, null) }));
    }

    public static string Signature(string path, string? message) => $"telvan {ACCESS_KEY} {NetworkManager.Signature(SECRET_KEY, path + message)}";

    public static string? Decrypt(string? text) => text is null or "error" ? text : NetworkManager.StringDecrypt(text);
}
