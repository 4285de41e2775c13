namespace Server;

/// <summary>
/// A token bucket of metres: how far something can have come since its last step that was believed. The bucket is small,
/// so standing still saves up no leap, and it starts empty, so entering again gains none.
/// </summary>
/// <param name="secondsSaved">The bucket's size, for steps that the network has delivered in a bunch.</param>
internal sealed class SpeedCheck(double start, float secondsSaved = 1.5f)
{
    // For clocks that differ, and a change of speed that the client has not heard of yet.
    private const float Tolerance = 1.25f;

    private float _metres;
    private double _filledAt = start;
    private float _granted;
    private double _grantEnds;

    /// <summary>For a dash, a knock-back or a transformation: metres beyond walking, to be used within that many seconds.</summary>
    public void Grant(float metres, double now, float seconds)
    {
        _granted = now > _grantEnds ? metres : Math.Min(_granted + metres, Math.Max(_granted, 3 * metres));
        _grantEnds = Math.Max(_grantEnds, now + seconds);
    }

    /// <summary>For who can't walk: leaves that much of what was saved, and fills nothing up.</summary>
    public void Hold(float metres, double now) => (_metres, _filledAt) = (Math.Min(_metres, metres), now);

    public bool TrySpend(float metres, float speed, double now)
    {
        float most = speed * Tolerance * secondsSaved;
        _metres = Math.Max(_metres, Math.Min(most, _metres + (speed * Tolerance * (float)(now - _filledAt))));
        _granted = now > _grantEnds ? 0 : _granted;
        _filledAt = now;
        if (metres > _metres + _granted)
        {
            return false;
        }

        float walked = Math.Min(metres, _metres);
        _metres -= walked;
        _granted -= metres - walked;
        return true;
    }
}
