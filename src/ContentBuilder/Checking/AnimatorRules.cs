using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>Every state that a skill names exists in the animator of whoever has the skill.</summary>
internal sealed class AnimatorRules(TableCells tables, Layout layout, AssetChecker checker, Problems problems)
{
    private const string Skills = nameof(SkillMetaData);

    public void Check()
    {
        foreach (var role in tables.Rows(nameof(RoleMetaData)))
        {
            string name = role.Text(nameof(RoleMetaData.schoolName));
            Check(Body($"Equipment/Clothes/{name}/{name}"), role.Items(nameof(RoleMetaData.att)).Concat(role.Items(nameof(RoleMetaData.skill))));
        }

        foreach (var monster in tables.Rows(nameof(MonsterMetaData)))
        {
            string model = monster.Text(nameof(MonsterMetaData.model));
            var skills = monster.Items(nameof(MonsterMetaData.attackID)).Concat(monster.Items(nameof(MonsterMetaData.Skill)))
                .Concat(monster.Items(nameof(MonsterMetaData.conditionSkill), values: true));
            var body = Body($"{ResConst.MONSTER_CATEGORY}/{model}");
            Check(body ?? Body($"Morph/{model}"), skills, mustPlayToItsEnd: body is not null);
        }

        // A companion's first skill is its owner's transformation.
        foreach (var item in tables.Rows(nameof(ItemMetaData)))
        {
            Check(Body($"WuHun/{string.Join('/', item.Items(nameof(ItemMetaData.resource)))}"), item.Items(nameof(ItemMetaData.connectSkill)).Skip(1));
        }
    }

    private Listing? Body(string path) => layout.FindTemplate(path, checker);

    private void Check(Listing? body, IEnumerable<string> skillIds, bool mustPlayToItsEnd = false)
    {
        if (body is null)
        {
            return;
        }

        var exits = checker.FactsOf(body.Path).StateExits;
        var skills = Named(skillIds).ToList();
        foreach (var skill in skills.Concat(Named(skills.SelectMany(skill => skill.Items(nameof(SkillMetaData.subskillIDS))))))
        {
            string[] states = [.. skill.Items(nameof(SkillMetaData.firstAct))];
            foreach (string state in states.Where(state => !exits.ContainsKey(state)))
            {
                problems.Add(TableCells.PathOf(Skills), skill.Line, $"firstAct: the animator of {body.Path} has no state \"{state}\"");
            }

            if (states is [.., var end] && exits.TryGetValue(end, out var exit) && exit is null)
            {
                problems.Add(TableCells.PathOf(Skills), skill.Line, $"firstAct: the animator of {body.Path} has no way out of \"{end}\"");
            }

            // The server takes a hit only for the skill that is cast, or one that is tied to it.
            string[] tied = [skill.Text(nameof(SkillMetaData.skillID)), .. skill.Items(nameof(SkillMetaData.subskillIDS)), .. skills.Where(Includes).Select(whole => whole.Text(nameof(SkillMetaData.skillID)))];
            foreach (string blow in BlowsOf(body, states).Where(blow => DamageOf(blow) is { Cells: not null } row && !tied.Contains(row.Text(nameof(DamageMetaData.correspondSkill)))))
            {
                problems.Add(TableCells.PathOf(nameof(DamageMetaData)), DamageOf(blow).Line, $"correspondSkill: {body.Path} deals {blow} with skill {tied[0]}");
            }

            bool Includes(TableRow whole) => whole.Items(nameof(SkillMetaData.subskillIDS)).Contains(skill.Text(nameof(SkillMetaData.skillID)));

            // The game lowers a monster's parameter only when it sees the state's end; otherwise the skill repeats for ever.
            if (mustPlayToItsEnd && states is [.., var last] && exits.GetValueOrDefault(last) < 1)
            {
                problems.Add(TableCells.PathOf(Skills), skill.Line, $"firstAct: the animator of {body.Path} leaves \"{last}\" before its end");
            }
        }
    }

    private IEnumerable<string> BlowsOf(Listing body, string[] states) =>
        states is [var first, ..] && checker.FactsOf(body.Path).Timings.TryGetValue(first, out var timing) ? timing.Blows.Keys : [];

    private TableRow DamageOf(string blow) => tables.Rows(nameof(DamageMetaData)).FirstOrDefault(row => row.Text(nameof(DamageMetaData.damageID)) == blow);

    private IEnumerable<TableRow> Named(IEnumerable<string> ids) =>
        tables.Rows(Skills).IntersectBy(ids, skill => skill.Text(nameof(SkillMetaData.skillID)));
}
