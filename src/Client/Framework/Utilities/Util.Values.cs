/*
 * Turns loosely typed values, texts and files into plain results: numbers, random picks, clock
 * time, parts of ids and MD5 hashes. Nothing here is kept between calls, and numbers are read in
 * the invariant culture, so the device's language can't change a result.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace LuaLayer;

public static partial class Util
{
    private const int ServerIdShift = 50;

    /// <summary>Halves round to even; a text is parsed.</summary>
    public static int Int(object? o) => Convert.ToInt32(o, CultureInfo.InvariantCulture);

    /// <inheritdoc cref="Int"/>
    public static long Long(object? o) => Convert.ToInt64(o, CultureInfo.InvariantCulture);

    /// <summary>Rounded to two decimals.</summary>
    public static float Float(object? o) => (float)Math.Round(Convert.ToSingle(o, CultureInfo.InvariantCulture), 2);

    /// <summary>Below <paramref name="max"/>.</summary>
    public static int Random(int min, int max) => Rng.Range(min, max);

    /// <summary>Both ends included.</summary>
    public static float Random(float min, float max) => Rng.Range(min, max);

    /// <summary>Milliseconds since 1970 by the device's clock.</summary>
    public static long GetTime() => Time.Clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>
    /// Without an underscore LastIndexOf gives -1, so the whole text comes back; "a_b_7" gives "7".
    /// </summary>
    public static string Uid(string uid) => uid[(uid.LastIndexOf('_') + 1)..];

    public static int GetServerIDByGUID(string guidText) => GetServerIDByGUID(long.Parse(guidText, CultureInfo.InvariantCulture));

    /// <summary>
    /// The unsigned shift leaves the top 14 bits, 0 to 16383, so the cast can't overflow, even for
    /// a negative guid; 3L &lt;&lt; 50 gives 3.
    /// </summary>
    public static int GetServerIDByGUID(long guid) => (int)(guid >>> ServerIdShift);

    public static string md5(string source) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(source)));

    public static string MD5file(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            return Convert.ToHexStringLower(MD5.HashData(stream));
        }
        catch (Exception cause) when (cause is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // A failed open, read or access comes out as one exception type, with the cause kept
            // inside.
            throw new IOException("md5file() fail, error:" + cause.Message, cause);
        }
    }
}
