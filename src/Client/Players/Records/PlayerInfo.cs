/*
 * Bundles the records of one player, any of which may be null, and on revival keeps the two that
 * hold current health in step.
 */
namespace Client.Players;

/// <summary>The four records of a player.</summary>
public sealed class PlayerInfo(PlayerBasicInfo? basicInfo, EntityAttributeInfo? attributeInfo, EntitySkillInfo? skillInfo, EntityEquipInfo? equipInfo)
{
    public PlayerBasicInfo? BasicInfo => basicInfo;

    /// <summary>
    /// Reading it while it is null logs an error; the other three give null silently.
    /// </summary>
    public EntityAttributeInfo? AttributeInfo
    {
        get
        {
            if (attributeInfo is null)
            {
                LogManager.LogError("'_attributeInfo' is null.");
            }

            return attributeInfo;
        }
    }

    public EntitySkillInfo? SkillInfo => skillInfo;

    public EntityEquipInfo? EquipInfo => equipInfo;

    public void Revive()
    {
        if (BasicInfo is { } basic && AttributeInfo is { } attributes)
        {
            (basic.CurHP, basic.IsDead) = (attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP), false);
            // Health is read from either record, so both get the same value.
            attributes.InitAttribute(AttributeType.CUR_HP, basic.CurHP, 0, 0);
        }
    }
}
