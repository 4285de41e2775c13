/*
 * Holds one voice message and joins it with # signs, leaving out FileSize; RequestID 7 alone gives
 * 7##0##, as null strings print empty.
 */
namespace LuaLayer;

public sealed class VoiceMessage
{
    public ulong RequestID { get; set; }

    public string? Text { get; set; }

    public int Duration { get; set; }

    public string? DownloadURL { get; set; }

    public int FileSize { get; set; }

    public string? LocalPath { get; set; }

    /// <summary>As scripts read it.</summary>
    public override string ToString() => $"{RequestID}#{DownloadURL}#{Duration}#{LocalPath}#{Text}";
}
