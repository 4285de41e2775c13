namespace Engine.Animation;

/// <summary>A state and how far it has played, in passes.</summary>
internal struct Playback(AnimatorState? state, float time)
{
    public AnimatorState? State { get; } = state;

    public float Time { get; private set; } = time;

    /// <summary>The time before the last step.</summary>
    public float Before { get; private set; } = time;

    /// <summary>Since it was entered.</summary>
    public float Seconds { get; private set; }

    public void Advance(float seconds, double[] values)
    {
        Seconds += seconds;
        Before = Time;
        Time += seconds / State!.Length(values);
    }

    /// <summary>A looping state offers an exit time within one pass anew in every pass, in the step that crosses it.</summary>
    public readonly bool HasReached(float exit) =>
        State!.Loops && exit <= 1 ? Time >= exit && MathF.Floor(Time - exit) > MathF.Floor(Before - exit) : Time >= exit;

    public readonly Vector3 Travel(double[] values) => State!.Travel(values, Before, Time);

    public readonly StateInfo Describe(double[] values) => State is null ? default : new(State, Time, values);
}
