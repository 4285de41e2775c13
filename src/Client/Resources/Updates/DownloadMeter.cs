namespace Client.Resources;

/// <summary>Counts the bytes of a download and puts its sizes and speed into words.</summary>
internal sealed class DownloadMeter
{
    private const double Kilo = 1024;
    private const double FastestShown = 100;

    private int _updateSpeedTimer = TimerManager.NoTimer;
    private double _curSize;
    private double _tempSize;
    private double _totalSize;

    public string TotalText => SizeText(_totalSize);

    /// <summary>It keeps its last value over a second in which nothing has arrived.</summary>
    public string Speed { get; private set; } = "1KB/s";

    public static string SizeText(double bytes) => (bytes / Kilo) switch
    {
        < 1 => "1KB",
        < Kilo and var kilobytes => $"{(int)kilobytes}KB",
        var kilobytes => $"{kilobytes / Kilo:N2}MB",
    };

    public static string SpeedText(double bytes, double seconds, double mostMegabytes = double.MaxValue) => (bytes / Kilo / seconds) switch
    {
        > Kilo and var kilobytes => $"{Math.Min(kilobytes / Kilo, mostMegabytes):0.00} MB/s",
        var kilobytes => $"{kilobytes:0.00} KB/s",
    };

    public void Reset(double totalSize) => (_curSize, _tempSize, _totalSize) = (0, 0, totalSize);

    /// <summary>A file that was on the device already brings the end nearer, but says nothing about the speed.</summary>
    public void Count(MyAsset file, bool downloaded)
    {
        _curSize += file.Bytes;
        _tempSize += downloaded ? file.Bytes : 0;
    }

    public void Show()
    {
        float progress = _totalSize > 0 ? (float)(_curSize / _totalSize) : 0;
        LogManager.LogDebug(StartUpScreen.Show(VersionCommonConst.is_updating, progress, SizeText(_curSize), TotalText, Speed));
    }

    public void StartTimer()
    {
        StopTimer();
        _updateSpeedTimer = TimerUtil.Every(GameManager.UPDATE_SPEED_INTERVAL, UpdateSpeed);
    }

    public void StopTimer() => TimerUtil.Remove(ref _updateSpeedTimer);

    private void UpdateSpeed(object? param, float passTime)
    {
        if (_tempSize > 0)
        {
            Speed = SpeedText(_tempSize, passTime, FastestShown);
            _tempSize = 0;
        }

        LogManager.LogDebug("UpdateSpeed. _downloadSpeed:" + Speed);
    }
}
