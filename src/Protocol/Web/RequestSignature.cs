using System.Security.Cryptography;
using System.Text;

namespace Protocol;

/// <summary>How requests to the game centre are signed.</summary>
public static class RequestSignature
{
    public const string HeaderName = "Authorization";

    /// <summary>Platform id and client version follow, as two more segments.</summary>
    public const string VersionPath = "/apiv1/game/req/versionInfo/";

    private const string Scheme = "telvan";

    /// <summary>Base64 of HMAC-SHA256.</summary>
    public static string Sign(string key, string data) =>
        Convert.ToBase64String(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(data)));

    /// <summary>The value of the header for a request's path and its message text, if it has one.</summary>
    public static string Header(string accessKeyId, string secret, string path, string? message = null) =>
        $"{Scheme} {accessKeyId} {Sign(secret, path + message)}";
}
