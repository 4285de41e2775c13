/*
 * Runs the server as a console process until a signal arrives or its user file can be locked. Main
 * turns the outcome into an exit code: 0 for help or a normal end, 2 for a malformed command line,
 * 1 for the listed faults of network, files or data. Run owns the server's lifetime and only
 * waits, looking at the lock between waits.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Server;

internal static class Program
{
    private static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(1);

    private static int Main(string[] arguments)
    {
        if (arguments is ["--help"])
        {
            Console.WriteLine(CommandLine.Usage);
            return 0;
        }

        try
        {
            Run(CommandLine.Parse(arguments));
            return 0;
        }
        catch (FormatException fault)
        {
            Console.Error.WriteLine($"{fault.Message}\n{CommandLine.Usage}");
            return 2;
        }
        catch (Exception fault) when (fault is SocketException or HttpListenerException
            or IOException or UnauthorizedAccessException or InvalidDataException or JsonException)
        {
            ServerOptions.Print($"The server cannot start: {fault.Message}");
            return 1;
        }
    }

    private static void Run(ServerOptions options)
    {
        // Disposal runs in reverse, so both signal handlers are unregistered before the event that
        // they set is gone.
        using var stop = new ManualResetEventSlim();
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);

        // A game that starts while this server ends waits for this lock, and then starts another.
        FileStream? userLock = null;
        using (var server = new LocalServer(options))
        {
            string centre = server.Centre is null ? "" : $", game centre {server.Centre.Port}";
            Console.WriteLine($"Listening on {options.Address}: login {server.LoginPort}, gateway {server.GatewayPort}{centre}");
            // A signal ends the wait at once; otherwise it times out after a second and the lock
            // is tried. Without a UserLock only a signal ends the loop.
            while (!stop.Wait(BetweenLooks) && userLock is null)
            {
                userLock = options.UserLock is { } file ? TryLock(file) : null;
            }

            // Who starts a game now waits for this server's last breath, and does not take it for one to join.
            ServerOptions.Print("Ending");
        }

        // Released only after the server's disposal above, so whoever waits for the file finds the
        // server ended.
        userLock?.Dispose();

        void Stop(PosixSignalContext signal)
        {
            // Keeps the runtime from ending the process by default, so that Run can leave its loop
            // and dispose of the server.
            signal.Cancel = true;
            stop.Set();
        }
    }

    private static FileStream? TryLock(string file)
    {
        try
        {
            // Opens only when nobody else holds the file. A missing file also raises an
            // IOException, so it counts as not locked and the server runs on.
            return new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
