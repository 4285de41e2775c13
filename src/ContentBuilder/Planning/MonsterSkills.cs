using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>The game asks by a monster's row how its animator starts skills. All do it alike, so one text serves each that has some.</summary>
internal static class MonsterSkills
{
    private const string Text = "shared/monsters/Skills.json";

    public static void List(TableCells tables, Layout layout, SourceTree sources)
    {
        foreach (var monster in tables.Rows(nameof(MonsterMetaData)).Where(_ => sources.Exists(Text)))
        {
            if (monster.Items(nameof(MonsterMetaData.Skill)).Concat(monster.Items(nameof(MonsterMetaData.conditionSkill))).Any())
            {
                layout.List(ResConst.MONSTER_ANIMATOR_CONTROLLER_CATEGORY, new(monster.Text(nameof(MonsterMetaData.ID)), Text));
            }
        }
    }
}
