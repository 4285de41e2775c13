/*
 * Compares the skills that the tables give to roles, monsters and companions with the animator
 * states that AssetChecker noted for their bodies. For each body, Check makes sure that the states
 * of a skill exist, CheckRoad follows them from the first to the idle state, and BlowRules looks
 * at the hits. Monsters also go through CheckStart, which needs the parameters that MonsterSkills
 * reads, so these are loaded first. Faults are reported either at the skill's table row or at the
 * line of the animator that causes them.
 */
using System.Globalization;
using Client.Resources;
using ContentBuilder.Tables;
using LuaLayer;

namespace ContentBuilder;

/// <summary>A skill begins, plays its states and ends in the animator of whoever has it; otherwise its owner would stand frozen.</summary>
internal sealed class AnimatorRules(TableCells tables, Layout layout, AssetChecker checker, SourceTree sources, Problems problems)
{
    private const string Skills = nameof(SkillMetaData);

    private static readonly string Idle = MyAnimatorState.IDLE.Name;

    private readonly BlowRules _blows = new(tables, checker, problems);
    /// <summary>
    /// Stays null when MonsterSkills could not be read. CheckStart then skips the monsters' skills,
    /// so that one fault is not followed by one for each skill.
    /// </summary>
    private Func<string, string?>? _parameterOfSkill;

    public void Check()
    {
        problems.Try(() => _parameterOfSkill = MonsterSkills.Read(sources));
        foreach (var role in tables.Rows(nameof(RoleMetaData)))
        {
            string name = role.Text(nameof(RoleMetaData.schoolName));
            var combo = WithParts(role.Items(nameof(RoleMetaData.att)));
            // A row whose body is not found is passed over here without a report.
            if (Body($"Equipment/Clothes/{name}/{name}") is { } body)
            {
                _blows.CheckCombo(body, combo);
                Check(body, [.. combo, .. WithParts(role.Items(nameof(RoleMetaData.skill)))]);
            }
        }

        foreach (var monster in tables.Rows(nameof(MonsterMetaData)))
        {
            string model = monster.Text(nameof(MonsterMetaData.model));
            var attacks = WithParts(monster.Items(nameof(MonsterMetaData.attackID)));
            var skills = WithParts(monster.Items(nameof(MonsterMetaData.Skill)).Concat(monster.Items(nameof(MonsterMetaData.conditionSkill), values: true)));
            if (Body($"{ResConst.MONSTER_CATEGORY}/{model}") is { } body)
            {
                Check(body, [.. attacks, .. skills]);
                // Attacks all start by the same parameter, whatever their first state; skills look
                // theirs up by that state.
                attacks.ForEach(attack => CheckStart(body, attack, _ => MyAnimatorState.ATTACK.Name));
                skills.ForEach(skill => CheckStart(body, skill, _parameterOfSkill));
            }
            else if (Body($"{ResConst.MORPH_CATEGORY}/{model}") is { } form)
            {
                // A great form is not put through CheckStart, and its last state may lack a way
                // out.
                Check(form, [.. attacks, .. skills], endsByItself: false);
            }
        }

        // A companion's first skill is its owner's transformation.
        foreach (var item in tables.Rows(nameof(ItemMetaData)))
        {
            if (Body($"{ResConst.WU_HUN_CATEGORY}/{string.Join('/', item.Items(nameof(ItemMetaData.resource)))}") is { } companion)
            {
                Check(companion, WithParts(item.Items(nameof(ItemMetaData.connectSkill)).Skip(1)));
            }
        }
    }

    private Listing? Body(string path) => layout.FindTemplate(path, checker);

    private List<TableRow> WithParts(IEnumerable<string> skillIds)
    {
        var skills = Named(skillIds).ToList();
        // Parts are added one level deep: the parts of a part are not looked up. Except keeps a
        // part that is itself in the list from being checked twice.
        return [.. skills, .. Named(skills.SelectMany(skill => skill.Items(nameof(SkillMetaData.subskillIDS)))).Except(skills)];
    }

    /// <summary>
    /// Gives rows in table order, not in the order of the ids. Each id yields at most one row, the
    /// first that has it, and an id without a row is dropped silently.
    /// </summary>
    private IEnumerable<TableRow> Named(IEnumerable<string> ids) =>
        tables.Rows(Skills).IntersectBy(ids, skill => skill.Text(nameof(SkillMetaData.skillID)));

