/*
 * Divides the owner's current health by its final MAX_HP each frame and sends the event for how
 * that share compares with a limit read once in OnEnter.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Compares the share of its health that the owner has left.</summary>
public sealed class HealthCompare : ComparingAction
{
    private Entity? _entity;
    private float _limit;

    public Parameter<float> TargetHealthRatio { get; set; } = 0;

    protected override void OnInitialize() => _entity = Owner.GetComponent<Entity>();

    protected override void OnEnter() => _limit = TargetHealthRatio.Value;

    protected override void OnFrame() => Answer(Share(), _limit);

    /// <summary>
    /// A missing record or a maximum of 0 logs an error and counts as no health left, so against a
    /// limit of 0.3 without tolerance it answers LessThan.
    /// </summary>
    private float Share()
    {
        var (basic, attributes) = (_entity?.EntityBasicInfo, _entity?.EntityAttributeInfo);
        float most = attributes?.GetAttributeFinalValueByType(AttributeType.MAX_HP) ?? 0;
        if (basic is not null && most != 0)
        {
            return basic.CurHP / most;
        }

        LogManager.LogError((basic is null ? "basicInfo is null. _entity:" : attributes is null ? "attributeInfo is null. _entity:" : "maxHP is 0. _entity:") + Owner.Name);
        return 0;
    }
}
