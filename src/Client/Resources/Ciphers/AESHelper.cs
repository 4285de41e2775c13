/*
 * Encrypts and decrypts text with a key and a vector that are themselves given as text. Both
 * directions size them through Fit, so they agree on the bytes.
 */
using System.Security.Cryptography;
using System.Text;

namespace Client.Resources;

/// <summary>Text to Base64 of AES-256-CBC and back. Every failure reaches the caller.</summary>
public static class AESHelper
{
    public static string AESEncrypt(string data, string key, string vector)
    {
        using var aes = CreateCipher(key);
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(data), Fit(vector, 16)));
    }

    public static string AESDecrypt(string data, string key, string vector)
    {
        using var aes = CreateCipher(key);
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(data), Fit(vector, 16)));
    }

    private static Aes CreateCipher(string key)
    {
        var aes = Aes.Create();
        aes.Key = Fit(key, 32);
        return aes;
    }

    /// <summary>
    /// A key of 5 ASCII letters gets 27 spaces; a longer one is cut to 32 bytes. UTF-8 never has
    /// fewer bytes than characters, so the slice cannot run short.
    /// </summary>
    private static byte[] Fit(string text, int length) => Encoding.UTF8.GetBytes(text.PadRight(length))[..length];
}
