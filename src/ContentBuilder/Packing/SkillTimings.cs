/*
 * Maps skill IDs to timings by joining table rows with the template that plays the skill. Roles
 * lead to their clothes, items to their companion and, through CallID, to a monster's form; the
 * timings themselves come from the checker's facts about the template. What lacks a template, a
 * state or a row is left out.
 */
using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>Collects for the server how the skills of heroes, their companions and their great forms run.</summary>
internal static class SkillTimings
{
    public static SortedDictionary<int, SkillTiming> Collect(TableCells tables, Layout layout, AssetChecker checker)
    {
        var timings = new SortedDictionary<int, SkillTiming>();
        // A lookup gives an empty sequence for an unknown ID, so references to missing skills drop
        // out here.
        var skills = tables.Rows(nameof(SkillMetaData)).ToLookup(row => row.Text(nameof(SkillMetaData.skillID)));
        foreach (var role in tables.Rows(nameof(RoleMetaData)))
        {
            string name = role.Text(nameof(RoleMetaData.schoolName));
            var body = TimingsOf($"Equipment/Clothes/{name}/{name}");
            foreach (var skill in role.Items(nameof(RoleMetaData.att)).Concat(role.Items(nameof(RoleMetaData.skill))).SelectMany(id => skills[id]))
            {
                Add(body, skill);
                // Parts are played by the same body, and are followed one level deep.
                skill.Items(nameof(SkillMetaData.subskillIDS)).SelectMany(id => skills[id]).ToList().ForEach(part => Add(body, part));
            }
        }

        foreach (var item in tables.Rows(nameof(ItemMetaData)))
        {
            var companion = TimingsOf($"WuHun/{string.Join('/', item.Items(nameof(ItemMetaData.resource)))}");
            foreach (var skill in item.Items(nameof(ItemMetaData.connectSkill)).SelectMany(id => skills[id]))
            {
                Add(companion, skill);
                // Comes after Add on purpose of the result: where a form has a timing, it replaces
                // the companion's for the same skill.
                AddTransformation(skill);
            }
        }

        return timings;

        Dictionary<string, StateTiming> TimingsOf(string path) =>
            layout.FindTemplate(path, checker) is { } body ? checker.FactsOf(body.Path).Timings : [];

        void Add(Dictionary<string, StateTiming> body, TableRow skill)
        {
            if (skill.Items(nameof(SkillMetaData.firstAct)).FirstOrDefault() is { } state && body.TryGetValue(state, out var timing))
            {
                // Assigning through the indexer lets a skill used by several bodies keep the
                // timing of the last one, where Add would throw.
                timings[int.Parse(skill.Text(nameof(SkillMetaData.skillID)))] = timing.Skill;
            }
        }

        // The form goes through its states from the first on.
        void AddTransformation(TableRow skill)
        {
            var form = tables.Rows(nameof(MonsterMetaData)).FirstOrDefault(row => row.Text(nameof(MonsterMetaData.ID)) == skill.Text(nameof(SkillMetaData.CallID)));
            // When no monster has the CallID, the default row comes back, recognisable by its null
            // Cells.
            if (form.Cells is not null && TimingsOf($"Morph/{form.Text(nameof(MonsterMetaData.model))}").Values.FirstOrDefault() is { } timing)
            {
                timings[int.Parse(skill.Text(nameof(SkillMetaData.skillID)))] = timing.Skill;
            }
        }
    }
}
