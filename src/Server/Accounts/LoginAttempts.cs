namespace Server;

/// <summary>Slows the guessing of one account's password. An attempt counts from its start, so parallel links gain nothing.</summary>
internal sealed class LoginAttempts
{
    private const int MostInARow = 5;

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(30);

    private int _count;
    private DateTimeOffset _last;

    public bool TryBegin(DateTimeOffset now)
    {
        if (now - _last >= Pause)
        {
            Reset();
        }

        if (_count >= MostInARow)
        {
            return false;
        }

        _count++;
        _last = now;
        return true;
    }

    public void Reset() => _count = 0;
}
