using System.Diagnostics;

namespace Server;

/// <summary>How much one link may send: a few packets in all before it has logged in, and afterwards a token bucket of bytes.</summary>
internal sealed class ByteBudget
{
    // A login is some 200 bytes. This also bounds the answers that can pile up for a link that reads none.
    private const int StrangersBytes = 4096;

    // Five times what the limit of requests lets a player send.
    private const double BytesASecond = 256 * 1024;
    private const double RetiredBytesASecond = 16 * 1024;
    private const double SecondsSaved = 2;

    private readonly long _start = Stopwatch.GetTimestamp();
    private int _sentAsStranger;
    private double _paidUntil;

    public bool AllowsStranger(int bytes) => (_sentAsStranger += bytes) <= StrangersBytes;

    /// <summary>Ends when the link may be read again. It goes by the real time, since it is real work that is limited.</summary>
    public Task Spend(int bytes, bool isRetired)
    {
        double now = Stopwatch.GetElapsedTime(_start).TotalSeconds;
        _paidUntil = Math.Max(_paidUntil, now) + (bytes / (isRetired ? RetiredBytesASecond : BytesASecond));
        return _paidUntil - now > SecondsSaved ? Task.Delay(TimeSpan.FromSeconds(_paidUntil - now - SecondsSaved)) : Task.CompletedTask;
    }
}
