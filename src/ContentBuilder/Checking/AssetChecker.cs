/*
 * Gathers the facts about each asset that the bundles list or that those refer to, for the other
 * rules to query. CheckAll walks the references; each file either takes its facts from the cache
 * or is loaded by ReadAnew. While a file loads, the overrides Expect, Include and Follow record in
 * its facts what it asks for, and these records decide in the next build whether it may be
 * skipped. Only files read without a fault go back into the cache. Names that are expected to
 * exist are looked up at the end, when the facts of all files are there.
 */
using System.Text.RegularExpressions;
using Client.Combat;
using Engine.Animation;
using Engine.Navigation;
using Engine.Rendering;
using LuaLayer;

namespace ContentBuilder;

/// <summary>Reads assets as the game would and notes what each asks for. What has not changed since the last build is not read.</summary>
internal sealed class AssetChecker(SourceTree sources, BuildCache cache, HeadlessHost host, Problems problems) : ContentFolder(sources.Root)
{
    /// <summary>
    /// Holds faulty files too, with whatever was noted before the fault; _sound holds only those
    /// fit for the cache.
    /// </summary>
    private readonly Dictionary<string, AssetFacts> _facts = [];
    private readonly Dictionary<string, bool> _unchanged = [];
    private readonly Dictionary<string, AssetFacts> _sound = [];
    private readonly HashSet<string> _seen = [];

    public List<string> Read { get; } = [];

    /// <summary>By the scene's name.</summary>
    public IEnumerable<(string Scene, byte[] Bytes)> Grounds =>
        _facts.Values.Where(facts => facts.Ground is not null).Select(facts => (facts.Name, facts.Ground!));

    /// <summary>Empty for a file that was not read as an asset.</summary>
    public AssetFacts FactsOf(string path) => _facts.GetValueOrDefault(path) ?? (_facts[path] = new());

    /// <summary>Whether some file of the package is such an asset.</summary>
    public bool Has(string kind, string name) => _facts.Values.Any(facts => facts.Kind == kind && facts.Name == name);

    public void CheckAll(IEnumerable<BundlePlan> bundles)
    {
        foreach (var listing in bundles.SelectMany(bundle => bundle.Listed))
        {
            Check(listing.Path);
        }

        // Replaced only now, because IsUnchanged and Check still read the old entries during the
        // walk. Files that were not reached this time drop out of the cache.
        cache.Assets = _sound;
        CheckExpectations();
    }

    /// <summary>Where an asset's file, or one that it is made of, says something: at the first group of the first pattern that is found.</summary>
    public (string Path, int Line) Find(string path, string extension, params string[] patterns)
    {
        var found =
            from pattern in patterns
            from file in Family(path).Where(file => file.EndsWith(extension, StringComparison.Ordinal))
            let text = sources.Read(file).Text
            let match = Regex.Match(text, pattern)
            where match.Success
            select (file, text.AsSpan(0, match.Groups[1].Index).Count('\n') + 1);
        return found.FirstOrDefault((path, 0));
    }

    protected override void Expect(AssetFile from, Type type, DataNode name) =>
        FactsOf(from.Path).Expected.Add(new(type.Name, name.Text, name.Line));

    protected override ContentFile? Include(AssetFile from, string path)
    {
        // Noted before the file is asked for, so an absent one is recorded too, with its empty
        // stamp. If it appears later, the stamps differ and the asset is read again.
        FactsOf(from.Path).Includes[path] = sources.Stamp(path);
        return base.Include(from, path);
    }

    protected override IReadOnlyList<Asset>? Follow(AssetFile from, string path)
    {
        // Only a target with a stamp becomes a reference, and so only such a target is visited by
        // Check.
        if (sources.Stamp(path) is { Length: > 0 } stamp)
        {
            FactsOf(from.Path).ReferenceStamps[path] = stamp;
        }

        return base.Follow(from, path);
    }

    // The nearest first.
    private List<string> Family(string path)
    {
        List<string> family = [path];
        // The list grows while it is walked, which gives breadth-first order. Except leaves out
        // files that are already in it, so references in a ring come to an end.
        for (int i = 0; i < family.Count; i++)
        {
            var facts = FactsOf(family[i]);
            family.AddRange(facts.References.Concat(facts.Includes.Keys).Except(family).ToList());
        }

        return family;
    }

