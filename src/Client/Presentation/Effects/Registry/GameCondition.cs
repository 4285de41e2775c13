/*
 * Gates an effect by its owner: a disabled condition passes, while an enabled one passes only if
 * the player test for its type does.
 */
namespace Client.Presentation;

/// <summary>A condition on the owner of an impact effect.</summary>
public sealed class GameCondition
{
    public bool enable;
    public ConditionType conditionType;
    public string? conditionParameter;

    public enum ConditionType
    {
        None = 0,
        CharacterTypeIsPlayer = 4,
        MasterIsPlayer = 6,
    }

    /// <summary>
    /// While enabled, None and undefined numbers fail. MasterIsPlayer tests the OwnerGO, or null
    /// when the owner is gone or has no OwnerInfo.
    /// </summary>
    public bool CheckExecuteCondition(Node? owner) => !enable || conditionType switch
    {
        ConditionType.CharacterTypeIsPlayer => EntityUtil.IsPlayer(owner),
        ConditionType.MasterIsPlayer => EntityUtil.IsPlayer(owner.Alive()?.GetComponent<OwnerInfo>()?.OwnerGO),
        _ => false,
    };
}
