using Client.Resources;

namespace ContentBuilder.Tables;

/// <summary>What a table's row class says about its file: the columns with their types, and those that form the key.</summary>
internal sealed record TableShape(IReadOnlyDictionary<string, Type> Columns, string[] Key)
{
    // All other tables are keyed by the first field of their class.
    private static readonly Dictionary<string, string[]> OtherKeys = new()
    {
        [MetaDataConst.WAVE] = [nameof(WaveMetaData.CopyID), nameof(WaveMetaData.ID)],
        [MetaDataConst.MONSTER_DONGTAI] = [nameof(DongTaiMetaData.ID), nameof(DongTaiMetaData.level)],
        [MetaDataConst.GLOBAL_PARAM] = [],
        [nameof(MonsterSkillActionTimeMetaData)] =
            [nameof(MonsterSkillActionTimeMetaData.monsterID), nameof(MonsterSkillActionTimeMetaData.skillID)],
    };

    /// <summary>Null when no row class bears the table's name.</summary>
    public static TableShape? Of(string table)
    {
        // The prompt codes have no class: their rows are bare texts, written like the loading tips.
        string rowClass = table == MetaDataConst.PROMPT_CODE ? MetaDataConst.LOADING_TIP : table;
        return typeof(RoleMetaData).Assembly.GetType($"{nameof(StaticData)}.{rowClass}")?.GetFields() is [var first, ..] fields
            ? new(fields.ToDictionary(field => field.Name, field => field.FieldType), OtherKeys.GetValueOrDefault(table, [first.Name]))
            : null;
    }
}
