using System.Security.Cryptography;
using System.Text;

namespace Client.Framework;

public static class MD5Helper
{
    /// <summary>Upper-case hexadecimal, each byte without a leading zero. Archive passwords rely on exactly this form.</summary>
    public static string Encrypt(string str) => string.Concat(MD5.HashData(Encoding.UTF8.GetBytes(str)).Select(b => $"{b:X}"));
}
