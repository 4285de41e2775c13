/*
 * Sets a parameter on the animator of a weapon that Init picked by kind and name. If Execute could
 * set it and a reset is wanted, Spawning.After calls ResetParameter later, which writes resetValue
 * by the same SetParameter. The values hold one field for each kind of parameter, and ApplyTo
 * reads the one that the type selects.
 */
using Engine.Animation;

namespace Client.Combat;

public enum AnimatorParameterType
{
    Bool,
    Int,
    Float,
    Trigger,
}

public enum CtrlObjectType
{
    RangeWeapon,
    MeleeWeapon,
}

/// <summary>
/// Only the field that fits the type counts: with type Int and nothing but floatValue = 2 filled
/// in, the parameter becomes 0.
/// </summary>
public sealed class AnimatorParameterValue
{
    public float floatValue;
    public int intValue;
    public bool boolValue;

    /// <summary>False takes a trigger back.</summary>
    public bool triggerValue;

    internal void ApplyTo(Animator animator, AnimatorParameterType type, int hash)
    {
        switch (type)
        {
            case AnimatorParameterType.Bool:
                animator.SetBool(hash, boolValue);
                break;
            case AnimatorParameterType.Int:
                animator.SetInt(hash, intValue);
                break;
            case AnimatorParameterType.Float:
                animator.SetFloat(hash, floatValue);
                break;
            // The guard takes the triggers to be set; those with triggerValue false fall through
            // to the next case and are reset.
            case AnimatorParameterType.Trigger when triggerValue:
                animator.SetTrigger(hash);
                break;
            case AnimatorParameterType.Trigger:
                animator.ResetTrigger(hash);
                break;
        }
    }
}

/// <summary>
/// Left at its defaults, it turns a bool to false and a number to 0, or takes a trigger back, 0.2
/// seconds after the event.
/// </summary>
public sealed class AnimatorParameterReset
{
    public bool doReset = true;
    public float resetTime = 0.2f;
    public AnimatorParameterValue resetValue = new();
}

public sealed class AnimatorParameter
{
    public string name = "";
    public AnimatorParameterType type;
    public AnimatorParameterValue data = new();

    public void SetParameter(Animator animator) => data.ApplyTo(animator, type, NameHash.Of(name));
}

/// <summary>Sets a parameter of a weapon's own animator, and sets it back a little later.</summary>
public sealed class AnimatorStateAnimationEvent : AnimatorStateEvent
{
    public CtrlObjectType ctrlObjectType;

    /// <summary>The last piece of this name; without one, the first of its kind.</summary>
    public string weaponName = "";

    public string parameterName = "";
    public AnimatorParameterType parameterType;
    public AnimatorParameterValue setValue = new();
    public AnimatorParameterReset reset = new();

    /// <summary>
    /// Looked up in Init only; a piece exchanged afterwards is not noticed before Init runs again.
    /// </summary>
    private Node? _weapon;
    private Animator? _animator;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        if (owner?.GetComponent<EquipmentManager>() is not { } equipment)
        {
            LogManager.LogAlert("'equipMgr' is null.", "AnimatorStateAnimationEvent:Init");
            return;
        }

        // The kind narrows the choice before the name does, so the name of a melee weapon finds
        // nothing while ctrlObjectType is RangeWeapon.
        var pieces = equipment.GetEquipments(ctrlObjectType == CtrlObjectType.MeleeWeapon ? EquipmentType.MELEE_WEAPON : EquipmentType.RANGE_WEAPON);
        _weapon = (weaponName.Length == 0 ? pieces.FirstOrDefault() : pieces.LastOrDefault(piece => piece.name == weaponName))?.EquipmentGO;
        _animator = _weapon?.GetComponent<Animator>();
    }

    public override void Execute(Node owner)
    {
        // Marked before the attempt, so LeaveFor does not try again for a weapon without an
        // animator.
        ExecutionDone = true;
        // A hidden weapon also returns true here, so its reset is planned and takes effect if the
        // weapon is shown by then.
        if (SetParameter(parameterType, NameHash.Of(parameterName), setValue) && reset.doReset)
        {
            Spawning.After(reset.resetTime, ResetParameter);
        }
    }

    /// <returns>True also for a weapon that is hidden, and so gets no value.</returns>
    public bool SetParameter(AnimatorParameterType paramType, int id, AnimatorParameterValue paramValue)
    {
        if (_animator.Alive() is not { Enabled: true } animator)
        {
            LogManager.LogAlert("'_equipmetnAnimator' is available. " + _weapon.Alive()?.Name, "AnimatorStateAnimationEvent.SetParameter");
            return false;
        }

        if (animator.IsActiveAndEnabled)
        {
            paramValue.ApplyTo(animator, paramType, id);
        }

        return true;
    }

    /// <summary>
    /// The timer's callback; neither argument is read. If the animator is gone by then,
    /// SetParameter logs it and sets nothing.
    /// </summary>
    public void ResetParameter(object? obj, float passTime) => SetParameter(parameterType, NameHash.Of(parameterName), reset.resetValue);
}
