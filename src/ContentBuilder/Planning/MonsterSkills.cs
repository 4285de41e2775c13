using Client.Monsters;
using Client.Resources;
using ContentBuilder.Tables;
using LuaLayer;

namespace ContentBuilder;

/// <summary>The game asks by a monster's row how its animator starts skills. All do it alike, so one text serves each that has some.</summary>
internal static class MonsterSkills
{
    public const string Path = "shared/monsters/Skills.json";

    public static void List(TableCells tables, Layout layout, SourceTree sources)
    {
        foreach (var monster in tables.Rows(nameof(MonsterMetaData)).Where(_ => sources.Exists(Path)))
        {
            if (monster.Items(nameof(MonsterMetaData.Skill)).Concat(monster.Items(nameof(MonsterMetaData.conditionSkill))).Any())
            {
                layout.List(ResConst.MONSTER_ANIMATOR_CONTROLLER_CATEGORY, new(monster.Text(nameof(MonsterMetaData.ID)), Path));
            }
        }
    }

    /// <summary>Gives the parameter that starts a skill, by the skill's first state. Null without that text.</summary>
    public static Func<string, string?>? Read(SourceTree sources) =>
        sources.Exists(Path) && TextChecks.Parse<MonsterAnimatorController>(sources.Read(Path)) is { } starts
            ? state => starts.FindParameter(MyAnimatorState.IDLE.Hash, NameHash.Of(state))
            : null;
}
