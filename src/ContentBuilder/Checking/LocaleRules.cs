namespace ContentBuilder;

/// <summary>Every text that the player sees exists in every language.</summary>
internal static class LocaleRules
{
    /// <returns>The keys of all languages.</returns>
    public static HashSet<string> Check(SourceTree sources, Problems problems)
    {
        var locales = sources.Files(Layout.LocaleFolder, "*.json").Select(sources.Read)
            .Where(file => problems.Try(() => TextChecks.Parse<Dictionary<string, string>>(file)))
            .Where(file => problems.Try(() => _ = file.Data.Entries))
            .ToList();

        foreach (var locale in locales)
        {
            var keys = locale.Data.Entries.Select(entry => entry.Key).ToHashSet();
            foreach (var entry in locales.SelectMany(other => other.Data.Entries).Where(entry => !keys.Contains(entry.Key)))
            {
                problems.Add(entry.KeyNode.Error($"\"{entry.Key}\" is missing in {locale.Path}."));
            }
        }

        return [.. locales.SelectMany(locale => locale.Data.Entries).Select(entry => entry.Key)];
    }
}
