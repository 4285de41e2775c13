/*
 * Drives the status lines and log button of AppView through notifications and pointer input on a
 * headless host. The constructor sends InitGUI and steps one frame, so Facade.AppView exists
 * before a test reads it through Shown. Frames advance only when a test runs the host.
 */
using Client.Platform;
using Engine.Interaction;
using Engine.Tools;

namespace Client.Tests.Platform;

public sealed class AppViewTests : IDisposable
{
    private readonly TestClient _client = new();
    private readonly LogViewer _viewer = new Node().AddComponent<LogViewer>();

    public AppViewTests()
    {
        _client.Send("StartUp", "InitGUI");
        _client.Host.Step();
    }

    private IEnumerable<string> Shown => _client.Facade.AppView!.Lines.Select(line => line.Text).Where(text => text.Length > 0);

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// The score cases sit on the borders: 59.9 is still L, while 60 is already M and 80 already H.
    /// </summary>
    [Theory]
    [InlineData("SetPing", 12.5f, "Ping: 12.5")]
    [InlineData("SetPerformanceScroe", 59.9f, "PScore: 59.9(L)")]
    [InlineData("SetPerformanceScroe", 60f, "PScore: 60.0(M)")]
    [InlineData("SetPerformanceScroe", 80f, "PScore: 80.0(H)")]
    [InlineData("SetParticleSystem", new[] { 50, 3, 601 }, "PS: <color=green>50</color>/3/<color=yellow>601</color>")]
    [InlineData("SetParticleSystem", new[] { 100, 3, 808 }, "PS: <color=red>100</color>/3/<color=yellow>808</color>")]
    public void A_line_appears_with_its_first_notification(string name, object body, string line)
    {
        // With game time stopped the rate still has to read 25.0, which is 1 / 0.04, so it must be
        // measured in unscaled time.
        Time.Scale = 0;
        _client.Send(name, null, body);
        _client.Host.Run(2, frame: 0.04f);

        Assert.Equal(["FPS: 25.0", line], Shown);
    }

    [Fact]
    public void Its_button_opens_the_log_and_keeps_the_press_from_the_game()
    {
        ImmediateGui.Install();
        InputFeed.MovePointer(new Vector2(30, Screen.Height - 110));
        // The pointer has to be seen over the button before the press, or the press would count as
        // the game's.
        _client.Host.Run(0.2f);
        Assert.True(Surface.IsUnderPointer);

        InputFeed.SetButton(true);
        InputFeed.SetButton(false);
        _client.Host.Run(0.3f);

        Assert.True(_viewer.IsShowing);
        Assert.Empty(_client.Host.Problems);
    }

    [Fact]
    public void A_return_to_the_login_replaces_it()
    {
        var first = _client.Facade.AppView;

        _client.Send("StartUp", "Dispose");
        _client.Send("StartUp", "Revert");

        Assert.NotSame(first, Assert.Single(Scenes.FindAll<AppView>()));
        Assert.NotSame(first, _client.Facade.AppView);
    }
}
