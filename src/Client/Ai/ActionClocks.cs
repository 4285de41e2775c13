namespace Client.Ai;

// An action keeps these clocks from one entry of its state to the next.

/// <summary>Due at once, and then whenever the interval has run out.</summary>
internal struct Countdown
{
    private float _left;

    public bool Tick(float interval)
    {
        _left -= Time.Delta;
        if (_left > 0)
        {
            return false;
        }

        _left = interval;
        return true;
    }
}

/// <summary>Due whenever enough time has been added up. The excess is dropped.</summary>
internal struct Tally
{
    private float _sum;

    /// <summary>Adds the frame's time.</summary>
    public bool Tick(float limit) => Add(Time.Delta, limit);

    public bool Add(float seconds, float limit)
    {
        _sum += seconds;
        if (_sum < limit)
        {
            return false;
        }

        _sum = 0;
        return true;
    }
}
