using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>Referential integrity: every row that a table's cell names exists. 0 names none.</summary>
internal static class IdRules
{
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

        foreach (var quest in tables.Rows(nameof(QuestMetaData)))
        {
            if (Enum.TryParse(quest.Text(nameof(QuestMetaData.goal)), out QuestGoal goal) && TargetsOf(goal) is { } target)
            {
                Check(new(nameof(QuestMetaData), nameof(QuestMetaData.target), target), quest, tables, problems);
            }
        }

        var waves = tables.Rows(nameof(WaveMetaData)).Select(wave => (wave.Text(nameof(WaveMetaData.CopyID)), wave.Text(nameof(WaveMetaData.ID)))).ToHashSet();
        foreach (var wave in tables.Rows(nameof(WaveMetaData)))
        {
            if (wave.Text(nameof(WaveMetaData.nextID)) is not ("" or "0") and var next && !waves.Contains((wave.Text(nameof(WaveMetaData.CopyID)), next)))
            {
                problems.Add(TableCells.PathOf(nameof(WaveMetaData)), wave.Line, $"nextID: the copy has no wave {next}");
            }
        }

        // Without the statues' rows the game places no NPC at all.
        var statues = tables.Rows(nameof(GlobalParamMetaData)).SelectMany(row => row.Items(nameof(GlobalParamMetaData.mobaiNPCID)));
        if (tables.Rows(nameof(NpcMetaData)).Any() && new[] { "0", "1", "2", "3", "4" }.Except(statues).Any())
        {
            problems.Add(TableCells.PathOf(nameof(GlobalParamMetaData)), 0, "mobaiNPCID needs the keys 0 to 4");
        }
    }

    private static void Check(Rule rule, TableRow row, TableCells tables, Problems problems)
    {
        foreach (string id in row.Items(rule.Column, rule.InValues).Where(id => id != "0" && !tables.HasRow(rule.Target, id)))
        {
            problems.Add(TableCells.PathOf(rule.Table), row.LineOf(rule.Column), $"{rule.Column}: {rule.Target} has no row {id}");
        }
    }

    private static string? TargetsOf(QuestGoal goal) => goal switch
    {
        QuestGoal.Kill or QuestGoal.Gather or QuestGoal.Escort => nameof(MonsterMetaData),
        QuestGoal.Use => nameof(ItemMetaData),
        QuestGoal.Copy => nameof(CopyMetaData),
        _ => null,
    };

    private static IEnumerable<Rule> Naming<TRow, TTarget>(params string[] columns) =>
        columns.Select(column => new Rule(typeof(TRow).Name, column, typeof(TTarget).Name));

    /// <param name="InValues">The cell is a map whose values are the ids; otherwise its keys are.</param>
    private sealed record Rule(string Table, string Column, string Target, bool InValues = false);
}
