/*
 * Checks that ids in table cells lead to rows that exist, and that chains of rows come to an end.
 * Most columns are covered by the rule list, which one loop applies to the rows of each rule's
 * table. What a fixed rule cannot express follows in Check: quest targets whose table depends on
 * the goal, waves that must stay within their copy, circles in waves and quests, known weather
 * types, and the statues' keys. The checks only read the tables and add to the problems, so one
 * failure does not stop the next.
 */
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>Referential integrity: every row that a table's cell names exists. 0 names none.</summary>
internal static class IdRules
{
    // As the scripts know them (Logic/Weather).
    private const string Fair = "0";
    private const string Rain = "1";

    /// <summary>
    /// A cell is read as a map whose keys are the ids, unless InValues is set. Copies and weather
    /// name each other by ID in both directions, so a copy without a weather row is reported, and
    /// so is a weather row without a copy.
    /// </summary>
    private static readonly Rule[] Rules =
    [
        .. Naming<RoleMetaData, SkillMetaData>(nameof(RoleMetaData.att), nameof(RoleMetaData.skill)),
        .. Naming<RoleMetaData, ItemMetaData>(nameof(RoleMetaData.initItem), nameof(RoleMetaData.ydTreasure)),
        .. Naming<RoleMetaData, CopyMetaData>(nameof(RoleMetaData.copyMap), nameof(RoleMetaData.map)),
        .. Naming<SkillMetaData, SkillMetaData>(nameof(SkillMetaData.subskillIDS)),
        .. Naming<SkillMetaData, BuffMetaData>(nameof(SkillMetaData.buffID)),
        .. Naming<SkillMetaData, MonsterMetaData>(nameof(SkillMetaData.CallID)),
        .. Naming<DamageMetaData, SkillMetaData>(nameof(DamageMetaData.correspondSkill)),
        .. Naming<DamageMetaData, BuffMetaData>(nameof(DamageMetaData.buffID)),
        .. Naming<BuffMetaData, BuffMetaData>(nameof(BuffMetaData.littleBuffID)),
        .. Naming<BuffMetaData, SkillMetaData>(nameof(BuffMetaData.tlittleType)),
        .. Naming<MonsterMetaData, SkillMetaData>(nameof(MonsterMetaData.attackID), nameof(MonsterMetaData.Skill)),
        new(nameof(MonsterMetaData), nameof(MonsterMetaData.conditionSkill), nameof(SkillMetaData), InValues: true),
        .. Naming<ItemMetaData, SkillMetaData>(nameof(ItemMetaData.connectSkill)),
        .. Naming<ItemMetaData, BuffMetaData>(nameof(ItemMetaData.useEffect)),
        .. Naming<ItemMetaData, ChenhaoMetaData>(nameof(ItemMetaData.connectChenHao)),
        .. Naming<NpcMetaData, CopyMetaData>(nameof(NpcMetaData.map), nameof(NpcMetaData.transmitmapID)),
        .. Naming<WaveMetaData, CopyMetaData>(nameof(WaveMetaData.CopyID)),
        .. Naming<MonsterMetaData, ItemMetaData>(nameof(MonsterMetaData.reward)),
        .. Naming<CopyMetaData, ItemMetaData>(nameof(CopyMetaData.reward), nameof(CopyMetaData.firstAwardID)),
        .. Naming<QuestMetaData, QuestMetaData>(nameof(QuestMetaData.next)),
        .. Naming<QuestMetaData, NpcMetaData>(nameof(QuestMetaData.giver), nameof(QuestMetaData.receiver)),
        .. Naming<QuestMetaData, CopyMetaData>(nameof(QuestMetaData.copy)),
        .. Naming<QuestMetaData, MonsterMetaData>(nameof(QuestMetaData.foes)),
        .. Naming<QuestMetaData, ItemMetaData>(nameof(QuestMetaData.items)),
        .. Naming<CopyMetaData, WeatherMetaData>(nameof(CopyMetaData.ID)),
        .. Naming<WeatherMetaData, CopyMetaData>(nameof(WeatherMetaData.ID)),
        .. Naming<DongTaiMetaData, MonsterMetaData>(nameof(DongTaiMetaData.ID)),
        .. Naming<GlobalParamMetaData, BuffMetaData>(nameof(GlobalParamMetaData.xueChiBuffId)),
        .. Naming<GlobalParamMetaData, ChenhaoMetaData>(nameof(GlobalParamMetaData.marryTitleId)),
        new(nameof(GlobalParamMetaData), nameof(GlobalParamMetaData.mobaiNPCID), nameof(NpcMetaData), InValues: true),
    ];

