namespace Client.Monsters;

/// <summary>A companion is worn as an item, which connects to two skills: first its owner's transformation, then its own blow.</summary>
internal static class CompanionItems
{
    extension(ItemMetaData item)
    {
        public int? MorphSkillID => item.connectSkill is [var skillID, ..] ? skillID : null;

        public int? BlowSkillID => item.connectSkill is [_, var skillID, ..] ? skillID : null;
    }

    /// <summary>The transformation that a companion's item grants.</summary>
    public static int? MorphSkillOf(int itemID)
    {
        var item = MetaDataManager.Instance.GetItemMetaData(itemID);
        if (item is { MorphSkillID: null })
        {
            LogManager.LogError("connectSkill.Count == 0. wuHunMetaID:" + itemID);
        }

        return item?.MorphSkillID;
    }

    /// <inheritdoc cref="MorphSkillOf(int)"/>
    public static int? MorphSkillOf(EntityEquipInfo equipment)
    {
        if (equipment.ItemIn(EquipType.WU_HUN) is not { } itemID)
        {
            return null;
        }

        return Require.That(MetaDataManager.Instance.GetItemMetaData(itemID), $"wuHunItemMetaData is null. wuHunMetaID:{itemID}") ? MorphSkillOf(itemID) : null;
    }
}
