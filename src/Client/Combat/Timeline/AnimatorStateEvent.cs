using System.Diagnostics.CodeAnalysis;
using Engine.Animation;

namespace Client.Combat;

/// <summary>Something that happens at one moment of an animator state. Every operation gets the node that plays the state.</summary>
public abstract class AnimatorStateEvent
{
    /// <summary>It happens at the latest when its state is left.</summary>
    public bool essentialExecution;

    /// <summary>The moment, as a share of the state's length.</summary>
    public float time;

    /// <summary>In place of <see cref="time"/>: at this strike of the state's clip, counted from 1.</summary>
    public int strike;

    /// <summary>Seconds of the clip by which it comes before its <see cref="strike"/>.</summary>
    public float lead;

    /// <summary>Only in the first pass of a looping state.</summary>
    public bool triggerOnce;

    public string message = "";

    /// <summary>Asked once, at <see cref="Init"/>, and only by general, camera and sound events.</summary>
    public List<AnimatorStateEventConditon> executeCondtions = [];

    /// <summary>The equipment piece that it works on, if it does.</summary>
    internal virtual string? Piece => null;

    [Transient]
    public bool ExecutionDone { get; set; }

    protected int StateNameHash { get; private set; }

    protected float AnimSpeedRatio { get; private set; } = 1;

    /// <summary>Once in the life of the owner.</summary>
    public virtual void Init(Node? owner, int animatorStateNameHash)
    {
        StateNameHash = animatorStateNameHash;
        InitAnimSpeedRatio(owner);
    }

    public virtual void Execute(Node owner) => ExecutionDone = true;

    public virtual void OnDisable(Node owner)
    {
    }

    /// <summary>The state is left, whether the event has happened or not.</summary>
    public virtual void Exit(Node owner, bool isInterrupted)
    {
    }

    public bool CheckExecuteCondition(Node owner) => executeCondtions.TrueForAll(condition => condition.CheckExecuteCondition(owner));

    /// <summary>No character's animations run faster than they were made.</summary>
    public void InitAnimSpeedRatio(Node? owner) => AnimSpeedRatio = 1;

    public float FixActiveTimeByAnimSpeedRatio(float orgValue) => AnimSpeedRatio > 0 ? orgValue / AnimSpeedRatio : orgValue;

    /// <returns>False when the clip has no such strike.</returns>
    internal bool TakeTimeFrom(AnimationClip? clip)
    {
        bool exists = strike >= 1 && strike <= clip?.Strikes.Count;
        if (exists)
        {
            time = Maths.Clamp01((clip!.Strikes[strike - 1] - lead) / clip.Length);
        }

        return exists || strike == 0;
    }

    private protected static bool Exists([NotNullWhen(true)] Node? owner) => Require.That(owner, "owner is null.");

    /// <summary>One kind of component from each of the owner's equipment pieces of that name.</summary>
    private protected static List<T> OnPieces<T>(Node? owner, string equipmentName) where T : class =>
        [.. owner?.GetComponent<EquipmentManager>()?.GetEquipments(equipmentName).Select(piece => piece.EquipmentGO?.GetComponent<T>()).OfType<T>() ?? []];
}

public sealed class AnimatorStateEventConditon
{
    public enum ConditionType
    {
        None = 0,
        CharacterTypeIsPlayer = 4,

        /// <summary>It was spawned on behalf of a player.</summary>
        MasterIsPlayer = 6,

        /// <summary>Never holds.</summary>
        GameStage = 10,
    }

    /// <summary>Without it the condition checks as true.</summary>
    public bool enable;

    public ConditionType conditionType;

    /// <summary>Not read.</summary>
    public string conditionParameter = "";

    public bool inverseCondition;

    public bool CheckCondition(Node owner) => !enable || conditionType switch
    {
        ConditionType.CharacterTypeIsPlayer => EntityUtil.IsPlayer(owner),
        ConditionType.MasterIsPlayer => owner.GetComponent<OwnerInfo>()?.OwnerGO is { } character && EntityUtil.IsPlayer(character),
        _ => false,
    };

    public bool CheckExecuteCondition(Node owner) => CheckCondition(owner) != inverseCondition;
}
