using Engine.Graphs;

namespace Client.Ai;

/// <summary>Switches or restarts a state's cooldown, on the first entry only.</summary>
public sealed class StateCDTimerController : AIAction
{
    public Parameter<string> StateName { get; set; } = "";

    /// <summary>Whether <see cref="EnableTimer"/> is applied.</summary>
    public Parameter<bool> EnableTimerSwitch { get; set; } = false;

    public Parameter<bool> EnableTimer { get; set; } = false;

    public Parameter<bool> EnableTimerReset { get; set; } = false;

    protected override void OnEnter()
    {
        var brain = Owner.GetComponent<AIBrain>();
        if (EnableTimerSwitch.Value)
        {
            brain?.SetStateCDTimerSwitch(StateName.Value, EnableTimer.Value);
        }

        if (EnableTimerReset.Value || (EnableTimerSwitch.Value && EnableTimer.Value))
        {
            brain?.ResetExitStatePassTime(StateName.Value, 0);
        }

        Enabled = false;
    }
}

/// <summary>Stops a state's cooldown, or starts it from the beginning, on the first entry only.</summary>
public sealed class StateCDTimerSwitch : AIAction
{
    public Parameter<string> StateName { get; set; } = "";

    public Parameter<bool> EnableTimer { get; set; } = true;

    protected override void OnEnter()
    {
        var brain = Owner.GetComponent<AIBrain>();
        if (EnableTimer.Value)
        {
            brain?.ResetExitStatePassTime(StateName.Value, 0);
        }

        brain?.SetStateCDTimerSwitch(StateName.Value, EnableTimer.Value);
        Enabled = false;
    }
}
