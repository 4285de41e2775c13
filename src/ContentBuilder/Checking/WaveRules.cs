/*
 * Compares the wave files with the tables, the bundles and the walkable ground of their scenes,
 * and collects what does not fit. Check first matches file names against the tables in both
 * directions, then parses each file and hands it to CheckFile, which looks at every kind of point.
 * Expect records a problem and lets the checks go on, while a thrown error ends those of the
 * current file. Walks are measured from the first born point.
 */
using System.Numerics;
using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>What client and server take for granted in a wave file, and would show only as a monster that never comes or a hero who sticks.</summary>
internal sealed class WaveRules(SourceTree sources, TableCells tables, Layout layout, Grounds grounds, Problems problems)
{
    private const float HeightTolerance = 1;

    public void Check()
    {
        // A package without maps plays no wave.
        if (Column(MetaDataConst.COPY, "ID") is [])
        {
            return;
        }

        List<string> files = [.. sources.Files("waves", "*.json", deep: false)];
        // The two columns are paired by position: copy 101 with wave 2 asks for waves/101_2.json.
        var rows = Column(MetaDataConst.WAVE, "CopyID").Zip(Column(MetaDataConst.WAVE, "ID"), (copy, id) => (copy.Line, Path: PathOf(copy.Text, id.Text))).ToList();
        foreach (var (line, path) in rows.Where(row => !files.Contains(row.Path)))
        {
            problems.Add(TableCells.PathOf(MetaDataConst.WAVE), line, $"there is no {path}");
        }

        // Wave 1 is asked of every copy, whether or not the wave table has a row for it.
        foreach (var copy in Column(MetaDataConst.COPY, "ID").Where(copy => !files.Contains(PathOf(copy.Text, "1"))))
        {
            problems.Add(TableCells.PathOf(MetaDataConst.COPY), copy.Line, $"there is no {PathOf(copy.Text, "1")}");
        }

        // A file that does not parse as a Wave is reported by Try and skipped, so CheckFile sees
        // only files of the right shape.
        foreach (var file in files.Select(sources.Read).Where(file => problems.Try(() => TextChecks.Parse<Wave>(file))))
        {
            Expect(rows.Exists(row => row.Path == file.Path), file.Data, $"{MetaDataConst.WAVE} has no row for this file.");
            problems.Try(() => CheckFile(file));
        }
    }

    private static string PathOf(string copy, string wave) => $"waves/{copy}_{wave}.json";

    private static IReadOnlyList<DataNode> Items(DataNode owner, string list) => owner[list]?.Items ?? [];

    private static Vector3 PositionOf(DataNode point)
    {
        var at = point.Required("position");
        return new(at["x"]?.Float ?? 0, at["y"]?.Float ?? 0, at["z"]?.Float ?? 0);
    }

    private void CheckFile(ContentFile file)
    {
        var (wave, common) = (file.Data, file.Data.Required("common"));
        var (copy, scene) = (common.Required("mapId"), common.Required("mapResName"));
        // The underscore belongs to the comparison: without it, mapId 10 would pass for
        // 101_2.json.
        Expect(file.Stem.StartsWith(copy.Text + "_", StringComparison.Ordinal), copy, "mapId must be the copy of the file's name.");
        ExpectRow(copy, MetaDataConst.MAP_RES, "ID");
        Expect(Lists($"{ResConst.MESH_TREE_CATEGORY}/{scene.Text}", scene.Text), scene, $"There is no mesh tree for \"{scene.Text}\".");
        if (grounds.Of(scene.Text) is not { } ground)
        {
            // A scene that could not be read has been reported already.
            bool isFaulty = Lists($"{ResConst.MAP_CATEGORY}/{scene.Text}", scene.Text) && problems.All.Count > 0;
            // Without ground no point can be checked, so the file's checks end here. The complaint
            // is left out only when the scene is listed and some problem has already been
            // recorded.
            Expect(isFaulty, scene, $"There is no scene \"{scene.Text}\" with ground to walk on.");
            return;
        }

        Expect(ground.Nearest(Vector3.Zero, 2) is null, scene, "There must be no ground at the origin, which the game takes for \"no place\".");
        // The first born point is where all walks below begin; without one the rest cannot be
        // judged, hence the throw.
        var start = Items(wave, "bornpoints") is [var first, ..] ? PositionOf(first) : throw wave.Error("A wave needs a born point.");

        foreach (var point in Items(wave, "bornpoints"))
        {
            ExpectWay(ground, start, point);
        }

        foreach (var (i, point) in Items(wave, "transferpoints").Index())
        {
            var (target, effect) = (point.Required("mapOrWaveID"), point.Required("transferResName"));
            ExpectRow(target, MetaDataConst.COPY, "ID");
            // Looks only at the points before this one, so of two that lead to the same copy the
            // second alone is reported.
            Expect(Items(wave, "transferpoints").Take(i).All(other => other["mapOrWaveID"]?.Text != target.Text), target, "Only one point can lead to a copy.");
            Expect(Lists($"{ResConst.EFFECT_CATEGORY}/FX_Entity", effect.Text), effect, $"There is no \"{effect.Text}\" in bundles/Effect/FX_Entity.");
            // The distance must exceed the radius: a teleport of radius 3 exactly 3 away from the
            // born point is still reported.
            Expect((PositionOf(point) - start).Flat.Length() > point.Required("radius").Float, point, "The born point lies inside this teleport.");
            ExpectWay(ground, start, point);
        }

        foreach (var point in Items(wave, "npcPoints"))
        {
            ExpectRow(point.Required("npcDataId"), MetaDataConst.NPC, "npcID");
            ExpectWay(ground, start, point, Grounds.ReachFromGround);
        }

        foreach (var point in Items(wave, "monsterPoints"))
        {
            CheckMonster(ground, start, point, area: 0);
        }

        foreach (var (i, area) in Items(wave, "triggerAreas").Index())
        {
            // i counts from 0, so the first area needs index 1. A missing index is reported too.
            Expect(area["index"]?.Int == i + 1, area, "The trigger areas must be numbered from 1, in their order.");
            ExpectWay(ground, start, area);
            foreach (var point in Items(area, "monsterPoints"))
            {
                CheckMonster(ground, start, point, area: i + 1);
            }
        }
    }

