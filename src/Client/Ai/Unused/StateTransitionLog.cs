using Engine.Graphs;

namespace Client.Ai;

/// <summary>Binds the diagnostic switch to the variable that all machines share.</summary>
public sealed class StateTransitionLog : AIAction
{
    private const string SwitchName = "ShowStateTransitionLog";

    public static bool ShowLog => Services.Get<Binding>().Variable?.Value ?? false;

    protected override void OnEnter() => Services.Get<Binding>().Variable = StateMachine.SharedVariable<bool>(SwitchName);

    private sealed class Binding
    {
        public Parameter<bool>? Variable { get; set; }
    }
}
