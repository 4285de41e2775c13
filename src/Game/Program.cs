/*
 * Turns the command line into a running game or viewer, and its outcome into an exit code: 0 for
 * success, 1 for a failure that is logged, 2 for words that could not be parsed. Main parses first
 * and then opens the log, which Fail writes through. Play makes the window, starts the viewer, a
 * level test or the usual game, and registers the report, screenshot and signal handlers before
 * host.Run takes over until the quit.
 */
using System.Runtime.InteropServices;
using Client.Flow;
using Client.Platform;
using Engine.Content;
using Engine.Desktop;
using Engine.Rendering;
using Game.Viewer;

namespace Game;

internal static class Program
{
    // The straw boar of the single-player copies.
    private const int UsualTestMonster = 202;

    private static int Main(string[] arguments)
    {
        if (arguments is ["--help" or "-h"])
        {
            Console.WriteLine(Options.Usage);
            return 0;
        }

        Options options;
        try
        {
            options = Options.Parse(arguments);
        }
        catch (FormatException mistake)
        {
            // The log's folder is itself an option, so no log is open yet and the mistake goes
            // straight to the terminal.
            Console.Error.WriteLine($"{mistake.Message}\n\n{Options.Usage}");
            return 2;
        }

        Launch.CompileAhead(options.Data);
        // Declared outside the try, so that the sink is still subscribed when the catch below logs
        // through Fail.
        using var log = new LogSink(options.Data);
        AppDomain.CurrentDomain.UnhandledException += (_, crash) => Log.Exception((Exception)crash.ExceptionObject);
        try
        {
            return File.Exists(Path.Combine(options.Content, BuiltIn.FileName))
                ? Play(options)
                : Fail($"There is no built content in {options.Content}. Start the game with ./run, or name the folder with --content.");
        }
        catch (Exception lack) when (lack is PlatformNotSupportedException or UnauthorizedAccessException or IOException)
        {
            return Fail(lack.Message);
        }
    }

    private static int Play(Options options)
    {
        // Overhead bars and the canvas are scaled by different rules, which agree only at this shape.
        using var host = new DesktopHost(new WindowOptions
        {
            Title = "Lantern River · 灯河",
            Width = options.Size.Width,
            Height = options.Size.Height,
            Aspect = 16f / 9,
        });
        host.SetIcon(Embedded("Icon"));
        host.SetCursor(new Sprite(Embedded("Cursor")) { PixelsPerUnit = 2 }, tip: new Vector2(2, 2));
        Application.IsDevelopment = options.Development;
        Screen.FullScreen = options.FullScreen;
        if (options.Viewed is { } viewed)
        {
            if (!Directory.Exists(Options.Sources))
            {
                return Fail("The viewer needs a working copy: start it with ./run --viewer.");
            }

            ContentViewer.Open(Options.Sources, viewed);
        }
        else if (!Start(options))
        {
            return Fail("The content has no scene to start with.");
        }

        if (options.Report is { } report)
        {
            ScreenReport.Keep(host, report);
        }

        // True from the start if a picture is wanted: a run that ends before its moment, by a
        // closed window say, then returns 1 too.
        bool lacksPicture = options.Screenshot is not null;
        if (options.Screenshot is { } file)
        {
            QuitWithScreenshot(host, file, options.ScreenshotAfter, isSaved => lacksPicture = !isSaved);
        }

        // Both registrations must last until Run returns, as disposing of them gives the signals
        // their default effect back.
        using var interrupt = QuitOn(PosixSignal.SIGINT);
        using var termination = QuitOn(PosixSignal.SIGTERM);
        host.Run();
        return lacksPicture ? Fail($"No picture was written to {options.Screenshot}.") : 0;
    }

    /// <summary>
    /// Null means no level test. "--level-test" alone gives an empty array and so the usual
    /// monster; "--level-test 5 202 203" gives copy 5 with monsters 202 and 203.
    /// </summary>
    private static bool Start(Options options) => options.LevelTest switch
    {
        null => Launch.Start(options.Content, options.Data),
        [] => Launch.StartLevelTest(options.Content, options.Data, new GameTool { monsterMetaIDs = [UsualTestMonster] }),
        [var copy, .. var monsters] => Launch.StartLevelTest(options.Content, options.Data, new GameTool { copyMetaID = copy, monsterMetaIDs = [.. monsters] }),
    };

    private static void QuitWithScreenshot(DesktopHost host, string file, float seconds, Action<bool> done) => Frame.On(FramePhase.EndOfFrame, () =>
    {
        if (Time.UnscaledNow >= seconds)
        {
            host.SaveScreenshot(file, done);
            Application.Quit();
        }
    });

    // The first signal lets the quit hooks run; if the game hangs, a second one ends it.
    private static PosixSignalRegistration QuitOn(PosixSignal signal)
    {
        // Captured by one handler, so each signal has its own count: a SIGTERM after a SIGINT is
        // still a first one.
        int received = 0;
        return PosixSignalRegistration.Create(signal, context =>
        {
            // Cancelling keeps the platform from ending the process. The second increment gives 2,
            // so the default action follows.
            context.Cancel = Interlocked.Increment(ref received) == 1;
            // The handler does not run on the main thread, so the quit is posted and not called
            // here.
            Frame.Post(Application.Quit);
        });
    }

    private static Texture Embedded(string name)
    {
        using var stream = typeof(Program).Assembly.GetManifestResourceStream(name)!;
        return Texture.Decode(new BinaryReader(stream).ReadBytes((int)stream.Length));
    }

    private static int Fail(string reason)
    {
        Log.Error(reason);
        return 1;
    }
}
