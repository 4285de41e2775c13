/*
 * Builds the template paths that follow from role, item and copy rows and reports those the layout
 * cannot find. Check goes through the roles' weapons and clothes first, then the items, whose type
 * decides how the resource cell becomes paths, and last the copies' first prizes. Mounts get a
 * further check of the rider's animation states. The lookup from role ID to class name is shared
 * by these steps, as it tells who can wear an item.
 */
using Client.Entities;
using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>What heroes can wear, ride and call lies where the game looks for it, and a copy that wins some of it does so for each class.</summary>
internal sealed class LookRules(TableCells tables, Layout layout, AssetChecker checker, Problems problems)
{
    // Behind a mount's group, template and scale for each class stand the states of its rider, at rest and in motion.
    private static readonly Range Seats = 6..8;

    private const string Weapons = $"{ResConst.EQUIPMENT_CATEGORY}/{ResConst.WEAPON}";
    private const string Clothes = $"{ResConst.EQUIPMENT_CATEGORY}/{ResConst.CLOTHES}";

    /// <summary>
    /// Asking a lookup for an unknown ID gives an empty sequence instead of an exception, so an
    /// item with an unknown class simply has no wearers.
    /// </summary>
    private readonly ILookup<string, string> _classes = tables.Rows(nameof(RoleMetaData))
        .ToLookup(role => role.Text(nameof(RoleMetaData.ID)), role => role.Text(nameof(RoleMetaData.schoolName)));

    public void Check()
    {
        foreach (var role in tables.Rows(nameof(RoleMetaData)))
        {
            string name = role.Text(nameof(RoleMetaData.schoolName));
            foreach (string column in (string[])[nameof(RoleMetaData.MoRenWq), nameof(RoleMetaData.XuanRenWq), nameof(RoleMetaData.YDWq)])
            {
                Expect(role, nameof(RoleMetaData), column, role.Items(column).Select(weapon => $"{Weapons}/{name}/{weapon}"));
            }

            foreach (string column in (string[])[nameof(RoleMetaData.MoRenSz), nameof(RoleMetaData.XuanRenSz), nameof(RoleMetaData.YDSz)])
            {
                Expect(role, nameof(RoleMetaData), column, role.Items(column).Select(clothes => $"{Clothes}/{name}/{clothes}"));
            }
        }

        foreach (var item in tables.Rows(nameof(ItemMetaData)))
        {
            string[] parts = [.. item.Items(nameof(ItemMetaData.resource))];
            Expect(item, nameof(ItemMetaData), nameof(ItemMetaData.resource), TemplatesOf(item, parts));
            if (TypeOf(item) == EquipType.MOUNT)
            {
                CheckSeat(item, parts);
            }
        }

        foreach (var copy in tables.Rows(nameof(CopyMetaData)))
        {
            CheckPrize(copy, [.. copy.Items(nameof(CopyMetaData.firstAwardID))]);
        }
    }

    /// <summary>
    /// Null for a cell that cannot be parsed; TemplatesOf then yields no paths, and nothing is
    /// expected of the item.
    /// </summary>
    private static EquipType? TypeOf(TableRow item) =>
        Enum.TryParse(item.Text(nameof(ItemMetaData.equipType)), out EquipType type) ? type : null;

    /// <summary>
    /// A weapon needs each of its parts for each wearer: two classes and two parts make four paths.
    /// Clothes use only the first part, so two classes make two. DefaultIfEmpty keeps a weapon with
    /// an empty cell from passing unnoticed for want of paths: it still yields one path for each
    /// wearer, with an empty name.
    /// </summary>
    private IEnumerable<string> TemplatesOf(TableRow item, string[] parts) => TypeOf(item) switch
    {
        EquipType.WEAPON => WearersOf(item).SelectMany(name => parts.DefaultIfEmpty().Select(weapon => $"{Weapons}/{name}/{weapon}")),
        EquipType.CLOTHES or EquipType.FASHION => WearersOf(item).Select(name => $"{Clothes}/{name}/{parts.FirstOrDefault()}"),
        EquipType.WING => [$"{ResConst.EQUIPMENT_CATEGORY}/{ResConst.WING}/{GroupAndName(parts)}"],
        EquipType.DRAGON => [$"{ResConst.EFFECT_CATEGORY}/EF_Long/{parts.FirstOrDefault()}"],
        EquipType.WU_HUN => [$"{ResConst.WU_HUN_CATEGORY}/{GroupAndName(parts)}"],
        EquipType.MOUNT => [$"{ResConst.MOUNT_CATEGORY}/{GroupAndName(parts)}"],
        _ => [],
    };

    /// <summary>
    /// Missing parts become empty text, so a short cell still gives a path to look up.
    /// </summary>
    private static string GroupAndName(string[] parts) => $"{parts.FirstOrDefault()}/{parts.ElementAtOrDefault(1)}";

    // An item that names no class is for all.
    private IEnumerable<string> WearersOf(TableRow item) => item.Text(nameof(ItemMetaData.zhiYe)) is not ("" or "0") and var id ? _classes[id] : _classes.SelectMany(name => name);

    private void Expect(TableRow row, string table, string column, IEnumerable<string> templates)
    {
        foreach (string path in templates.Where(path => layout.FindTemplate(path, checker) is null))
        {
            problems.Add(TableCells.PathOf(table), row.Line, $"{column}: there is no Template \"{Path.GetFileName(path)}\" in bundles/{SourceTree.FolderOf(path)}");
        }
    }

    private void CheckPrize(TableRow copy, string[] prizes)
    {
        // Finds the classes that can wear at least one of the prizes. With the classes A, B and C
        // and prizes for A and B, the problem names C; a prize without a class serves all three.
        // An empty prize cell demands nothing.
        var winners = tables.Rows(nameof(ItemMetaData)).Where(item => prizes.Contains(item.Text(nameof(ItemMetaData.ID)))).SelectMany(WearersOf);
        string losers = string.Join(", ", _classes.SelectMany(name => name).Except(winners));
        if (prizes.Length > 0 && losers.Length > 0)
        {
            problems.Add(TableCells.PathOf(nameof(CopyMetaData)), copy.Line, $"{nameof(CopyMetaData.firstAwardID)}: this needs a value for each class, but there is none for {losers}");
        }
    }

    private void CheckSeat(TableRow item, string[] parts)
    {
        // The length is tested first because taking the range from a shorter array would throw.
        // Indexes 0 and 1 are group and template, 2 to 5 the scales and 6 and 7 the states, so the
        // range must move if the number of scales changes. Each class's body, the clothes template
        // named after the class, must have both states. A body that is not found is passed over,
        // and only the first missing state is reported.
        string? fault = parts.Length < Seats.End.Value ? $"a mount needs {Seats.End} parts: group, template, a scale for each class, and a rider's two states"
            : _classes.SelectMany(name => name).Select(name => layout.FindTemplate($"{Clothes}/{name}/{name}", checker)).OfType<Listing>()
                .SelectMany(body => parts[Seats].Except(checker.FactsOf(body.Path).States.Keys), (body, state) => $"the animator of {body.Path} has no state \"{state}\"")
                .FirstOrDefault();
        if (fault is not null)
        {
            problems.Add(TableCells.PathOf(nameof(ItemMetaData)), item.Line, $"{nameof(ItemMetaData.resource)}: {fault}");
        }
    }
}
