/*
 * Writes animator parameters from a graph state. The base class finds the animator and hashes the
 * parameter's name on entering, then calls the subclass's SetParameter: at once, at each Moved of
 * a relay, or in frames where no relay lives. OnExit ends the relay's subscription. The trigger
 * action stands apart from that base and makes a single draw on each entry.
 */
using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Sets a parameter on entering; and again in every animation step where the node relays those, or else in every frame if asked.</summary>
public abstract class AnimatorParameterSetter : AIAction
{
    private AnimationMoveRelay? _relay;

    public Parameter<Node?> GameObject { get; set; } = new();

    public Parameter<string> Parameter { get; set; } = "";

    public bool EveryFrame { get; set; }

    private protected Animator? Animator { get; private set; }

    private protected int ParameterHash { get; private set; }

    protected override void OnEnter()
    {
        Animator = NodeOrOwner(GameObject)?.GetComponent<Animator>();
        if (Animator is not null)
        {
            (_relay, ParameterHash) = (Animator.GetComponent<AnimationMoveRelay>(), NameHash.Of(Parameter.Value));
            // Held until OnExit, which must take it off again, or the relay would go on calling
            // this action after its state was left.
            _relay?.Moved += SetParameter;
            SetParameter(Animator);
        }

        if (Animator is null || !EveryFrame)
        {
            Finish();
        }
    }

    protected override void OnFrame()
    {
        // A living relay already drives SetParameter, so the frame does it only without one.
        if (!_relay.IsAlive() && Animator.Alive() is { } animator)
        {
            SetParameter(animator);
        }
    }

    protected override void OnExit() => _relay.Alive()?.Moved -= SetParameter;

    private protected abstract void SetParameter(Animator animator);
}

public sealed class AnimatorParameterControlBool : AnimatorParameterSetter
{
    private bool _before;

    public Parameter<bool> Value { get; set; } = new();

    /// <summary>Back to what it was before it was last set.</summary>
    public Parameter<bool> ResetOnExit { get; set; } = false;

    protected override void OnExit()
    {
        // The relay is let go first, so that no later step overwrites the value restored below.
        base.OnExit();
        if (ResetOnExit.Value)
        {
            Animator.Alive()?.SetBool(ParameterHash, _before);
        }
    }

    private protected override void SetParameter(Animator animator)
    {
        // Read again at each call: starting from false with Value true, a second call stores true,
        // and the exit then restores true.
        _before = animator.GetBool(ParameterHash);
        animator.SetBool(ParameterHash, Value.Value);
    }
}

/// <summary>Sets a float to 0 or 1, by the toss of a coin.</summary>
public sealed class SetAnimatorFloatByRandomBool : AnimatorParameterSetter
{
    public Parameter<float> DampTime { get; set; } = new();

    private protected override void SetParameter(Animator animator)
    {
        // A draw of 0 gives 1 and a draw of 1 gives 0. Each call draws anew, so repeated calls may
        // flip the value.
        float value = 1 - Rng.Range(0, 2);
        if (DampTime.Value > 0)
        {
            animator.SetFloat(ParameterHash, value, DampTime.Value, Time.Delta);
        }
        else
        {
            animator.SetFloat(ParameterHash, value);
        }
    }
}

public sealed class SetAnimatorTriggerRandom : AIAction
{
    private Animator? _animator;

    public Parameter<Node?> GameObject { get; set; } = new();

    public Parameter<string> Trigger { get; set; } = "";

    /// <summary>The probability.</summary>
    public Parameter<float> Ratio { get; set; } = 0;

    public void SetTrigger() => _animator.Alive()?.SetTrigger(Trigger.Value);

    protected override void OnEnter()
    {
        _animator = NodeOrOwner(GameObject)?.GetComponent<Animator>();
        // The test is strict: with a Ratio of 0.25, a draw of 0.2 fires and a draw of 0.25 does
        // not.
        if (_animator is not null && Rng.Value < Ratio.Value)
        {
            SetTrigger();
        }

        Finish();
    }
}
