using System.Globalization;

namespace Engine;

/// <summary>Numbers and vectors as scripts, files and logs expect to read them.</summary>
public static class NumberText
{
    /// <summary>At most seven significant digits, no trailing zeros, a full stop.</summary>
    public static string ToText(this float value) => value.ToString("G7", CultureInfo.InvariantCulture);

    /// <summary>"(x, y)" with one decimal.</summary>
    public static string ToText(this Vector2 v) => string.Create(CultureInfo.InvariantCulture, $"({v.X:F1}, {v.Y:F1})");

    /// <summary>"(x, y, z)" with one decimal.</summary>
    public static string ToText(this Vector3 v) => string.Create(CultureInfo.InvariantCulture, $"({v.X:F1}, {v.Y:F1}, {v.Z:F1})");
}
