using System.Text;

namespace Protocol;

/// <summary>The reversible scramble of the game centre's replies. The text's last unit stays and selects the key.</summary>
public sealed class StringScramble
{
    public const int TableLength = 64;

    private readonly string _keys;

    public StringScramble(string table)
    {
        // Only ASCII leaves surrogate pairs whole.
        if (table.Length != TableLength || !Ascii.IsValid(table))
        {
            throw new ArgumentException($"The scramble table must have {TableLength} ASCII characters.", nameof(table));
        }

        _keys = table;
    }

    public string Encrypt(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(Flip(text)));

    /// <exception cref="FormatException">The text is not Base64.</exception>
    public string Decrypt(string text) => Flip(Encoding.UTF8.GetString(Convert.FromBase64String(text)));

    private string Flip(string text)
    {
        char[] units = text.ToCharArray();
        for (int i = 0; i < units.Length - 1; i++)
        {
            units[i] ^= _keys[units[^1] % TableLength];
        }

        return new string(units);
    }
}
