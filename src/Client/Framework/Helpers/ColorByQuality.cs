namespace Client.Framework;

public static class ColorByQuality
{
    private static readonly string[] Colors = ["#C3C3C3FF", "#78FF96FF", "#78BEFFFF", "#D2A0E6FF", "#FFF032FF", "red"];

    /// <summary>The rich-text colour of an item's or a monster's quality, 1 to 6.</summary>
    public static string GetColorByQuality(int quality)
    {
        if (quality >= 1 && quality <= Colors.Length)
        {
            return Colors[quality - 1];
        }

        LogManager.LogAlertDebug($"GetColorByQuality failed. invalid quality:{quality}");
        return Colors[0];
    }
}
