using System.Globalization;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>The blows of a body are those of the skill whose states deal them: all others hit nothing.</summary>
internal sealed class BlowRules(TableCells tables, AssetChecker checker, Problems problems)
{
    /// <param name="state">The skill's first.</param>
    /// <param name="skills">All that the body has.</param>
    public void Check(Listing body, TableRow skill, string state, List<TableRow> skills)
    {
        if (!checker.FactsOf(body.Path).Timings.TryGetValue(state, out var timing))
        {
            return;
        }

        // The server takes a hit only for the skill that is cast, or one that is tied to it.
        string id = IdOf(skill);
        string[] tied = [id, .. PartsOf(skill), .. skills.Where(whole => PartsOf(whole).Contains(id)).Select(IdOf)];
        var owners = timing.Skill.Blows.Keys.ToDictionary(blow => blow, OwnerOf);
        foreach (var (blow, owner) in owners.Where(blow => blow.Value is { } owner && !tied.Contains(owner)))
        {
            var (path, line) = checker.Find(body.Path, ".template", $@"\bstate: {state}\b(?:(?!\bstate: )[\s\S])*?\b(damageID: ""?{blow}\b)", $@"\b(damageID: ""?{blow}\b)");
            problems.Add(path, line, $"damageID: {blow} is a blow of skill {owner} ({nameof(DamageMetaData)}, correspondSkill), but \"{state}\" is played by skill {id}.");
        }

        // Slow machines skip hits, so a series may have one more at its end than shall count.
        var hits = timing.Skill.Blows.Where(blow => owners[blow.Key] == id).SelectMany(blow => blow.Value).Order();
        CheckCount(body, skill, [.. hits.SkipLast(timing.EndsInSeries ? 1 : 0)]);
    }

    /// <summary>A move that names another skill would wait for that one's cooldown, and none of its blows would count.</summary>
    public void CheckCombo(Listing body, List<TableRow> combo)
    {
        foreach (var (state, skill) in checker.FactsOf(body.Path).Combo)
        {
            string[] fitting = [.. combo.Where(part => part.Text(nameof(SkillMetaData.firstAct)) == state).Select(IdOf)];
            if (!fitting.Contains($"{skill}"))
            {
                var (path, line) = checker.Find(body.Path, ".template", $@"\bname: {state}\b[^{{}}]*\b(skillId: {skill}\b)", $@"\b(skillId: {skill}\b)");
                problems.Add(path, line, $"skillId: {skill} is not the combo's skill that plays \"{state}\"{(fitting is [var right, ..] ? $", which is {right}" : "")}.");
            }
        }
    }

    private static string IdOf(TableRow skill) => skill.Text(nameof(SkillMetaData.skillID));

    private static IEnumerable<string> PartsOf(TableRow skill) => skill.Items(nameof(SkillMetaData.subskillIDS));

    private string? OwnerOf(string blow) => tables.Rows(nameof(DamageMetaData)).FirstOrDefault(row => row.Text(nameof(DamageMetaData.damageID)) == blow) is { Cells: not null } row
        ? row.Text(nameof(DamageMetaData.correspondSkill))
        : null;

    // The game begins to count with any hit, and drops those that are too many.
    private void CheckCount(Listing body, TableRow skill, float[] hits)
    {
        if (Number(nameof(SkillMetaData.damageInterval)) is > 0 and var interval && Number(nameof(SkillMetaData.damageTimes)) is > 0 and var most)
        {
            int count = hits.Select(first => hits.Count(hit => hit >= first && hit < first + interval)).DefaultIfEmpty().Max();
            if (count > most)
            {
                problems.Add(TableCells.PathOf(nameof(SkillMetaData)), skill.Line, FormattableString.Invariant(
                    $"damageTimes: {body.Path} strikes {count} times within {interval} s (damageInterval), of which only {most} would count"));
            }
        }

        float Number(string column) => float.TryParse(skill.Text(column), CultureInfo.InvariantCulture, out float number) ? number : 0;
    }
}
