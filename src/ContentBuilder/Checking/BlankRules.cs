/*
 * Holds a list of table columns that must not be blank, each with the reason shown to the reader
 * and, where needed, a condition on the row. Check goes through the rules and reports every blank
 * cell at its row. Some conditions look further than the row: to the copy a wave belongs to, or to
 * the wave files, which tell the monsters of single-player copies.
 */
using System.Text.RegularExpressions;
using Client.Entities;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>The table cells that need a value: the game would take a blank one for 0, and only play would show it.</summary>
internal sealed partial class BlankRules(SourceTree sources, TableCells tables, Problems problems)
{
    /// <summary>
    /// Built anew at each access, which also reads the wave files again, so Check asks for it just
    /// once.
    /// </summary>
    private Rule[] Rules =>
    [
        new(nameof(SkillMetaData), nameof(SkillMetaData.selectObject), "it says whom the skill is for: 1 its user, 2 a foe"),
        new(nameof(SkillMetaData), nameof(SkillMetaData.attackDis), "it says how near to the foe one must be", skill => Number(skill, nameof(SkillMetaData.selectObject)) != (int)SkillTargetType.SELF, MayBeZero: true),
        new(nameof(DamageMetaData), nameof(DamageMetaData.DamagePercent), "only a 0 says that the blow shall do no harm", MayBeZero: true),
        new(nameof(MonsterMetaData), nameof(MonsterMetaData.aiName), "the monster is in a single-player copy, and would only stand there", IsInSingleCopy()),
        new(nameof(QuestMetaData), nameof(QuestMetaData.receiver), "a talk is with somebody", quest => GoalOf(quest) == QuestGoal.Talk),
        new(nameof(QuestMetaData), nameof(QuestMetaData.radius), "it says how near to its place the item must be used", quest => GoalOf(quest) == QuestGoal.Use),
        new(nameof(CopyMetaData), nameof(CopyMetaData.copyType), "it decides how the copy is won", copy => Number(copy, nameof(CopyMetaData.mapType)) == (int)MapType.COPY),
        new(nameof(WaveMetaData), nameof(WaveMetaData.challageTime), "in this copy the next wave comes by the clock", wave => Number(wave, nameof(WaveMetaData.nextID)) > 0 && KindOf(wave.Text(nameof(WaveMetaData.CopyID))) == CopyType.PERSONAL_MONEY),
    ];

    public void Check()
    {
        // A rule whose column is missing from the table's header is skipped; otherwise each row
        // would be reported as blank.
        foreach (var rule in Rules.Where(rule => tables.Of(rule.Table).Header.Any(title => title.Text == rule.Column)))
        {
            // A rule without a condition gives null here, which is not false, so it applies to
            // every row.
            foreach (var row in tables.Rows(rule.Table).Where(row => rule.IsBlank(row.Text(rule.Column)) && rule.Concerns?.Invoke(row) != false))
            {
                problems.Add(TableCells.PathOf(rule.Table), row.Line, $"{rule.Column}: this needs a value, since {rule.Reason}");
            }
        }
    }

    /// <summary>
    /// A blank cell or one that is no whole number counts as 0, so conditions can be asked of
    /// unfinished rows.
    /// </summary>
    private static int Number(TableRow row, string column) => int.TryParse(row.Text(column), out int number) ? number : 0;

    private static QuestGoal GoalOf(TableRow quest) => (QuestGoal)Number(quest, nameof(QuestMetaData.goal));

    /// <summary>
    /// When no row matches, FirstOrDefault gives a default row without cells; the pattern on Cells
    /// tells it from a found one.
    /// </summary>
    private CopyType KindOf(string copy) =>
        tables.Rows(nameof(CopyMetaData)).FirstOrDefault(row => row.Text(nameof(CopyMetaData.ID)) == copy) is { Cells: not null } row
            ? (CopyType)Number(row, nameof(CopyMetaData.copyType))
            : CopyType.NONE;

    private Func<TableRow, bool> IsInSingleCopy()
    {
        // The copy's id is the part of the file name before the first underscore: 12_3.json
        // belongs to copy 12. The set is collected once, and the returned function only looks into
        // it.
        var ids = sources.Files("waves", "*.json", deep: false)
            .Where(path => CopyKinds.IsSingle((int)KindOf(Path.GetFileName(path).Split('_')[0])))
            .SelectMany(path => MonsterId().Matches(sources.Read(path).Text))
            .Select(match => match.Groups[1].Value).ToHashSet();
        return monster => ids.Contains(monster.Text(nameof(MonsterMetaData.ID)));
    }

    [GeneratedRegex("""\bmonsterDataId": *(\d+)""")]
    private static partial Regex MonsterId();

    /// <param name="Concerns">None for every row.</param>
    /// <param name="MayBeZero">Elsewhere 0 is as good as blank.</param>
    private sealed record Rule(string Table, string Column, string Reason, Func<TableRow, bool>? Concerns = null, bool MayBeZero = false)
    {
        /// <summary>
        /// The text "0" is blank unless the rule lets it pass; for attackDis, "0" is accepted and
        /// only an empty cell is reported.
        /// </summary>
        public bool IsBlank(string cell) => cell.Length == 0 || (cell == "0" && !MayBeZero);
    }
}
