/*
 * Compares a chosen clock with a chosen limit and sends LessThan or GreaterThan. OnEnter looks up
 * the brain, draws the random limit and makes the first comparison by calling OnFrame; later
 * frames repeat it if the action has not finished. Clock and limit are read afresh each time,
 * while the drawn value holds until the next entry.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Compares a clock with one of the brain's limits, or with one that is drawn on entering.</summary>
public sealed class TimeCompare : AIAction
{
    private AIBrain? _brain;
    /// <summary>
    /// Stays 0 unless compareTime is RandomTimeValue.
    /// </summary>
    private float _drawn;

    public enum TimeInfo
    {
        TimeInCurrentState = 0,
        TimeSinceStartup = 1,
        TimeSinceLevelLoad = 2,
        RealTimeSinceStartup = 3,
        RealTimeInCurrentState = 4,
        DeltaTime = 5,
        TimeScale = 6,
        SmoothDeltaTime = 7,
    }

    public enum CompareTime
    {
        TimeLimitInHitReact = 0,
        MaxChaseTime = 1,
        RandomTimeValue = 2,
    }

    public TimeInfo InfoTime { get; set; }

    public CompareTime compareTime { get; set; }

    public Parameter<float> Max { get; set; } = 0;

    public Parameter<float> Min { get; set; } = 0;

    public GraphEvent LessThan { get; set; }

    public GraphEvent GreaterThan { get; set; }

    public bool EveryFrame { get; set; }

    private float Now => InfoTime switch
    {
        TimeInfo.TimeInCurrentState => Machine.TimeInState,
        TimeInfo.TimeSinceStartup => Time.Now,
        TimeInfo.TimeSinceLevelLoad => Time.SinceSceneLoad,
        TimeInfo.RealTimeSinceStartup => Time.RealSinceStart,
        TimeInfo.RealTimeInCurrentState => Machine.RealTimeInState,
        TimeInfo.DeltaTime => Time.Delta,
        TimeInfo.TimeScale => Time.Scale,
        TimeInfo.SmoothDeltaTime => Time.SmoothDelta,
        _ => 0,
    };

    /// <summary>
    /// Null means that no limit applies: there is no brain, or the brain does not force an attack
    /// out of a hit reaction.
    /// </summary>
    private float? Limit => compareTime switch
    {
        CompareTime.MaxChaseTime => _brain?.MaxChaseTime,
        CompareTime.TimeLimitInHitReact => _brain is { DoForceAttackFromHitReact: true } ? _brain.TimeInHitReact : null,
        _ => _drawn,
    };

    protected override void OnEnter()
    {
        _brain = Owner.GetComponent<AIBrain>();
        _drawn = compareTime == CompareTime.RandomTimeValue ? Rng.Range(Min.Value, Max.Value) : 0;
        OnFrame();
        // A limit that is null on entering ends the action even with EveryFrame.
        if (!EveryFrame || Limit is null)
        {
            Finish();
        }
    }

    /// <summary>
    /// Comparing with a null limit is false both ways, so the default event goes to Send, as it
    /// does when both are equal. With a limit of 3, a clock at 2 gives LessThan.
    /// </summary>
    protected override void OnFrame() => Send(Now < Limit ? LessThan : Now > Limit ? GreaterThan : default);
}
