using System.Diagnostics;
using Client.Flow;
using Client.Presentation;
using ContentBuilder;
using Engine.Desktop;
using Engine.Interaction;
using Engine.Platform;
using Server;

namespace Bench;

/// <summary>
/// The real game in a window of 1280 × 720, with its scripts, panels and a server: the login screen and the character stage
/// must be able to run at the frame rate that each quality level asks for.
/// </summary>
internal sealed class DoorBenchmark : IBenchmark
{
    public string Name => "door";

    public IEnumerable<Figure> Run()
    {
        var folder = Directory.CreateTempSubdirectory("lantern-river-door-");
        try
        {
            using var display = VirtualDisplay.IfNeeded();
            using var server = new LocalServer(ServerOptions.ForTests(Path.Combine(folder.FullName, "server")));
            using var host = FrameTimes.OpenWindow();
            Launch.Start(Repository.Package, Path.Combine(folder.FullName, "home"));
            Preferences.SetText("OwnServer", $"127.0.0.1:{server.LoginPort}");
            Preferences.SetText("LastServer", $"127.0.0.1:{server.LoginPort}");

            // The first run's own measurement must be over, or it would be measured too, and choose a level in between.
            WaitUntil(host, () => Shows("AccountPanel") && ManagerUtil.QualityManager!.Quality != (int)GameQuality.NONE);
            var login = AtEachLevel(host, "The login screen");
            LogIn();
            WaitUntil(host, () => Shows("CreationPanel") && Scenes.FindAll<StageFigure>().Any());
            return [.. login, .. AtEachLevel(host, "The character stage")];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    // All at the window's full size; the lowest level would also draw fewer pixels from the next start on.
    private static Figure[] AtEachLevel(DesktopHost host, string screen) => Array.ConvertAll([GameQuality.HIGH, GameQuality.MEDIUM, GameQuality.LOW], level =>
    {
        ManagerUtil.QualityManager!.SetGameQuality((int)level);
        return Figure.AtLeast($"{screen}, quality {level}", FrameTimes.PerSecond(host), Time.TargetFrameRate, "fps");
    });

    private static void LogIn()
    {
        InputFeed.Type("benchmark");
        InputFeed.Strike(Key.Tab);
        InputFeed.Type("a password");
        InputFeed.Strike(Key.Enter);
    }

    private static bool Shows(string panel) => Node.Find(panel) is not null && Node.Find("LoadingPanel") is null;

    private static void WaitUntil(DesktopHost host, Func<bool> condition)
    {
        for (var waited = Stopwatch.StartNew(); !condition(); host.Step(FrameTimes.FrameLength))
        {
            if (waited.Elapsed.TotalSeconds > 60)
            {
                throw new TimeoutException("The game did not reach the next screen.");
            }

            // Quick frames must not run the game's time limits out before the server has answered.
            Thread.Sleep(10);
        }
    }
}
