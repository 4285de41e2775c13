/*
 * Converts colours to text and back with one byte per channel, so finer shades are rounded.
 */
namespace Client.Framework;

/// <summary>Colours as eight hexadecimal digits, RRGGBBAA, without "#".</summary>
public static class ColorUtil
{
    public static string ColorToHex(Color color) =>
        Convert.ToHexString([ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A)]);

    public static Color HexToColor(string hex)
    {
        // Characters after the eighth are ignored; a shorter text or a non-hexadecimal digit
        // throws.
        byte[] bytes = Convert.FromHexString(hex.AsSpan(0, 8));
        return Color.FromBytes(bytes[0], bytes[1], bytes[2], bytes[3]);
    }

    private static byte ToByte(float part) => (byte)Maths.RoundToInt(Maths.Clamp01(part) * 255);
}
