/*
 * Pins the exact text of the log lines, the switch that holds back debug lines and the tag that
 * names the caller of an error. Each test that writes makes its own HeadlessHost, which collects
 * the lines and fixes the time that they carry. The static IsDebug switch is shared, so tests that
 * depend on it set it before they write.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Client.Tests.Framework;

public sealed class LogManagerTests
{
    private const string Now = "2026-01-01 12:00:00:000";
    private const string Debug = "<color=blue>[Debug]</color>";
    private const string Tag = "[<color=teal>tag</color>]";

    /// <summary>
    /// Each entry holds a call and the line it has to give; the calls are delegates so that they
    /// run only once a host is there to collect them. Edge cases among them: a null text becomes
    /// empty, an empty or null tag leaves no brackets, "{0}" stays as it is, and the unknown level
    /// 7 is shown in white.
    /// </summary>
    private static readonly (Action Write, string Line)[] Lines =
    [
        (() => LogManager.LogError("x", false, false), "[Error] x"),
        (() => LogManager.LogError("x", false, true), $"[Error] x {Now}."),
        (() => LogManager.LogWarning(null), "<color=orange>[Warning]</color> "),
        (() => LogManager.Log("x", "", true), $"<color=green>[Log]</color> x {Now}"),
        (() => LogManager.Log("{0}", "tag", false), $"<color=green>[Log]</color> {Tag} {{0}}"),
        (() => LogManager.LogAlert("x", null, true, LogManager.AlertLevel.HIGH), $"<color=#FF8C00>[Alert]</color> x {Now}."),
        (() => LogManager.LogAlert("x", "tag", false, (LogManager.AlertLevel)7), $"<color=white>[Alert]</color> {Tag} x."),
        (() => LogManager.LogDebug("x", "tag", false), $"{Debug} {Tag} x."),
        (() => LogManager.LogAlertDebug("x", "tag"), $"{Debug}<color=yellow>[Alert]</color> {Tag} x {Now}."),
        (() => LogManager.LogAlertNoharmDebug("x", "", false, LogManager.AlertLevel.LOW),
            $"{Debug}<color=#FFFFCC>[AlertNoharm]</color> x."),
    ];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lines_have_their_exact_form_and_debug_lines_need_the_switch(bool debug)
    {
        Faults.Expect("] x");
        using var host = new HeadlessHost();
        LogManager.IsDebug = debug;

        Array.ForEach(Lines, entry => entry.Write());
        // With the switch off only the lines that begin with the debug mark are missing; the
        // others keep their form and order.
        Assert.Equal(Lines.Select(entry => entry.Line).Where(line => debug || !line.StartsWith(Debug)), host.Logged.Select(e => e.Text));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_interpolated_debug_text_is_put_together_only_when_it_is_written(bool debug)
    {
        using var host = new HeadlessHost();
        LogManager.IsDebug = debug;
        int evaluated = 0;

        // The increment sits inside the interpolation to show when it is evaluated. With the
        // switch off the text must not be built at all, so the counter stays 0; with it on, D2
        // turns 1 into "01".
        LogManager.LogDebug($"x{++evaluated:D2}", "tag", false);
        Assert.Equal(debug ? 1 : 0, evaluated);
        Assert.Equal(debug ? [$"{Debug} {Tag} x01."] : [], host.Logged.Select(entry => entry.Text));
    }

    // The chains are made up: which methods of a real one still have a frame changes as the runtime optimises.
    [Fact]
    public void An_errors_tag_names_the_clients_method_that_began_the_chain_of_calls()
    {
        MethodBase log = typeof(LogManager).GetMethod(nameof(LogManager.LogError))!;
        MethodBase inner = typeof(TimerCommand).GetMethod(nameof(TimerCommand.Execute))!;
        MethodBase outer = typeof(Controller).GetMethod(nameof(Controller.ExecuteCommand))!;
        MethodBase engine = typeof(Frame).GetMethod(nameof(Frame.Post))!;
        MethodBase program = typeof(TestClient).GetMethod(nameof(TestClient.Send))!;

        // The chain is listed from the innermost call outwards. Of the client's two methods the
        // outer one wins, past the engine's frames between them, while the test program's own
        // frame is not taken for the client's.
        Assert.Equal("LuaLayer.Controller:ExecuteCommand", LogManager.CallerTag([log, inner, engine, outer, engine, program]));
        // Without a method of the client, the tag falls back to the frame next to the log call;
        // with no such frame it is empty.
        Assert.Equal("Engine.Frame:Post", LogManager.CallerTag([log, engine, program]));
        Assert.Equal("", LogManager.CallerTag([log]));
    }

    /// <summary>
    /// Inlining would remove this method's frame from the stack, and the tag is read from there.
    /// </summary>
    [Fact]
    [MethodImpl(MethodImplOptions.NoInlining)]
    public void An_error_takes_its_tag_from_the_running_code()
    {
        Faults.Expect("] x");
        using var host = new HeadlessHost();
        LogManager.LogError("x");
        Assert.Equal([$"[Error] [{GetType().FullName}:{nameof(An_error_takes_its_tag_from_the_running_code)}] x {Now}."], host.Problems);
    }
}
