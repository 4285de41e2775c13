/*
 * Draws bones, colliders and the walk mesh over the picture. OfferSwitches lets the user set three
 * flags, and OnImmediateGui reads them to choose which of DrawMesh, DrawCollider and DrawBones
 * run. These work in world space and pass their outlines to Line, directly or through Loop, which
 * projects both ends with OnScreen and adds the result to ImGui's background list. No shapes are
 * kept between calls, so whatever is switched on is found and projected anew.
 */
using Engine.Navigation;
using Engine.Physics;
using Engine.Rendering;
using ImGuiNET;

namespace Game.Viewer;

/// <summary>Draws over the picture what it does not show: bones, colliders and the navigation mesh.</summary>
internal sealed class Wireframes : Component
{
    private const int PiecesPerQuarter = 6;
    /// <summary>
    /// In screen pixels from the pointer to the joint, so it does not shrink as the camera moves
    /// away.
    /// </summary>
    private const float NamingDistance = 8;
    private static readonly Color BoneColor = new(1, 0.85f, 0.3f);
    private static readonly Color ColliderColor = new(0.4f, 1, 0.5f);
    private static readonly Color TriggerColor = new(1, 0.4f, 0.35f);
    private static readonly Color MeshColor = new(0.3f, 0.85f, 1);

    private bool _bones;
    private bool _colliders;
    private bool _navigation;

    /// <summary>
    /// Asked for at each use because ImGui empties its lists every frame. This list lies beneath
    /// ImGui's windows.
    /// </summary>
    private static ImDrawListPtr Overlay => ImGui.GetBackgroundDrawList();

    private Camera Camera => field ??= GetComponent<Camera>()!;

    public void OfferSwitches()
    {
        ImGui.Checkbox("Bones", ref _bones);
        ImGui.SameLine();
        ImGui.Checkbox("Colliders", ref _colliders);
        ImGui.SameLine();
        ImGui.Checkbox("Nav mesh", ref _navigation);
    }

    protected override void OnImmediateGui()
    {
        if (_navigation && Navigator.Mesh is { } mesh)
        {
            DrawMesh(mesh);
        }

        if (_colliders)
        {
            Scenes.FindAll<SolidCollider>().ForEach(DrawCollider);
        }

        if (_bones)
        {
            Scenes.FindAll<SkinnedRenderer>().ForEach(DrawBones);
        }
    }

    private void DrawMesh(WalkMesh mesh)
    {
        var (vertices, indices) = mesh.Triangulate();
        foreach (var corners in indices.Select(index => vertices[index]).Chunk(3))
        {
            // The fill needs all three corners in front of the camera. A triangle that reaches
            // behind it still keeps the edges that Line can project.
            if (OnScreen(corners[0]) is { } a && OnScreen(corners[1]) is { } b && OnScreen(corners[2]) is { } c)
            {
                Overlay.AddTriangleFilled(a, b, c, MeshColor.WithAlpha(0.2f).Pack());
            }

            Loop(corners, MeshColor.WithAlpha(0.6f));
        }
    }

    // Every solid is a box with rounded edges: its three cuts through the middle show a sphere or a capsule, its faces a box.
    private void DrawCollider(SolidCollider collider)
    {
        var solid = collider.Solid;
        var color = (collider.IsTrigger ? TriggerColor : ColliderColor).WithAlpha(collider.Enabled ? 1 : 0.55f);
        Vector3[] axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        for (int i = 0; i < 3; i++)
        {
            var (normal, u, v) = (axes[i], axes[(i + 1) % 3], axes[(i + 2) % 3]);
            List<Vector3> cut = [];
            for (int quarter = 0; quarter < 4; quarter++)
            {
                // The signs for quarters 0 to 3 are ++, -+, -- and +-, the same quadrants that the
                // angle below sweeps, so the points run round the outline in order.
                var corner = (u * (quarter is 0 or 3 ? 1 : -1) + v * (quarter < 2 ? 1 : -1)) * solid.HalfSize;
                for (int piece = 0; piece <= PiecesPerQuarter; piece++)
                {
                    // In units of pi: quarter 1, piece 3 gives (1 + 0.5) / 2 = 0.75, or 135
                    // degrees. Without the cast, pieces 0 to 5 would all divide to 0.
                    var (sin, cos) = float.SinCosPi((quarter + (float)piece / PiecesPerQuarter) / 2);
                    cut.Add(corner + (u * cos + v * sin) * solid.Radius);
                }
            }

            Loop([.. cut.Select(point => solid.Center + solid.Rotation * (point + normal * solid.HalfSize))], color);
            Loop([.. cut.Select(point => solid.Center + solid.Rotation * (point - normal * solid.HalfSize))], color);
        }
    }

    // The bone under the pointer tells its name.
    private void DrawBones(SkinnedRenderer skin)
    {
        foreach (var bone in skin.Bones.OfType<Transform>())
        {
            // A parent outside this skin gets no line, so the topmost bone shows only its dot.
            if (bone.Parent is { } parent && skin.Bones.Contains(parent))
            {
                Line(parent.Position, bone.Position, BoneColor);
            }

            if (OnScreen(bone.Position) is { } joint)
            {
                Overlay.AddCircleFilled(joint, 3, BoneColor.Pack());
                if (Vector2.Distance(joint, ImGui.GetMousePos()) < NamingDistance)
                {
                    // ImGui takes this text as a format string, so a percent sign must be doubled
                    // to appear as itself.
                    ImGui.SetTooltip(bone.Name.Replace("%", "%%"));
                }
            }
        }
    }

    private void Loop(Vector3[] points, Color color)
    {
        for (int i = 0; i < points.Length; i++)
        {
            Line(points[i], points[(i + 1) % points.Length], color);
        }
    }

    private void Line(Vector3 from, Vector3 to, Color color)
    {
        // With a radius of 0 the seven points of a quarter coincide; the last test drops the empty
        // lines between them.
        if (OnScreen(from) is { } a && OnScreen(to) is { } b && a != b)
        {
            Overlay.AddLine(a, b, color.Pack(), 1.5f);
        }
    }

    /// <summary>Nothing for a point behind the camera.</summary>
    private Vector2? OnScreen(Vector3 point) =>
        Camera.WorldToScreen(point) is var seen && seen.Z > Camera.Near ? new Vector2(seen.X, Screen.Height - seen.Y) : null;
}
