using Engine.Desktop;
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;

namespace Game;

/// <summary>
/// Eyes for a script that plays the game from outside. First the seconds that the game has lived, which pass slowly on a busy machine;
/// then a line for every text that is neither covered nor fading, with its middle in pixels from the window's top left. Line breaks are written as "\n". Signs, which take no
/// clicks, come first, and count as read even under a window.
/// </summary>
internal static class ScreenReport
{
    private const int FramesBetween = 3;

    public static void Keep(DesktopHost host, string file)
    {
        string? written = null;
        Frame.On(FramePhase.EndOfFrame, () =>
        {
            if (Time.FrameCount % FramesBetween == 0 && Report(host) is var now && now != written)
            {
                WholeFile.Write(file, written = now);
            }
        });
    }

    private static string Report(DesktopHost host) => $"{Time.UnscaledNow:0}\n" + string.Concat(Scenes.FindAll<Text>().Where(IsReadable).OrderBy(text => !IsSign(text.Node)).Select(text => Line(host, text)));

    private static bool IsReadable(Text text) =>
        text is { Enabled: true, Value.Length: > 0 } && IsAtRest(text.Node) && (IsSign(text.Node) || !Surface.IsCovered(text.Node));

    private static bool IsSign(Node? node) => node is not null && (node.GetComponent<Group>() is { Touchable: false } || IsSign(node.Parent));

    private static bool IsAtRest(Node? node) => node is null || (node.GetComponent<Group>() is null or { Alpha: 1 } && IsAtRest(node.Parent));

    private static string Line(DesktopHost host, Text text)
    {
        var middle = host.ToPointer(text.Area.LocalToScreen(text.Area.Rect.Center));
        return $"{middle.X:0}\t{middle.Y:0}\t{text.Value.ReplaceLineEndings("\\n")}\n";
    }
}
