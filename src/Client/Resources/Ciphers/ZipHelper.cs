using System.Text;
using ICSharpCode.SharpZipLib.Zip;

namespace Client.Resources;

/// <summary>The password-protected archives of texts. The archive's real password is derived from the one passed in.</summary>
public static class ZipHelper
{
    // A fixed stamp, so that an archive's bytes do not depend on the day of the build.
    private static readonly DateTime Stamp = new(2000, 1, 1);

    /// <summary>Every entry's text by its file name; of two with one name the later wins. Every failure reaches the caller.</summary>
    public static Dictionary<string, string> UnZip(string dir, string fileName, string password)
    {
        using var zip = new ZipInputStream(File.OpenRead(dir + fileName)) { Password = MD5Helper.Encrypt(password) };
        Dictionary<string, string> texts = [];
        using var content = new MemoryStream();
        while (zip.GetNextEntry() is { } entry)
        {
            content.SetLength(0);
            zip.CopyTo(content);
            texts[entry.Name[(entry.Name.LastIndexOf('/') + 1)..]] = Encoding.UTF8.GetString(content.GetBuffer(), 0, (int)content.Length);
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
}
