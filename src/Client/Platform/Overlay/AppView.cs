/*
 * Draws four lines of text over the game, and a button that opens the log viewer. Notifications
 * set the ping, score and particle lines, OnFrame counts frames for the rate, and OnImmediateGui
 * draws the result. Placing depends on _screenRate, so MeasureScreen has to run first. A line
 * appears only with both a text and a style: three lines get their style in OnStart, the score
 * line with its first score.
 */
using Engine.Tools;

namespace Client.Platform;

/// <summary>The developers' overlay: frame rate, ping, benchmark score, particle counts, and the way to the log.</summary>
public sealed class AppView : View
{
    public float fpsUpdateInterval = 0.5f;

    private readonly OverlayLine _fps = new(above: 100);
    private readonly OverlayLine _ping = new(above: 150);
    private readonly OverlayLine _performanceScore = new(above: 200);
    private readonly OverlayLine _particleSystem = new(above: 250);
    private float _screenRate = 1;
    private double _lastInterval;
    private int _frames;
    private LogViewer? _reporter;
    private Rect _reporterBtnRect = new(10, 100, 100, 40);

    /// <summary>
    /// Registered in OnCreate and removed in OnDestroy. A name needs both an entry here and a case
    /// in OnNotification, spelt alike.
    /// </summary>
    public static string[] Notifications { get; } =
        ["SetPing", "SetPerformanceScroe", "SetParticleSystem", "InitReporterButton", "SetResolution", "UpdateDownload", "UpdateProgress"];

    /// <summary>From the bottom up.</summary>
    internal OverlayLine[] Lines => field ??= [_fps, _ping, _performanceScore, _particleSystem];

    public override void OnNotification(INotification notification)
    {
        switch (notification.Name)
        {
            case "SetPing":
                // Takes any boxed number; a null body converts to 0.
                SetPing(Convert.ToSingle(notification.Body));
                break;
            case "SetPerformanceScroe":
                SetPerformanceScore(Convert.ToSingle(notification.Body));
                break;
            case "SetParticleSystem":
                SetParticleSystem(notification.Body);
                break;
            case "InitReporterButton":
                InitReporterButton();
                break;
            case "SetResolution":
                SetResolution();
                break;
            // Accepted and ignored, so that they are not logged as invalid.
            case "UpdateDownload" or "UpdateProgress":
                break;
            default:
                LogManager.LogAlertDebug("Invalid notification: " + notification.Name, "AppView.OnNotification");
                break;
        }
    }

    protected override void OnCreate() => RegisterNotification(this, Notifications);

    protected override void OnDestroy() => RemoveNotification(this, Notifications);

    protected override void OnStart()
    {
        MeasureScreen();
        (_lastInterval, _frames) = (Time.RealSinceStart, 0);
        // Shows "FPS: 0.0" until the first interval has passed.
        ShowFPS(0);
        _fps.Place(_screenRate, new Color(1, 0.5f, 0));
        _ping.Place(_screenRate, new Color(1, 0.1f, 0));
        _particleSystem.Place(_screenRate, Color.White);
        InitReporterButton();
    }

    protected override void OnFrame() => UpdateFPS();

    protected override void OnImmediateGui()
    {
        Array.ForEach(Lines, static line => line.Draw());
        // There is no button while the viewer is open, or without a viewer.
        if (_reporter.Alive() is { IsShowing: false } reporter && Gui.Button(_reporterBtnRect, "Reporter"))
        {
            reporter.Open();
        }
    }

    /// <summary>
    /// Both limits are inclusive: with 10 and 20, a count of 10 is green, 20 is yellow and 21 is
    /// red.
    /// </summary>
    private static string Coloured(int count, int fine, int bearable) => string.Format(
        count <= fine ? "<color=green>{0}</color>" : count <= bearable ? "<color=yellow>{0}</color>" : "<color=red>{0}</color>", count);

    /// <summary>
    /// The share of a height of 1080, capped at 1: 720 lines give about 0.67, while 2160 give 1, so
    /// nothing is enlarged on taller screens.
    /// </summary>
    private void MeasureScreen() => _screenRate = MathF.Min(Screen.Height / 1080f, 1);

    private void UpdateFPS()
    {
        _frames++;
        double now = Time.RealSinceStart;
        if (now > _lastInterval + fpsUpdateInterval)
        {
            // Divides by the time that really passed, not by the set interval, as a frame seldom
            // ends exactly on it: 31 frames in 0.52 seconds give 59.6.
            ShowFPS((float)(_frames / (now - _lastInterval)));
            (_lastInterval, _frames) = (now, 0);
        }
    }

    private void ShowFPS(float curFPS) => _fps.Text = string.Format("FPS: {0}", curFPS.ToString("F1"));

    /// <summary>
    /// A ping of -1 stands for none: it empties the text, and an empty line is not drawn.
    /// </summary>
    private void SetPing(float milliseconds) => _ping.Text = milliseconds == -1 ? "" : "Ping: " + milliseconds.ToText();

    private void SetPerformanceScore(float score)
    {
        // The arms are tried from the top, so 60 is already "M" and 80 is "H". The grade comes
        // from the unrounded score: 79.96 reads "80.0(M)".
        var (color, quality) = score switch
        {
            < 60 => (new Color(1, 0, 0), "L"),
            < 80 => (new Color(1, 1, 0), "M"),
            _ => (new Color(0, 1, 0), "H"),
        };
        _performanceScore.Text = string.Format("PScore: {0}({1})", score.ToString("F1"), quality);
        // The colour is part of the style, so each score needs a new one.
        _performanceScore.Place(_screenRate, color);
    }

    private void SetParticleSystem(object? body)
    {
        // Needs at least three numbers, in the order active, inactive, total; further ones are
        // ignored. Null, another type or a shorter list ends in the error below.
        if (body is IReadOnlyList<int> and [var active, var inactive, var total, ..])
        {
            _particleSystem.Text = string.Format(
                "PS: {0}/{1}/{2}",
                Coloured(active, ParticleSystemConst.ACTIVE_COUNT_RECOMMEND, ParticleSystemConst.ACTIVE_COUNT_AVERAGE),
                inactive,
                Coloured(total, ParticleSystemConst.TOTAL_COUNT_RECOMMEND, ParticleSystemConst.TOTAL_COUNT_AVERAGE));
        }
        else
        {
            LogManager.LogError("particleSystemCounts is null.");
        }
    }

    private void InitReporterButton()
    {
        _reporterBtnRect = _reporterBtnRect with { Width = _reporterBtnRect.Width * _screenRate, Height = _reporterBtnRect.Height * _screenRate };
        // The notification repeats this search, so a viewer that appears after OnStart can still
        // be found.
        _reporter = LogViewer.Find();
        if (_reporter is null)
        {
            LogManager.LogError("_reporter is null.");
        }
    }

    private void SetResolution()
    {
        MeasureScreen();
        Array.ForEach(Lines, line => line.Place(_screenRate));
    }
}
