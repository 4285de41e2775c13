/*
 * Sorts every reference of the bundles' files into dependencies and carried files while it is
 * constructed; afterwards it only answers DependenciesOf. Follow and Carry call each other from
 * each listed file downwards and fill Needs and Carried of the plans. Only then can Visit order
 * the bundles by their Needs, and the side files that no bundle carries be reported.
 */
namespace ContentBuilder;

/// <summary>Follows the references: a file that another bundle lists makes a dependency, any other is carried along.</summary>
internal sealed class Linker
{
    private readonly Layout _layout;
    private readonly AssetChecker _checker;
    private readonly Problems _problems;
    private readonly ILookup<string, BundlePlan> _listedBy;
    private readonly Dictionary<BundlePlan, string[]> _dependencies = [];

    public Linker(Layout layout, AssetChecker checker, Problems problems)
    {
        (_layout, _checker, _problems) = (layout, checker, problems);
        // A path that no bundle lists gives an empty sequence here, not an exception, so the
        // lookups below need no check.
        _listedBy = layout.All.SelectMany(bundle => bundle.Listed, (bundle, listing) => (listing.Path, bundle))
            .ToLookup(pair => pair.Path, pair => pair.bundle);

        foreach (var bundle in layout.All)
        {
            bundle.Listed.ForEach(listing => Follow(bundle, listing.Path));
        }

        foreach (var bundle in layout.Bundles)
        {
            // Visit adds a bundle after all it needs. If A needs B and C, and B needs C, the list
            // is C, B, A; reversed and without A itself, B, C remain.
            List<BundlePlan> leavesFirst = [];
            Visit([bundle], leavesFirst);
            _dependencies[bundle] = [.. Enumerable.Reverse(leavesFirst).Skip(1).Select(needed => needed.Name)];
        }

        foreach (string unused in layout.All.SelectMany(bundle => bundle.SideFiles).Except(layout.All.SelectMany(bundle => bundle.Carried)))
        {
            problems.Add(unused, 0, "Nothing reads this kind of file, and no asset includes it.");
        }
    }

    /// <summary>Direct and indirect ones, each before what it needs itself: in any other order the game's reference counts leak.</summary>
    public string[] DependenciesOf(BundlePlan bundle) => _dependencies[bundle];

    private void Follow(BundlePlan bundle, string path)
    {
        var facts = _checker.FactsOf(path);
        foreach (var (included, _) in facts.Includes.Where(include => include.Value.Length > 0))
        {
            Carry(bundle, included);
        }

        foreach (string target in facts.References)
        {
            // The bundle's own listing wins over another's, and the built-in bundle never gets a
            // dependency: what it doesn't list, it carries.
            var owner = bundle == _layout.BuiltIn || _listedBy[target].Contains(bundle) ? null : _listedBy[target].FirstOrDefault();
            if (owner is null)
            {
                Carry(bundle, target);
            }
            else if (owner != _layout.BuiltIn)
            {
                // Keeps the first file that led to the owner; Visit blames it for a circle.
                bundle.Needs.TryAdd(owner, path);
            }
        }
    }

    private void Carry(BundlePlan bundle, string path)
    {
        // Add is false for a path already carried, which also ends the recursion when files refer
        // to each other.
        if (!_listedBy[path].Contains(bundle) && bundle.Carried.Add(path))
        {
            Follow(bundle, path);
        }
    }

    private void Visit(List<BundlePlan> road, List<BundlePlan> done)
    {
        // The filter runs as the loop advances, so a bundle finished below an earlier neighbour is
        // not visited twice.
        foreach (var (needed, referrer) in road[^1].Needs.Where(need => !done.Contains(need.Key)))
        {
            if (!road.Contains(needed))
            {
                Visit([.. road, needed], done);
            }
            else if (needed == road[0])
            {
                string circle = string.Join(" -> ", road.Append(needed).Select(bundle => bundle.Name));
                _problems.Add(referrer, 0, $"Its reference closes a circle of bundles, which could never load: {circle}.");
            }
        }

        done.Add(road[^1]);
    }
}
