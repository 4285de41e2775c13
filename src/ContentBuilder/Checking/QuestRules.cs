/*
 * Tests whether the places in quest rows lie on walkable ground and can be reached from where the
 * hero is born. Check picks the copy and the allowed distance for each quest's place, and for the
 * start of its route if it has one. The inner Check then finds the scene's mesh through Grounds,
 * which keeps meshes it has built, and asks it for the nearest point and a way.
 */
using System.Globalization;
using System.Numerics;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>A hero can walk to where the story's steps are done; auto-play would otherwise stand still, and no foe come.</summary>
internal sealed class QuestRules(SourceTree sources, TableCells tables, Grounds grounds, Problems problems)
{
    public void Check()
    {
        string[] routes = [.. tables.Rows(nameof(GlobalParamMetaData)).SelectMany(row => row.Items(nameof(GlobalParamMetaData.yaBiaoLuJling)))];
        foreach (var quest in tables.Rows(nameof(QuestMetaData)))
        {
            float reach = Enum.TryParse(quest.Text(nameof(QuestMetaData.goal)), out QuestGoal goal) ? ReachOf(goal, quest) : Grounds.SnapDistance;
            problems.Try(() => Check(quest, nameof(QuestMetaData.at), quest.Text(nameof(QuestMetaData.copy)), reach));
            // Routes count from 1, so route 1 is the first entry, while 0 or a number past the end
            // gives null and is skipped. The start lies in the first of the maps that "#"
            // separates.
            if (int.TryParse(quest.Text(nameof(QuestMetaData.route)), out int route) && routes.ElementAtOrDefault(route - 1) is { } maps)
            {
                problems.Try(() => Check(quest, nameof(QuestMetaData.start), maps.Split('#')[0], Grounds.SnapDistance));
            }
        }
    }

    private static float ReachOf(QuestGoal goal, TableRow quest) => goal switch
    {
        QuestGoal.Use => Number(quest.Text(nameof(QuestMetaData.radius))),
        QuestGoal.Gather => Grounds.ReachFromGround,
        _ => Grounds.SnapDistance,
    };

    /// <summary>
    /// Text that is not a number counts as 0, so a quest with the goal Use and no radius gets a
    /// reach of 0.
    /// </summary>
    private static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : 0;

    private void Check(TableRow quest, string column, string copy, float reach)
    {
        string scene = tables.Rows(nameof(MapResMetaData)).FirstOrDefault(map => map.Text(nameof(MapResMetaData.ID)) == copy) is { Cells: not null } map ? map.Text(nameof(MapResMetaData.map)) : "";
        // Nothing is reported when the cell does not hold exactly two items or the scene has no
        // mesh.
        if (quest.Items(column).ToArray() is not [var x, var z] || grounds.Of(scene) is not { } ground)
        {
            return;
        }

        var place = new Vector3(Number(x), 0, Number(z));
        // The way is sought only once there is ground, and it leads to the point found on the
        // ground, not to the one in the cell. Without a born point the ground alone decides.
        string? fault = ground.NearestOnPlan(place, reach) is not { } onGround ? "there is no ground to walk on at"
            : BornIn(copy) is { } born && !grounds.HasWay(ground, born, onGround) ? "no way leads from the born point to"
            : null;
        if (fault is not null)
        {
            problems.Add(TableCells.PathOf(nameof(QuestMetaData)), quest.Line, $"{column}: {fault} {x};{z} in {scene}");
        }
    }

    private Vector3? BornIn(string copy)
    {
        // Only the first born point of the copy's wave 1 counts; without that wave file or a point
        // in it the result is null.
        string path = $"waves/{copy}_1.json";
        return sources.Exists(path) && TextChecks.Parse<Wave>(sources.Read(path))?.bornpoints is [{ position: { } point }, ..] ? new(point.x, point.y, point.z) : null;
    }
}
