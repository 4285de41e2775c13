/*
 * Checks text encryption, the password-protected archives and the decoding of marked resource
 * files. Known ciphertext and a known password pin the formats from outside, and the marked files
 * are built by hand in the reverse order of decoding. The client's folder holds the archive, which
 * Dispose cleans up with the client.
 */
using System.Security.Cryptography;
using System.Text;
using Client.Resources;
using ICSharpCode.SharpZipLib.Zip;
using Protocol;
using VezuzaDadeDodido.Decrypt;
using VezuzaDadeDodido.Socket;

namespace Client.Tests.Resources;

public sealed class CipherTests : IDisposable
{
    private readonly TestClient _client = new();

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Texts_are_encrypted_with_the_key_padded_by_blanks_to_32_bytes()
    {
        // Made with another implementation of AES-256-CBC.
        const string Cipher = "Ps0zrBbz6vTQN/pxsJZlr40OU5JXAOVFOhxfAJFC40s=";

        // The 16-character key is padded here by AESEncrypt; the decryption below passes 32
        // characters plus seven more, so it also shows that the surplus is ignored.
        Assert.Equal(Cipher, AESHelper.AESEncrypt("灯河 Lantern River", "0123456789abcdef", "fedcba9876543210"));
        Assert.Equal("灯河 Lantern River", AESHelper.AESDecrypt(Cipher, "0123456789abcdef".PadRight(32) + "cut off", "fedcba9876543210"));
    }

    [Fact]
    public void An_archive_gives_its_texts_by_file_name_and_only_for_the_derived_password()
    {
        Dictionary<string, string> entries = new() { ["old/a.json"] = "first", ["new/a.json"] = "灯", ["b.json"] = "" };
        File.WriteAllBytes(Path.Combine(_client.Folder, "archive"), ZipHelper.Zip(entries, "a"));

        // Folders are dropped from the names, so old/a.json and new/a.json collide and the later
        // entry wins.
        Assert.Equal(new() { ["a.json"] = "灯", ["b.json"] = "" }, ZipHelper.UnZip(_client.Folder + "/", "archive", "a"));
        Assert.ThrowsAny<Exception>(() => ZipHelper.UnZip(_client.Folder + "/", "archive", "b"));

        // The MD5 of "a" is 0cc175b9..., whose leading zero is dropped.
        using var zip = new ZipFile(Path.Combine(_client.Folder, "archive")) { Password = "CC4E46A8C7CB668312F476B1C2F0211" };
        Assert.Equal("first", new StreamReader(zip.GetInputStream(0)).ReadToEnd());
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 1)]
    [InlineData(1, 1)]
    public void A_marked_file_is_decrypted_and_then_inflated(byte compressed, byte encrypted)
    {
        var keys = Services.Set(BuildSettings.Generate());
        byte[] content = [.. "the content"u8];
        byte[] payload = compressed == 1 ? MsgProcess.ByteToRar(content)[4..] : content;
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(keys.MarkedFileKey);
        payload = encrypted == 1 ? aes.EncryptCbc(payload, Encoding.UTF8.GetBytes(keys.MarkedFileVector)) : payload;
        // The header is seven bytes: the five of the marker, then the compressed and the encrypted
        // flag. The payload was deflated before it was encrypted, hence the decoding order.
        byte[] marked = [.. "9tarn"u8, compressed, encrypted, .. payload];

        Assert.Equal(content, Decrypt.DecryptData(marked));
        // Losing five bytes leaves an encrypted payload that is no multiple of 16, or a deflated
        // one that stops early.
        Assert.ThrowsAny<Exception>(() => Decrypt.DecryptData(marked[..^5]));
    }

    [Fact]
    public void Unmarked_data_passes_and_a_marker_without_flags_is_refused()
    {
        Assert.Equal("ab", Decrypt.DecryptData("ab\0cd"));
        Assert.Equal("9tarn\0\0x"u8.ToArray(), Decrypt.DecryptData([.. "9tarn\0\0x"u8]));
        // Six bytes hold the marker and one flag, but two flags are needed.
        Assert.Throws<InvalidDataException>(() => Decrypt.DecryptData([.. "9tarn"u8, 1]));
    }
}
