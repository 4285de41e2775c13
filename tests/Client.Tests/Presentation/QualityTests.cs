/*
 * Follows a quality level from the stored preference to its effects: render size, frame rate,
 * renderer settings, water objects and the level that a benchmark picks. Start writes the
 * preference and then creates the manager, and the tests drive it through direct calls, messages
 * or frames of the test client. Results are read from the engine's global state and from the
 * notifications and Lua messages that the client records. For the benchmark, TimedDevice serves as
 * both graphics device and stopwatch, so its time depends on draws alone.
 */
using Client.Entities;
using Client.Presentation;
using Client.World;
using Engine.Platform;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class QualityTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers().With(typeof(MasterProxy));

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// The size keeps the window's proportions and never exceeds the window. At level 1 a 2340 by
    /// 1080 window is drawn 720 high, and 720 * 2340 / 1080 gives the width 1560. For 1920 by 1200
    /// at level 2 the exact ratio would give 1728, and the row pins 1727.
    /// </summary>
    [Theory]
    [InlineData(2560, 1440, 3, 1920, 1080, true)]
    [InlineData(2560, 1440, 1, 1280, 720, false)]
    [InlineData(2560, 1440, 0, 1920, 1080, false)]
    [InlineData(2340, 1080, 2, 2340, 1080, true)]
    [InlineData(2340, 1080, 1, 1560, 720, false)]
    [InlineData(1920, 1200, 2, 1727, 1080, true)]
    [InlineData(1600, 900, 2, 1280, 720, true)]
    [InlineData(1600, 900, 0, 1600, 900, false)]
    [InlineData(1280, 720, 1, 960, 540, false)]
    [InlineData(960, 540, 3, 960, 540, false)]
    public void The_stored_level_and_the_screen_choose_the_render_size(int width, int height, int level, int w, int h, bool waits)
    {
        // The window must have its size before InitResolution, which derives the render size from
        // it.
        Screen.WindowSize = (width, height);
        Start(level).InitResolution();

        _client.Host.Run(1);
        Assert.Equal((w, h), (Screen.Width, Screen.Height));
        Assert.Equal(waits ? ["StartWait", "StopWait"] : [], _client.ToLua.Select(sent => sent.Type));
    }

    [Fact]
    public void The_render_size_follows_a_dragged_window_once_and_quietly()
    {
        Start(1).InitResolution();
        _client.Host.Run(1);
        // Forgets what the first sizing sent, so that the single SetResolution below can only come
        // from the drag.
        _client.Notifications.Clear();

        // Three sizes arrive in three successive frames, as in a drag. Multiplying before dividing
        // keeps the widths whole: 810 * 16 / 9 is 1440.
        foreach (int height in (int[])[810, 900, 1080])
        {
            Screen.WindowSize = (height * 16 / 9, height);
            _client.Host.Step();
        }

        _client.Host.Run(1);
        Assert.Equal((1280, 720, 720 / 1080f), (Screen.Width, Screen.Height, CameraUtil.MainHeigthScale));
        Assert.Single(_client.Notifications, sent => sent.Name == "SetResolution");
        Assert.Empty(_client.ToLua);
    }

    [Fact]
    public void A_level_chosen_in_play_switches_rate_renderer_and_water_at_once_but_not_the_render_size()
    {
        _client.With(typeof(SettingCommand));
        Start(0);
        var (fine, cheap) = (new Node(), new Node());
        new Node().Add(new WaterQualityController { HighWaterGOs = [fine], LowWaterGOs = [cheap] });
        // This controller is destroyed after it was added as the second, hence the index 1 in the
        // expected fault. The level change has to pass over it and still reach the first.
        new Node().Add(new WaterQualityController { HighWaterGOs = [], LowWaterGOs = [] }).DestroyImmediate();
        Assert.Equal((true, false), (fine.ActiveSelf, cheap.ActiveSelf));

        _client.Send("Setting", "SetGameQuality", 1.0);
        // A second passes so that a change of render size would have time to show in the height
        // checked below.
        _client.Host.Run(1);
        Assert.Equal((false, true), (fine.ActiveSelf, cheap.ActiveSelf));
        Assert.Equal((1, 25, 720), (Preferences.GetInt("GameQuality"), Time.TargetFrameRate, Screen.Height));
        Assert.Equal((512, false, false), (Quality.Current.ShadowMapSize, Quality.Current.Bloom, Quality.Current.Antialiasing));
        Faults.AssertSingle("waterQualityController is null. i:1");

        // Once the controllers are cleared, the next level still changes the rate and the bloom,
        // but the water nodes stay as level 1 left them.
        ManagerUtil.QualityManager!.ClearQualityControllers();
        _client.Send("Setting", "SetGameQuality", 2.0);
        Assert.Equal((false, 30, true), (fine.ActiveSelf, Time.TargetFrameRate, Quality.Current.Bloom));
    }

    [Fact]
    public void A_stored_low_level_keeps_its_rate_although_a_later_manager_sets_its_own()
    {
        Start(1);
        // Stands for a manager that sets its own rate after the quality manager was created; the
        // next frame must bring back the 25 of level 1.
        Time.TargetFrameRate = 30;

        _client.Host.Step();
        Assert.Equal(25, Time.TargetFrameRate);
    }

    /// <summary>
    /// Text after the version number is tolerated, as in the first row, but another minor version
    /// is not: 3.2 does not count as 3.0.
    /// </summary>
    [Theory]
    [InlineData("OpenGL ES 2.0 build 5", OpenGLType.OPEN_GL_ES_2)]
    [InlineData("OpenGL ES 3.0", OpenGLType.OPEN_GL_ES_3)]
    [InlineData("OpenGL ES 3.2", OpenGLType.NONE)]
    public void The_report_names_the_device_without_its_id(string version, OpenGLType type)
    {
        Device.Current.Graphics = new GraphicsFacts { Version = version };
        var quality = Start(0);

        Assert.Equal(type, quality.OpenGLType);
        Assert.Contains($"\n graphicsDevVersion: {version}\n", quality.GetSystemInfo());
        Assert.DoesNotContain(Device.Current.UniqueId, quality.GetSystemInfo());
    }

    /// <summary>
    /// The scores fit a time reading after each 100 draws, with the readings of a frame added up.
    /// At 50 microseconds a draw, 300 draws read 5, 10 and 15 ms, which is 30, and 300 / 30 is 10.
    /// At 1 microsecond, the 23 readings of 2300 draws are cut to whole milliseconds and add up to
    /// 18. With no time at all the score is the total of 11 * 100,000 draws. The second row has a
    /// stored level, so that level stays and no player count is set.
    /// </summary>
    [Theory]
    [InlineData(50, 0, 300, 10, 2, 15, 2)]
    [InlineData(50, 3, 300, 10, 3, 0, 2)]
    [InlineData(1, 0, 2300, 2300 / 18f, 3, 20, 3)]
    [InlineData(0, 0, 100_000, 1_100_000, 3, 20, 3)]
    public void The_benchmark_counts_running_totals_and_chooses_a_level_only_on_the_first_run(
        int microsecondsPerDraw, int storedLevel, int drawsPerFrame, float score, int level, int players, int deviceQuality)
    {
        // One object takes both roles and is installed before the manager and the benchmark are
        // created, so that both can only meet this clock.
        var device = new TimedDevice(microsecondsPerDraw);
        Services.Set<IGraphicsDevice>(device);
        Services.Set<IStopwatch>(device);
        var quality = Start(storedLevel);
        new Node().AddComponent<Camera>().Node.AddComponent<PerformanceTest>();

        _client.Host.Run(0.9f);
        // Nothing may be drawn in the first 0.9 seconds; the eleven measured frames come after
        // that.
        Assert.Equal(0, device.Draws);
        _client.Host.Run(2);
        Assert.Equal(11 * drawsPerFrame, device.Draws);
        Assert.Equal(score, Assert.Single(_client.Notifications, sent => sent.Name == "SetPerformanceScroe").Body);
        Assert.Equal((level, level, deviceQuality), (quality.Quality, Preferences.GetInt("GameQuality"), quality.DeviceQuality));
        Assert.Equal(players, Preferences.GetInt("PlayerCount"));
        Assert.Equal(players > 0, _client.ToLua.Contains(new("Setting", players, "SetPlayerCount")));
        Assert.Equal(deviceQuality < 3, _client.ToLua.Contains(new("Setting", deviceQuality, "SetDeviceQuality")));
    }

    /// <summary>
    /// Storing comes before creating, since the manager takes its first level from the preference.
    /// A stored 0 is the state of a first run.
    /// </summary>
    private QualityManager Start(int storedLevel)
    {
        Preferences.SetInt("GameQuality", storedLevel);
        _client.With(typeof(QualityManager));
        return ManagerUtil.QualityManager!;
    }

    /// <summary>
    /// A clock that advances by a fixed cost for each draw, which makes the benchmark's score
    /// repeatable on any machine.
    /// </summary>
    private sealed class TimedDevice(int microsecondsPerDraw) : HeadlessDevice, IStopwatch
    {
        private int _drawsAtRestart;

        public int Draws { get; private set; }

        /// <summary>
        /// Whole milliseconds only: at 1 microsecond a draw, 999 draws read 0 and 1000 read 1.
        /// </summary>
        public long ElapsedMilliseconds => (Draws - _drawsAtRestart) * microsecondsPerDraw / 1000;

        /// <summary>
        /// Remembers the count instead of clearing it, so Draws remains the total of the whole run
        /// that the test checks.
        /// </summary>
        public void Restart() => _drawsAtRestart = Draws;

        public override void DrawNow(in DrawItem item) => Draws++;
    }
}
