/*
 * Looks up the assets that table cells name and reports a cell at its own line when the asset is
 * not found. A rule ties one column to a kind of asset and the bundle folder to search. Check
 * turns each filled cell into one name, or one for each class, and FaultOf searches for it and
 * returns a complaint, or null if the asset is there. A new column needs only a new rule, as long
 * as its cells follow a form that FaultOf understands.
 */
using Client.Resources;
using Client.World;
using ContentBuilder.Tables;
using Engine.Audio;
using Engine.Graphs;
using Engine.Rendering;

namespace ContentBuilder;

/// <summary>The table cells that name an asset: the game would miss it only when that row comes into play.</summary>
internal static class CellRules
{
    private const string AnyGroup = "/*";
    private const string Icons = "UI/Icons";

    private static readonly Rule[] Rules =
    [
        new(MetaDataConst.MONSTER, nameof(MonsterMetaData.model), nameof(Template), ResConst.MONSTER_CATEGORY + AnyGroup, Otherwise: "Morph" + AnyGroup),
        new(MetaDataConst.MONSTER, nameof(MonsterMetaData.aiName), nameof(Graph), $"{ResConst.FSM_TEMPLATE_CATEGORY}/EntityAI"),
        new(MetaDataConst.NPC, nameof(NpcMetaData.model), nameof(Template), ResConst.NPC_CATEGORY + AnyGroup),
        new(MetaDataConst.NPC, nameof(NpcMetaData.talkShader), nameof(Shader), Bundle: null),
        new(MetaDataConst.TITLE, nameof(ChenhaoMetaData.titleResource), nameof(Template), ResConst.TITLE_CATEGORY + AnyGroup),
        new(MetaDataConst.BUFF, nameof(BuffMetaData.buffEffects), nameof(Template), $"{ResConst.EFFECT_CATEGORY}/Buff"),
        new(MetaDataConst.COPY, nameof(CopyMetaData.levelGameplay), nameof(Template), ResConst.LEVEL_GAMEPLAY_CATEGORY),
        new(nameof(QuestMetaData), nameof(QuestMetaData.cutscene), nameof(Template),
            $"{ResConst.CUTSCENE_CATEGORY}/{CutsceneConst.CUTSCENE_PIAN_ZHANG}", PerClass: true),
        new(MetaDataConst.SKILL, nameof(SkillMetaData.skillIcon), nameof(Texture), Icons),
        new(MetaDataConst.ROLE, nameof(RoleMetaData.icon), nameof(Texture), Icons),
        new(MetaDataConst.ITEM, nameof(ItemMetaData.icon), nameof(Texture), Icons),
        new(MetaDataConst.BUFF, nameof(BuffMetaData.buffIcon), nameof(Texture), $"{ResConst.TEXTURE_CATEGORY}/UI_BuffAndSkillIcon_Chatting"),
        new(MetaDataConst.WAVE, nameof(WaveMetaData.BgID), nameof(AudioClip), ResConst.BGM_CATEGORY + AnyGroup),
    ];

    public static void Check(TableCells tables, Layout layout, AssetChecker checker, Problems problems)
    {
        string[] classes = [.. tables.Of(MetaDataConst.ROLE).FilledCells(nameof(RoleMetaData.ID)).Select(cell => cell.Text)];
        foreach (var rule in Rules)
        {
            foreach (var (line, text) in tables.Of(rule.Table).FilledCells(rule.Column))
            {
                // With PerClass one cell stands for as many names as there are role IDs: the text
                // "intro" with the roles 1 and 2 asks for "intro1" and "intro2". Otherwise the
                // cell itself is the only name.
                foreach (string name in rule.PerClass ? classes.Select(id => text + id) : [text])
                {
                    // The second place is searched only after the first has failed, and a find in
                    // either is enough. If both fail, the complaint about the first is the one
                    // reported.
                    if (FaultOf(rule, name, layout, checker) is { } fault
                        && (rule.Otherwise is null || FaultOf(rule with { Bundle = rule.Otherwise }, name, layout, checker) is not null))
                    {
                        problems.Add(TableCells.PathOf(rule.Table), line, $"{rule.Column}: {fault}");
                    }
                }
            }
        }
    }

    private static string? FaultOf(Rule rule, string cell, Layout layout, AssetChecker checker)
    {
        // Without a folder the layout plays no part: the checker is asked for the kind and name
        // alone.
        if (rule.Bundle is not { } folder)
        {
            return checker.Has(rule.Kind, cell) ? null : $"there is no {rule.Kind} \"{cell}\"";
        }

        string name = cell;
        if (folder.EndsWith(AnyGroup, StringComparison.Ordinal))
        {
            if (cell.Split('/') is not [[_, ..] group, [_, ..] asset])
            {
                return $"\"{cell}\" is not of the form group/name";
            }

            (folder, name) = (folder.Replace("*", group), asset);
        }

        // Case does not matter in the name, but the kind must match, so a texture does not pass
        // for a template of the same name.
        bool Fits(Listing file) =>
            file.Name.Equals(name, StringComparison.OrdinalIgnoreCase) && checker.FactsOf(file.Path).Kind == rule.Kind;

        return layout.Find(folder)?.Listed.Exists(Fits) == true ? null : $"there is no {rule.Kind} \"{name}\" in bundles/{folder}";
    }

    /// <param name="Bundle">With a star where the cell says "group/name"; null for an asset that is found by its name alone.</param>
    /// <param name="Otherwise">A second place in which it may lie.</param>
    /// <param name="PerClass">The cell's text and a class's number are the name, and no class may lack it.</param>
    private sealed record Rule(string Table, string Column, string Kind, string? Bundle, string? Otherwise = null, bool PerClass = false);
}
