using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>An X server without a monitor, on which this process opens its windows until it is disposed: for tests and benchmarks.</summary>
public sealed partial class VirtualDisplay : IDisposable
{
    private const string Variable = "DISPLAY";

    private readonly string _before = Environment.GetEnvironmentVariable(Variable) ?? "";
    private readonly Process _server;

    /// <exception cref="PlatformNotSupportedException">Xvfb is missing or does not start.</exception>
    public VirtualDisplay()
    {
        try
        {
            var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -noreset -nolisten tcp -screen 0 1920x1080x24");
            start.RedirectStandardOutput = start.RedirectStandardError = true;
            _server = Process.Start(start)!;
        }
        catch (Win32Exception missing)
        {
            throw new PlatformNotSupportedException("A virtual display needs Xvfb (Debian: xvfb).", missing);
        }

        // It prints the free number that it has chosen when it is ready.
        _server.BeginErrorReadLine();
        Use($":{_server.StandardOutput.ReadLine() ?? throw new PlatformNotSupportedException("Xvfb did not start.")}");
    }

    /// <summary>Null where windows have a place already.</summary>
    public static VirtualDisplay? IfNeeded() =>
        OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable(Variable)) ? new() : null;

    public void Dispose()
    {
        // Asked to end, it removes its socket; killed, it would not.
        const int Terminate = 15;
        Use(_before);
        SendSignal(_server.Id, Terminate);
        _server.WaitForExit();
        _server.Dispose();
    }

    private static void Use(string display)
    {
        Environment.SetEnvironmentVariable(Variable, display);
        NativeEnvironment.Set(Variable, display);
    }

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int SendSignal(int process, int signal);
}