    /// <summary>
    /// An area of 0 stands for a point outside the trigger areas; otherwise it is the number of the
    /// area that holds the point.
    /// </summary>
    private void CheckMonster(WalkMesh ground, Vector3 start, DataNode point, int area)
    {
        int count = point["monsterNum"]?.Int ?? 0;
        ExpectRow(point.Required("monsterDataId"), MetaDataConst.MONSTER, "ID");
        // A missing monsterNum counts as 0 and fails in both cases.
        Expect(area > 0 ? count == 1 : count >= 1, point, area > 0 ? "monsterNum must be 1: a point of an area counts as one." : "monsterNum must be 1 or more.");
        // A missing triggerAreaID counts as 0, which is right for points outside the areas.
        Expect((point["triggerAreaID"]?.Int ?? 0) == area, point, $"triggerAreaID must be {area}.");
        ExpectWay(ground, start, point, IsGathered(point) ? Grounds.ReachFromGround : Grounds.SnapDistance);
    }

    private bool IsGathered(DataNode point)
    {
        // Cells of two columns belong to the same row when their lines agree, so the ID cell's
        // line leads to the Type cell.
        int line = Column(MetaDataConst.MONSTER, "ID").FirstOrDefault(id => id.Text == point["monsterDataId"]?.Text).Line;
        return Column(MetaDataConst.MONSTER, "Type").Any(type => type.Line == line && type.Text == $"{MonsterType.COMMON_GATHER:D}");
    }

    private void ExpectWay(WalkMesh ground, Vector3 start, DataNode point, float reach = Grounds.SnapDistance)
    {
        var position = PositionOf(point);
        // The search goes out to at least HeightTolerance, so a small reach does not refuse a
        // point for its height alone; the flat distance is then held to the reach itself. With a
        // reach of 0.5 the search covers 1, but ground 0.5 to the side is refused.
        if (ground.Nearest(position, MathF.Max(reach, HeightTolerance)) is not { } onGround || (onGround - position).Flat.Length() >= reach)
        {
            problems.Add(point.Error("This point is not on the ground."));
            return;
        }

        // The way leads to the ground found, not to the written position, which may lie beside or
        // above it.
        Expect(grounds.HasWay(ground, start, onGround), point, "This point cannot be walked to from the born point.");
    }

    private void ExpectRow(DataNode id, string table, string key) =>
        Expect(Column(table, key).Any(cell => cell.Text == id.Text), id, $"{table} has no row {id.Text}.");

    private void Expect(bool holds, DataNode at, string problem)
    {
        if (!holds)
        {
            problems.Add(at.Error(problem));
        }
    }

    /// <summary>
    /// A bundle that does not exist lists nothing: null == true is false.
    /// </summary>
    private bool Lists(string bundle, string asset) => layout.Find(bundle)?.Listed.Exists(file => file.Name == asset) == true;

    private Cell[] Column(string table, string column) => [.. tables.Of(table).FilledCells(column)];
}
