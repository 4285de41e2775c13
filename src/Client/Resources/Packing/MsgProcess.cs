using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using ICSharpCode.SharpZipLib.Zip.Compression.Streams;

namespace VezuzaDadeDodido.Socket;

/// <summary>The byte helpers of marked files and fixed-layout records. Texts are GB2312 unless an encoding is given.</summary>
public static class MsgProcess
{
    private static readonly Encoding Enc = CodePagesEncodingProvider.Instance.GetEncoding("GB2312")!;

    public static byte[] StringToBytes(string text, Encoding? encoding = null) => (encoding ?? Enc).GetBytes(text);

    /// <summary>Up to the first NUL.</summary>
    public static string BytesToString(byte[] bytes, Encoding? encoding = null) => (encoding ?? Enc).GetString(bytes).Split('\0', 2)[0];

    public static byte[] DeAes(byte[] key, byte[] iv, byte[] data)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return aes.DecryptCbc(data, iv);
    }

    public static byte[] DecomBytes(byte[] data)
    {
        using var zlib = new InflaterInputStream(new MemoryStream(data));
        var plain = new MemoryStream();
        zlib.CopyTo(plain);
        return plain.ToArray();
    }

    /// <summary>The plain length in four little-endian bytes, then the zlib stream.</summary>
    public static byte[] ByteToRar(byte[] bytes)
    {
        var packed = new MemoryStream();
        Span<byte> length = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        packed.Write(length);
        using (var zlib = new DeflaterOutputStream(packed))
        {
            zlib.Write(bytes);
        }

        return packed.ToArray();
    }
}
