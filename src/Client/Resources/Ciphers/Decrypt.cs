using System.Text;
using VezuzaDadeDodido.Socket;

namespace VezuzaDadeDodido.Decrypt;

/// <summary>Opens files that begin with the marker, a flag for zlib and a flag for AES. Any other data passes through unchanged.</summary>
public static class Decrypt
{
    private static ReadOnlySpan<byte> Header => "9tarn"u8;

    private static byte[] AesKey => Encoding.UTF8.GetBytes(BuildKeys.Current.MarkedFileKey);

    private static byte[] AesIV => Encoding.UTF8.GetBytes(BuildKeys.Current.MarkedFileVector);

    /// <summary>Every failure reaches the caller.</summary>
    public static byte[] DecryptData(byte[] data)
    {
        if (!data.AsSpan().StartsWith(Header))
        {
            return data;
        }

        if (data[Header.Length..] is not [var compressed, var encrypted, .. var payload])
        {
            throw new InvalidDataException("The marker is not followed by its two flags.");
        }

        byte[] plain = encrypted == 1 ? MsgProcess.DeAes(AesKey, AesIV, payload) : payload;
        return compressed == 1 ? MsgProcess.DecomBytes(plain) : encrypted == 1 ? plain : data;
    }

    public static string DecryptData(string text) => MsgProcess.BytesToString(DecryptData(Encoding.UTF8.GetBytes(text)), Encoding.UTF8);
}
