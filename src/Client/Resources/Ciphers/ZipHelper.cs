using System.IO.Compression;
using System.Text;
using ICSharpCode.SharpZipLib.Checksum;
using ICSharpCode.SharpZipLib.Encryption;
using ICSharpCode.SharpZipLib.Zip;
using static System.Buffers.Binary.BinaryPrimitives;
using ZipFile = ICSharpCode.SharpZipLib.Zip.ZipFile;

namespace Client.Resources;

/// <summary>The password-protected archives of texts. The archive's real password is derived from the one passed in.</summary>
public static class ZipHelper
{
    private const int EntryHeaderSize = 30;
    private const int SaltSize = 12;

    // A fixed stamp, so that an archive's bytes do not depend on the day of the build.
    private static readonly DateTime Stamp = new(2000, 1, 1);

    /// <summary>Every entry's text by its file name; of two with one name the later wins. Every failure reaches the caller.</summary>
    public static Dictionary<string, string> UnZip(string dir, string fileName, string password)
    {
        byte[] archive = File.ReadAllBytes(dir + fileName);
        byte[] keys = PkzipClassic.GenerateKeys(Encoding.UTF8.GetBytes(MD5Helper.Encrypt(password)));
        using var directory = new ZipFile(new MemoryStream(archive));
        Dictionary<string, string> texts = [];
        foreach (ZipEntry entry in directory)
        {
            texts[entry.Name[(entry.Name.LastIndexOf('/') + 1)..]] = ReadText(entry, Unlock(archive, entry, keys));
        }

        return texts.Count > 0 ? texts : throw new InvalidDataException($"The archive {fileName} has no entries.");
    }

    /// <summary>What <see cref="UnZip"/> reads. The cipher salts each entry, so two calls never give the same bytes.</summary>
    public static byte[] Zip(IEnumerable<KeyValuePair<string, string>> texts, string password)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipOutputStream(archive) { Password = MD5Helper.Encrypt(password) })
        {
            foreach (var (name, text) in texts)
            {
                byte[] bytes = Encoding.UTF8.GetBytes(text);
                zip.PutNextEntry(new ZipEntry(name) { DateTime = Stamp, Size = bytes.Length, IsUnicodeText = true });
                zip.Write(bytes);
            }
        }

        return archive.ToArray();
    }

    private static MemoryStream Unlock(byte[] archive, ZipEntry entry, byte[] keys)
    {
        // An entry's own header ends with the lengths of the name and of the extra field that follow it.
        int start = (int)entry.Offset + EntryHeaderSize;
        start += ReadUInt16LittleEndian(archive.AsSpan(start - 4)) + ReadUInt16LittleEndian(archive.AsSpan(start - 2));
        if (!entry.IsCrypted)
        {
            return new MemoryStream(archive, start, (int)entry.CompressedSize);
        }

        using var cipher = new PkzipClassicManaged();
        using var decryptor = cipher.CreateDecryptor(keys, null);
        return new MemoryStream(decryptor.TransformFinalBlock(archive, start, (int)entry.CompressedSize)) { Position = SaltSize };
    }

    // The runtime inflates several times faster than the zip package does, and all tables come this way at every start.
    private static string ReadText(ZipEntry entry, Stream packed)
    {
        bool stored = entry.CompressionMethod == CompressionMethod.Stored;
        using var source = stored ? packed : new DeflateStream(packed, CompressionMode.Decompress);
        byte[] bytes = GC.AllocateUninitializedArray<byte>((int)entry.Size);
        source.ReadExactly(bytes);
        var checksum = new Crc32();
        checksum.Update(bytes);
        return checksum.Value == entry.Crc
            ? Encoding.UTF8.GetString(bytes)
            : throw new InvalidDataException($"{entry.Name} is damaged, or has another password.");
    }
}
