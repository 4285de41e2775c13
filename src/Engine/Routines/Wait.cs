namespace Engine;

/// <summary>What a routine yields: the reason for which it rests. An <see cref="Operation"/> can be yielded as it is.</summary>
public readonly struct Wait
{
    private Wait(object? subject, float seconds = 0, bool atEndOfFrame = false) =>
        (Subject, Duration, AtEndOfFrame) = (subject, seconds, atEndOfFrame);

    public static Wait NextFrame => default;

    /// <summary>Until all cameras have drawn.</summary>
    public static Wait EndOfFrame => new(null, atEndOfFrame: true);

    /// <summary>An operation, a condition or the steps of a nested routine.</summary>
    internal object? Subject { get; }

    internal float Duration { get; }

    internal bool AtEndOfFrame { get; }

    /// <summary>Scaled seconds.</summary>
    public static Wait Seconds(float seconds) => new(null, seconds);

    /// <summary>Asked once a frame, from the next one on.</summary>
    public static Wait Until(Func<bool> condition) => new(condition);

    /// <summary>Runs other steps as a part of this routine: their first at once, and this one goes on as soon as they end.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(steps);

    public static implicit operator Wait(Operation? operation) => new(operation);
}
