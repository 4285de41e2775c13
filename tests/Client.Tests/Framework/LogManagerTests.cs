namespace Client.Tests.Framework;

public sealed class LogManagerTests
{
    private const string Now = "2026-01-01 12:00:00:000";
    private const string Debug = "<color=blue>[Debug]</color>";
    private const string Tag = "[<color=teal>tag</color>]";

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
        using var host = new HeadlessHost();
        LogManager.IsDebug = debug;

        Array.ForEach(Lines, entry => entry.Write());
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

        LogManager.LogDebug($"x{++evaluated:D2}", "tag", false);
        Assert.Equal(debug ? 1 : 0, evaluated);
        Assert.Equal(debug ? [$"{Debug} {Tag} x01."] : [], host.Logged.Select(entry => entry.Text));
    }

    [Fact]
    public void An_error_names_the_clients_method_that_began_the_chain_of_calls()
    {
        using var client = new TestClient().With(typeof(TimerCommand));
        Frame.Post(() => client.Send("Timer", "Odd"));
        client.Host.Step();

        // Which of the client's methods still has a frame depends on what the compiler has inlined.
        Assert.Matches(@"^\[Error\] \[(Framwork|LuaLayer)\.[\w.]+:\w+\] Invalid command type: Odd ", Assert.Single(client.Host.Problems));
    }
}
