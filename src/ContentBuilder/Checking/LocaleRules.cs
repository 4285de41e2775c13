/*
 * Compares the language files with each other and returns the union of their keys, against which
 * CheckTalks then tests what the NPCs say. Check must therefore run first.
 */
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>Every text that the player sees exists in every language.</summary>
internal static class LocaleRules
{
    /// <returns>The keys of all languages.</returns>
    public static HashSet<string> Check(SourceTree sources, Problems problems)
    {
        // Files that fail to parse, or whose entries cannot be read, drop out here and take no
        // part in the comparison. The list is built at once because it is walked several times,
        // and a lazy query would repeat the parsing and its problems.
        var locales = sources.Files(Layout.LocaleFolder, "*.json").Select(sources.Read)
            .Where(file => problems.Try(() => TextChecks.Parse<Dictionary<string, string>>(file)))
            .Where(file => problems.Try(() => _ = file.Data.Entries))
            .ToList();

        foreach (var locale in locales)
        {
            var keys = locale.Data.Entries.Select(entry => entry.Key).ToHashSet();
            // The problem is placed at the key in a file that has it. If two of three languages
            // have a key, the third is reported twice, once from each.
            foreach (var entry in locales.SelectMany(other => other.Data.Entries).Where(entry => !keys.Contains(entry.Key)))
            {
                problems.Add(entry.KeyNode.Error($"\"{entry.Key}\" is missing in {locale.Path}."));
            }
        }

        // A key found in one language is enough here, as the loop above has already reported where
        // it is missing.
        return [.. locales.SelectMany(locale => locale.Data.Entries).Select(entry => entry.Key)];
    }

    /// <summary>A statue has one text. The townsfolk have several in turn, and others once the story is over.</summary>
    public static void CheckTalks(TableCells tables, HashSet<string> keys, Problems problems)
    {
        foreach (var npc in tables.Rows(nameof(NpcMetaData)).Where(npc => npc.Text(nameof(NpcMetaData.talk)).Length > 0))
        {
            string talk = npc.Text(nameof(NpcMetaData.talk));
            // For the talk "smith" a statue needs the key "smith", and another NPC needs "smith.1"
            // and "smith.after.1". Only the first text of each series is required.
            string[] texts = npc.Text(nameof(NpcMetaData.npcType)) == $"{NpcType.WORSHIP:D}" ? [talk] : [$"{talk}.1", $"{talk}.after.1"];
            foreach (string missing in texts.Except(keys))
            {
                problems.Add(TableCells.PathOf(nameof(NpcMetaData)), npc.Line, $"{nameof(NpcMetaData.talk)}: the locales have no key \"{missing}\"");
            }
        }
    }
}
