/*
 * Runs one build from start to end: it reads the content, lets the checks add what they find to
 * one shared Problems list, and writes the package only if that list is empty or the caller
 * insists. The facts that AssetChecker gathers feed the later rules and the writer, so CheckAll
 * comes before them. Builds for the same output folder are kept apart by a lock file in it.
 */
using ContentBuilder.Tables;
using Engine.Platform;
using Protocol;

namespace ContentBuilder;

/// <summary>Turns a content folder into a data folder. Several processes may ask at once: they take turns.</summary>
public static class Builder
{
    /// <summary>A run of the engine that is going on in this process is set aside meanwhile, and finds nothing changed.</summary>
    /// <param name="anyway">Write the package also when there are faults.</param>
    public static BuildResult Build(string content, string output, bool anyway = false)
    {
        // Taken before the cache and the settings are read and given back last, since usings are
        // disposed in reverse order.
        using var turn = AwaitTurn(output);
        using var aside = Services.SetAside();
        using var host = new HeadlessHost();

        var problems = new Problems();
        var sources = new SourceTree(content);
        var cache = BuildCache.Load(output);
        var keys = BuildSettings.LoadOrCreate(Path.Combine(output, BuildSettings.FileName));

        var layout = new Layout(sources, problems);
        var texts = new TextPacker(sources, keys, problems);
        texts.AddBuiltInTexts(layout.BuiltIn);
        texts.AddTraditionalLocale(layout.Find(Layout.LocaleFolder));
        var tables = new TableCells(sources);
        MonsterSkills.List(tables, layout, sources);
        var checker = new AssetChecker(sources, cache, host, problems);
        checker.CheckAll(layout.All);
        var linker = new Linker(layout, checker, problems);
        NamingRules.Check(layout, checker, problems);
        IdRules.Check(tables, problems);
        new BlankRules(sources, tables, problems).Check();
        new AnimatorRules(tables, layout, checker, sources, problems).Check();
        CellRules.Check(tables, layout, checker, problems);
        new LookRules(tables, layout, checker, problems).Check();
        var grounds = new Grounds(checker);
        new WaveRules(sources, tables, layout, grounds, problems).Check();
        new QuestRules(sources, tables, grounds, problems).Check();
        var textKeys = LocaleRules.Check(sources, problems);
        LocaleRules.CheckTalks(tables, textKeys, problems);
        SourceRules.Check(sources, layout, tables, textKeys, problems);

        var writer = new PackageWriter(sources, output, cache);
        string? version = problems.All.Count == 0 || anyway ? writer.Write(layout, linker, checker, texts, SkillTimings.Collect(tables, layout, checker)) : null;
        // Saved even when faults kept the package from being written, so that the sound assets
        // need not be read again next time.
        cache.Save(output);
        return new(problems.All, version, checker.Read, writer.Written);
    }

    private static IDisposable AwaitTurn(string output)
    {
        // The folder is created first because the lock file lies in it.
        string path = Path.Combine(Directory.CreateDirectory(output).FullName, "Build.lock");
        IDisposable? turn;
        // Null means that the turn is taken. It is asked for again every 50 ms, without a time
        // limit.
        while ((turn = FileTurn.TryTake(path)) is null)
        {
            Thread.Sleep(50);
        }

        return turn;
    }
}