    private void Check(string path)
    {
        // Many assets may share a target, and targets may refer back; each path is handled once.
        if (!_seen.Add(path))
        {
            return;
        }

        if (IsUnchanged(path))
        {
            _sound[path] = _facts[path] = cache.Assets[path];
        }
        else if (problems.Try(() => ReadAnew(path)))
        {
            // After a fault this is skipped, so the file is missing from the cache and the next
            // build reads it again.
            _sound[path] = FactsOf(path);
        }

        foreach (string target in FactsOf(path).References.ToList())
        {
            Check(target);
        }
    }

    private void CheckExpectations()
    {
        foreach (var (path, facts) in _facts)
        {
            foreach (var (kind, name, line) in facts.Expected.Where(expected => !Has(expected.Kind, expected.Name)))
            {
                problems.Add(path, line, $"There is no {kind} \"{name}\".");
            }
        }
    }

    private bool IsUnchanged(string path)
    {
        if (!_unchanged.TryGetValue(path, out bool unchanged))
        {
            // A file counts as unchanged only if its own stamp, those of its includes and
            // references, and all its references in turn are as before. If A uses B and B uses C,
            // a change in C makes B and then A be read again. The same holds for a reference that
            // had a fault last time, as the cache has no entry for it.
            _unchanged[path] = unchanged = cache.Assets.TryGetValue(path, out var facts)
                && facts.Stamp == sources.Stamp(path)
                && facts.Includes.Concat(facts.ReferenceStamps).All(other => other.Value == sources.Stamp(other.Key))
                && facts.References.All(IsUnchanged);
        }

        return unchanged;
    }

    private void ReadAnew(string path)
    {
        Read.Add(path);
        // The log is shared by all files, so it is emptied first; otherwise an earlier file's
        // message would be blamed on this one.
        host.ClearLog();
        var facts = FactsOf(path);
        facts.Stamp = sources.Stamp(path);
        var assets = LoadAll(path)!;
        // Classes derived from Template are noted under the name Template, so that Has finds them
        // by that kind.
        facts.Kind = assets[0] is Template ? nameof(Template) : assets[0].GetType().Name;
        facts.Name = assets[0].Name;
        facts.PartNames = [.. assets.Skip(1).Select(part => part.Name).Except(["", assets[0].Name])];
        Guard.Run("Trying it out", assets[0], TryOut);
        // Looked at only after the trial run, which may log as well. Throwing here leaves the
        // timings, states, combo and ground of the file unset.
        if (host.Problems.FirstOrDefault() is { } logged)
        {
            throw new ContentException(path, 0, logged);
        }

        facts.Timings = assets[0] is Template template ? TimelineReader.Read(template.Root) : [];
        var animator = (assets[0] as Template)?.Root.GetComponent<Animator>()?.Controller;
        facts.States = animator?.StateNames().ToDictionary(state => state, state => FactsOfState(animator, state)) ?? [];
        facts.Combo = [.. (assets[0] as Template)?.Root.GetComponent<NormalAttack>()?.moves.Select(move => new ComboMove(move.name, move.skillId)) ?? []];
        facts.Ground = (assets[0] as SceneAsset)?.Holder.GetComponentsInChildren<WalkableGround>(true).FirstOrDefault()?.Collect().ToBytes();
        if (assets[0] is TextAsset text)
        {
            TextChecks.Check(new ContentFile(path, text.Bytes));
        }
    }

    /// <summary>
    /// A state that nothing follows by itself gets null for both Next and LeftAt.
    /// </summary>
    private static StateFacts FactsOfState(AnimatorController animator, string state) =>
        new(animator.FollowerOf(state)?.State, animator.FollowerOf(state)?.At, [.. animator.WaysBetween(MyAnimatorState.IDLE.Name, state)]);

    // A picture shows damage only once its pixels are asked for, and copying runs getters and setters that reading does not.
    private static void TryOut(Asset asset)
    {
        (asset as Texture)?.GetPixel(0, 0);
        // Templates and scenes have a tree to copy; other assets are done by now.
        if (((asset as Template)?.Root ?? (asset as SceneAsset)?.Holder) is { } tree)
        {
            Copier.CopyTree(tree);
        }
    }
}
