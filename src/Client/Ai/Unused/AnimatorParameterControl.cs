/*
 * Writes animator parameters when a state begins and, where asked, other values when it ends.
 * OnEnter finds the animator and applies each setting's Data, and OnExit applies ResetValue to
 * that same animator for the settings with ResetOnExit. Both go through FsmAnimatorParameter.Set,
 * where Type picks the one value that is read and the animator call that takes it.
 */
using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Sets a list of parameters on entering, and some of them to other values on leaving.</summary>
public sealed class AnimatorParameterControl : AIAction
{
    private Animator? _animator;

    public Parameter<Node?> GameObject { get; set; } = new();

    public FsmAnimatorParameterSetting[] ParameterSettings { get; set; } = [];

    protected override void OnEnter()
    {
        // Looked up anew on each entry, so a GameObject that has changed since the last one is
        // followed.
        _animator = NodeOrOwner(GameObject)?.GetComponent<Animator>();
        if (_animator is null)
        {
            LogManager.LogError("animator is null. Owner:" + Owner.Name);
            // With _animator null, OnExit writes nothing either.
            return;
        }

        foreach (var setting in ParameterSettings)
        {
            setting.Parameter.SetParameter(_animator);
        }
    }

    protected override void OnExit()
    {
        foreach (var setting in ParameterSettings)
        {
            // The animator can be destroyed while the state lasts, so it is checked again before
            // the write.
            if (setting.ResetOnExit.Value && _animator.Alive() is { } animator)
            {
                // Name and Type still come from Parameter, and only the value comes from
                // ResetValue. A Bool set to true on entering thus goes back to false when
                // ResetValue is left at its defaults.
                setting.Parameter.Set(animator, setting.ResetValue);
            }
        }
    }
}

public enum AnimatorParameterType
{
    Bool = 0,
    Int = 1,
    Float = 2,
    Trigger = 3,
}

/// <summary>The parameter's type decides which of these counts.</summary>
public sealed class FsmAnimatorParameterValue
{
    public Parameter<float> FloatValue { get; set; } = 0;

    public Parameter<int> IntValue { get; set; } = 0;

    public Parameter<bool> BoolValue { get; set; } = false;

    /// <summary>False resets the trigger.</summary>
    public Parameter<bool> TriggerValue { get; set; } = false;
}

public sealed class FsmAnimatorParameter
{
    public Parameter<string> Name { get; set; } = "";

    public AnimatorParameterType Type { get; set; }

    public FsmAnimatorParameterValue Data { get; set; } = new();

    public void SetParameter(Animator animator) => Set(animator, Data);

    internal void Set(Animator animator, FsmAnimatorParameterValue value)
    {
        // A Type outside the four matches no case and writes nothing.
        switch (Type)
        {
            case AnimatorParameterType.Bool:
                animator.SetBool(Name.Value, value.BoolValue.Value);
                break;
            case AnimatorParameterType.Int:
                animator.SetInt(Name.Value, value.IntValue.Value);
                break;
            case AnimatorParameterType.Float:
                animator.SetFloat(Name.Value, value.FloatValue.Value);
                break;
            // Only a true TriggerValue fires the trigger; a false one falls to the case below,
            // which clears a trigger that is still waiting.
            case AnimatorParameterType.Trigger when value.TriggerValue.Value:
                animator.SetTrigger(Name.Value);
                break;
            case AnimatorParameterType.Trigger:
                animator.ResetTrigger(Name.Value);
                break;
        }
    }
}

public sealed class FsmAnimatorParameterSetting
{
    public FsmAnimatorParameter Parameter { get; set; } = new();

    public Parameter<bool> ResetOnExit { get; set; } = false;

    public FsmAnimatorParameterValue ResetValue { get; set; } = new();
}
