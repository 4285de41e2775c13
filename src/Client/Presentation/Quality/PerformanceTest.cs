using Engine.Platform;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>
/// Sits on a camera and measures draws per millisecond in its first frames. On the first run that chooses the quality level;
/// on every run it may lower the device quality.
/// </summary>
public sealed class PerformanceTest : Component, IAfterRenderListener
{
    public const float LOW_SCORE = 60;
    public const float MEDIUM_SCORE = 80;
    public const float DELAY_TIME = 1;

    private const int MeasuringFrames = 11;
    private const int DrawsPerBatch = 100;
    private const int MostBatches = 1000;
    private const int FrameMilliseconds = 16;

    private static readonly Matrix4x4 OutOfSight = Matrix4x4.CreateTranslation(0, 0, -10000);

    /// <summary>A built-in one serves where the scene sets none: a level must get chosen.</summary>
    public Mesh? mesh;

    /// <inheritdoc cref="mesh"/>
    public Material? mat;

    private GameQuality _gameQuality;
    private int _totalDrawTimes;
    private long _totalDrawMilliseconds;
    private Phase _phase;
    private int _frameCount;
    private float _delayTime;

    private enum Phase
    {
        Waiting,
        Measuring,
        Done,
    }

    private float Score => (float)_totalDrawTimes / Math.Max(1, _totalDrawMilliseconds);

    void IAfterRenderListener.OnAfterRender(Camera camera)
    {
        _delayTime += Time.Delta;
        if (_phase == Phase.Waiting && _delayTime >= DELAY_TIME)
        {
            LogManager.LogDebug("<color=#99FFFF>Performance test begin.</color>");
            _phase = Phase.Measuring;
        }
        else if (_phase == Phase.Measuring)
        {
            // A quad would measure the calls alone, at which a renderer without a graphics card is as quick as any.
            MeasureFrame(mesh = mesh.Alive() ?? Shapes.Sphere(), mat.Alive() ?? Material.Fallback);
            if (++_frameCount >= MeasuringFrames)
            {
                Conclude();
            }
        }
    }

    protected override void OnStart()
    {
        _gameQuality = (GameQuality)Preferences.GetInt(SettingConst.GAME_QUALITY);
        LogManager.LogDebug("Start. quality:" + _gameQuality);
    }

    private static void ChooseLevel(QualityManager quality, int level)
    {
        Preferences.SetInt(SettingConst.GAME_QUALITY, level);
        quality.SetGameQuality(level);
        int playerCount = SettingConst.QUALITY_PLAYER_COUNT[level];
        Preferences.SetInt(SettingConst.PLAYER_COUNT, playerCount);
        AppFacade.Instance.SendNotificationToLua(NotiConst.SETTING, playerCount, "SetPlayerCount");
    }

    private void MeasureFrame(Mesh drawn, Material material)
    {
        var stopwatch = Time.StartStopwatch();
        long counted = 0;
        for (int batch = 0; batch < MostBatches && counted <= FrameMilliseconds; batch++)
        {
            for (int i = 0; i < DrawsPerBatch; i++)
            {
                Drawing.DrawNow(drawn, OutOfSight, material);
            }

            // The frame's running total, not the batch's own time: the score's limits were set for this way of counting.
            counted += stopwatch.ElapsedMilliseconds;
            _totalDrawTimes += DrawsPerBatch;
        }

        _totalDrawMilliseconds += counted;
    }

    private void Conclude()
    {
        LogManager.LogAlertDebug(
            $"(当前消息无害，用于上报机器性能)Device:{Device.Current.Model}; OS:{Device.Current.System}; Performance test draw mesh time(MS): {(_totalDrawMilliseconds * 0.1f).ToText()}; draw times: {(_totalDrawTimes * 0.1f).ToText()}; score: {Score.ToText()}.");
        if (ManagerUtil.QualityManager is not { } quality)
        {
            return;
        }

        // The lowest level is the player's to choose.
        int level = (int)(Score < MEDIUM_SCORE ? GameQuality.MEDIUM : GameQuality.HIGH);
        if (level < quality.DeviceQuality)
        {
            quality.DeviceQuality = level;
        }

        AppFacade.Instance.SendNotification("SetPerformanceScroe", Score);
        if (_gameQuality == GameQuality.NONE)
        {
            ChooseLevel(quality, level);
        }

        _phase = Phase.Done;
    }
}