    /// <param name="endsByItself">A great form goes as it came, whatever it plays.</param>
    private void Check(Listing body, List<TableRow> skills, bool endsByItself = true)
    {
        foreach (var skill in skills)
        {
            string[] acts = [.. skill.Items(nameof(SkillMetaData.firstAct))];
            // This comes first because CheckRoad indexes the states by these names and would throw
            // on an unknown one. A skill without any act is not checked further.
            if (acts.FirstOrDefault(act => !checker.FactsOf(body.Path).States.ContainsKey(act)) is { } unknown)
            {
                Report(skill, $"the animator of {body.Path} has no state \"{unknown}\"");
            }
            else if (acts is [var first, ..])
            {
                CheckRoad(body, skill, acts, endsByItself);
                _blows.Check(body, skill, first, skills);
            }
        }
    }

    /// <summary>
    /// Follows Next from the first act until a state has none or leads to idle. With acts A and B,
    /// the ways A to B and B to idle give the road A, B, and nothing is reported. If A led straight
    /// to idle, B would be reported as missed.
    /// </summary>
    private void CheckRoad(Listing body, TableRow skill, string[] acts, bool endsByItself)
    {
        var states = checker.FactsOf(body.Path).States;
        List<string> road = [acts[0]];
        while (states[road[^1]].Next is { } next && next != Idle)
        {
            // Without this test, states that lead to each other in a ring would keep the loop
            // running forever.
            if (road.Contains(next))
            {
                Report(skill, body, WayOutOf(road[^1]), $"\"{road[^1]}\" leads back to \"{next}\" and never to \"{Idle}\", so {{0}} would not end.");
                return;
            }

            road.Add(next);
        }

        // Where endsByItself is false, the road may stop at a state without a way out, but only
        // after at least one step; a single state that leads nowhere is still reported.
        if (states[road[^1]].Next is null && (endsByItself || road.Count == 1))
        {
            Report(skill, body, Name(road[^1]), $"No way leads out of \"{road[^1]}\" by itself (at), so {{0}} would not end.");
        }
        else if (acts.Except(road).FirstOrDefault() is { } missed)
        {
            Report(skill, $"in the animator of {body.Path}, \"{missed}\" does not follow \"{acts[0]}\"");
        }
    }

    private void CheckStart(Listing body, TableRow skill, Func<string, string?>? parameterOf)
    {
        var states = checker.FactsOf(body.Path).States;
        string[] acts = [.. skill.Items(nameof(SkillMetaData.firstAct))];
        // Unknown states have already been reported by Check, so they are only skipped here.
        if (parameterOf is null || acts is [] || !acts.All(states.ContainsKey))
        {
            return;
        }

        if (parameterOf(acts[0]) is not { } parameter)
        {
            Report(skill, $"{MonsterSkills.Path} names no parameter that starts \"{acts[0]}\"");
        }
        else if (!states[acts[0]].EnteredBy.Contains(parameter))
        {
            Report(skill, body, Name(acts[0]), $"No way leads from \"{Idle}\" to \"{acts[0]}\" when \"{parameter}\" is set, so {{0}} would never begin.");
        }

        // The game lowers the parameter only when it sees the last state's end.
        else if (states[acts[^1]].LeftAt < 1)
        {
            // A way out at 0.9 is reported, one at 1 is not. A last state without any way out has
            // a null LeftAt, which compares as false; CheckRoad deals with that case.
            Report(skill, body, WayOutOf(acts[^1]), $"\"{acts[^1]}\" must not be left before its end (at: 1), or {{0}} would begin again and again.");
        }
    }

    /// <summary>
    /// Finds where a state is declared, either at the start of an indented line or inline before a
    /// brace. Group 1 must enclose the place, as AssetChecker.Find counts the line from it.
    /// </summary>
    private static string Name(string state) => $@"(?m)(^ +{state}:|\b{state}: {{)";

    /// <summary>
    /// Finds a way whose "from" mentions the state, with "to" and "at" after it on the same line
    /// and inside the same braces.
    /// </summary>
    private static string WayOutOf(string state) => $@"\b(from: [^}}\n]*?\b{state}\b[^}}\n]*\bto: [^}}\n]*\bat: )";

    /// <summary>A fault of the skill's row.</summary>
    private void Report(TableRow skill, string fault) =>
        problems.Add(TableCells.PathOf(Skills), skill.Line, $"{nameof(SkillMetaData.firstAct)}: {fault}");

    /// <summary>A fault of the animator: where that says something, and with {0} for the skill.</summary>
    private void Report(TableRow skill, Listing body, string place, string fault)
    {
        var (path, line) = checker.Find(body.Path, ".animator", place);
        // Callers write the placeholder with doubled braces in their interpolated strings, so that
        // a single {0} is left for this call to fill.
        problems.Add(path, line, string.Format(CultureInfo.InvariantCulture, fault, $"skill {skill.Text(nameof(SkillMetaData.skillID))}"));
    }
}
