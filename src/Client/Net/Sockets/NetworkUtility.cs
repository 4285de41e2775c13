using System.Net;
using System.Net.Sockets;

namespace SimpleNetwork;

public static class NetworkUtility
{
    public static bool isIPv4(string? ipAddr) => Parse(ipAddr)?.AddressFamily == AddressFamily.InterNetwork;

    public static bool isIPv6(string? ipAddr) => Parse(ipAddr)?.AddressFamily == AddressFamily.InterNetworkV6;

    /// <summary>An IPv4 literal under the well-known NAT64 prefix (RFC 6052), an IPv6 literal as it is, else null.</summary>
    public static string? mapToIPv6(string? ipAddr) => Parse(ipAddr)?.GetAddressBytes() switch
    {
        null => null,
        [var a, var b, var c, var d] => $"64:ff9b::{a:x2}{b:x2}:{c:x2}{d:x2}",
        _ => ipAddr,
    };

    internal static bool IsLoopback(string ipAddr) => Parse(ipAddr) is { } address && IPAddress.IsLoopback(address);

    private static IPAddress? Parse(string? text) => IPAddress.TryParse(text, out var address) ? address : null;
}
