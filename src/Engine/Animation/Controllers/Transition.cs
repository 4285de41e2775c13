namespace Engine.Animation;

internal enum Comparison
{
    Equal,
    NotEqual,
    Less,
    LessOrEqual,
    Greater,
    GreaterOrEqual,
}

/// <summary>A test of the parameter with that index; bools and triggers are 0 or 1.</summary>
internal readonly record struct Condition(int Parameter, Comparison Comparison, double Value, bool UsesUpTrigger)
{
    public bool Holds(double[] values) => Comparison switch
    {
        Comparison.Equal => values[Parameter] == Value,
        Comparison.NotEqual => values[Parameter] != Value,
        Comparison.Less => values[Parameter] < Value,
        Comparison.LessOrEqual => values[Parameter] <= Value,
        Comparison.Greater => values[Parameter] > Value,
        _ => values[Parameter] >= Value,
    };
}

/// <param name="To">The index of a state of the same layer.</param>
/// <param name="ExitTime">The normalised time that the source must have reached, if any.</param>
/// <param name="ExitSeconds">The seconds that the source must have played, if any.</param>
/// <param name="Blend">Seconds.</param>
/// <param name="Restarts">From any state: also while its own target plays.</param>
/// <param name="Offset">The normalised time at which the target begins.</param>
internal sealed record Transition(int To, Condition[] Conditions, float? ExitTime, float? ExitSeconds, float Blend, bool Restarts, float Offset)
{
    /// <summary>Uses up its triggers when it may be taken.</summary>
    public bool TryTake(in Playback source, double[] values)
    {
        if ((ExitTime is { } exit && !source.HasReached(exit)) || source.Seconds < ExitSeconds)
        {
            return false;
        }

        foreach (var condition in Conditions)
        {
            if (!condition.Holds(values))
            {
                return false;
            }
        }

        foreach (var condition in Conditions)
        {
            if (condition.UsesUpTrigger)
            {
                values[condition.Parameter] = 0;
            }
        }

        return true;
    }
}
