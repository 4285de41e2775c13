/*
 * Passes the engine's three update hooks to one script function, Prelude.Tick, with the step's
 * number and two time deltas, and does nothing while State is unset or closed.
 */
namespace LuaLayer;

/// <summary>Raises the scripts' frame, late and fixed-step events; their routines go on with the frame event.</summary>
public sealed class LuaLooper : Component
{
    private enum Step
    {
        /// <summary>
        /// The numbers 0, 1 and 2 reach the script, so the order here must match what Prelude.Tick
        /// expects.
        /// </summary>
        Frame,
        LateFrame,
        Fixed,
    }

    [Transient]
    public LuaState? State { get; set; }

    protected override void OnFrame() => Tick(Step.Frame, Time.Delta, Time.UnscaledDelta);

    protected override void OnLateFrame() => Tick(Step.LateFrame, Time.Delta, Time.UnscaledDelta);

    protected override void OnFixedStep() => Tick(Step.Fixed, Time.FixedStep, Time.FixedStep);

    private void Tick(Step step, float delta, float unscaledDelta)
    {
        if (State is { IsOpen: true } state)
        {
            using var call = state.BeginCall(state.Prelude.Tick);
            call.Stack.PushNumber((int)step);
            call.Stack.PushNumber(delta);
            call.Stack.PushNumber(unscaledDelta);
            call.Run();
        }
    }
}
