using System.Text.RegularExpressions;

namespace Client.Framework;

/// <summary>Takes keys, tokens, passwords and device ids out of a JSON text or an address before it is logged.</summary>
internal static partial class LogMask
{
    private const string SecretName = @"[\w-]*(key|token|secret|password|session|imei|device_?id|udid|uuid|idfa|mac(_?address)?)";

    public static string Apply(string text) => InQuery().Replace(InJson().Replace(text, "${name}\"***\""), "${name}***");

    [GeneratedRegex($$"""(?<name>"{{SecretName}}"\s*:\s*)("([^"\\]|\\.)*"|-?\d+)""", RegexOptions.IgnoreCase)]
    private static partial Regex InJson();

    [GeneratedRegex($"""(?<name>(^|[?&]){SecretName}=)[^&\s"]*""", RegexOptions.IgnoreCase)]
    private static partial Regex InQuery();
}