    public static void Check(TableCells tables, Problems problems)
    {
        foreach (var rule in Rules)
        {
            foreach (var row in tables.Rows(rule.Table))
            {
                Check(rule, row, tables, problems);
            }
        }

        // The goal decides which table the target belongs to, so the rule is made for each quest
        // on the spot. A goal that cannot be parsed, or one for which TargetsOf gives null, leaves
        // the target unchecked.
        foreach (var quest in tables.Rows(nameof(QuestMetaData)))
        {
            if (Enum.TryParse(quest.Text(nameof(QuestMetaData.goal)), out QuestGoal goal) && TargetsOf(goal) is { } target)
            {
                Check(new(nameof(QuestMetaData), nameof(QuestMetaData.target), target), quest, tables, problems);
            }
        }

        // Waves are grouped by copy because nextID must name a wave of the same copy: an ID that
        // exists only in another copy is reported as missing. Empty and "0" mean that no wave
        // follows.
        foreach (var copy in tables.Rows(nameof(WaveMetaData)).GroupBy(wave => wave.Text(nameof(WaveMetaData.CopyID))))
        {
            foreach (var wave in copy.Where(wave => wave.Text(nameof(WaveMetaData.nextID)) is not ("" or "0") and var next && copy.All(other => other.Text(nameof(WaveMetaData.ID)) != next)))
            {
                problems.Add(TableCells.PathOf(nameof(WaveMetaData)), wave.Line, $"nextID: the copy has no wave {wave.Text(nameof(WaveMetaData.nextID))}");
            }

            CheckChain(nameof(WaveMetaData), copy, nameof(WaveMetaData.ID), nameof(WaveMetaData.nextID), problems);
        }

        // All quests form one group here, unlike the waves, so the walk starts at the table's
        // first quest.
        CheckChain(nameof(QuestMetaData), tables.Rows(nameof(QuestMetaData)), nameof(QuestMetaData.ID), nameof(QuestMetaData.next), problems);

        // An empty type is accepted beside the two known ones.
        foreach (var weather in tables.Rows(nameof(WeatherMetaData)).Where(row => row.Text(nameof(WeatherMetaData.type)) is not ("" or Fair or Rain)))
        {
            problems.Add(TableCells.PathOf(nameof(WeatherMetaData)), weather.Line, $"type: there is no weather {weather.Text(nameof(WeatherMetaData.type))}, only {Fair} (fair) and {Rain} (rain)");
        }

        // Without the statues' rows the game places no NPC at all.
        var statues = tables.Rows(nameof(GlobalParamMetaData)).SelectMany(row => row.Items(nameof(GlobalParamMetaData.mobaiNPCID)));
        // The rule list checks this cell's values as NPC ids; here its keys count. They are
        // collected over all rows, so with 0, 1, 2 and 3 present the missing 4 is enough for a
        // problem. A table without NPCs needs no statues.
        if (tables.Rows(nameof(NpcMetaData)).Any() && new[] { "0", "1", "2", "3", "4" }.Except(statues).Any())
        {
            problems.Add(TableCells.PathOf(nameof(GlobalParamMetaData)), 0, "mobaiNPCID needs the keys 0 to 4");
        }
    }

    private static void Check(Rule rule, TableRow row, TableCells tables, Problems problems)
    {
        // An id of "0" is skipped before the lookup, since it names nothing. A cell with several
        // ids gives one problem for each that has no row.
        foreach (string id in row.Items(rule.Column, rule.InValues).Where(id => id != "0" && !tables.HasRow(rule.Target, id)))
        {
            problems.Add(TableCells.PathOf(rule.Table), row.LineOf(rule.Column), $"{rule.Column}: {rule.Target} has no row {id}");
        }
    }

    // From the first row on.
    private static void CheckChain(string table, IEnumerable<TableRow> rows, string id, string next, Problems problems)
    {
        // Holds the ids walked so far. A row's own ID goes in before its next is tested, so a row
        // that names itself is caught too. With 1 to 2, 2 to 3 and 3 to 2, the walk stops at row
        // 3, because 2 is already in the set. If no row has the next ID, FirstOrDefault gives a
        // default row whose Cells are null, and the loop ends without a problem.
        HashSet<string> passed = [];
        for (var row = rows.FirstOrDefault(); row.Cells is not null; row = rows.FirstOrDefault(other => other.Text(id) == row.Text(next)))
        {
            passed.Add(row.Text(id));
            if (passed.Contains(row.Text(next)))
            {
                problems.Add(TableCells.PathOf(table), row.Line, $"{next}: this leads back to {row.Text(next)}, in a circle without an end");
                return;
            }
        }
    }

    /// <summary>
    /// Null means that the goal's target is not checked against a table.
    /// </summary>
    private static string? TargetsOf(QuestGoal goal) => goal switch
    {
        QuestGoal.Kill or QuestGoal.Gather or QuestGoal.Escort => nameof(MonsterMetaData),
        QuestGoal.Use => nameof(ItemMetaData),
        QuestGoal.Copy => nameof(CopyMetaData),
        _ => null,
    };

    /// <summary>
    /// The type names serve as table names, so the types given here must be called exactly as the
    /// tables are. One rule comes out for each column.
    /// </summary>
    private static IEnumerable<Rule> Naming<TRow, TTarget>(params string[] columns) =>
        columns.Select(column => new Rule(typeof(TRow).Name, column, typeof(TTarget).Name));

    /// <param name="InValues">The cell is a map whose values are the ids; otherwise its keys are.</param>
    private sealed record Rule(string Table, string Column, string Target, bool InValues = false);
}
