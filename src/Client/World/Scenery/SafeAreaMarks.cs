/*
 * Builds a ring of quads for each safe area when the map's wave changes, and submits the same mesh
 * on the frames between.
 */
using Engine.Rendering;

namespace Client.World;

/// <summary>Paints the wave's safe areas on a level floor at its node's height: each glows along its border in its side's colour.</summary>
public sealed class SafeAreaMarks : Renderer
{
    private const float GlowShare = 0.3f;

    private readonly QuadMesh _quads = new();
    private Wave? _painted;

    /// <summary>Everybody's, the local player's side's, and the rivals'.</summary>
    public Color[] Colors { get; set; } = [Color.White, Color.White, Color.White];

    protected override void OnFrame()
    {
        var wave = ProxyUtil.MapProxy?.Wave;
        if (wave != _painted)
        {
            _painted = wave;
            _quads.Clear();
            // Without a wave the mesh stays empty, and Submit draws nothing.
            Array.ForEach(wave?.safeAreas ?? [], Paint);
        }
    }

    protected override void Submit(DrawList list)
    {
        if (list.Camera is not null && _quads.QuadCount > 0)
        {
            SubmitQuads(list, _quads, Transform.Position);
        }
    }

    private void Paint(SafeArea area)
    {
        // Colors must hold three entries, in the order everybody, own side, rivals.
        var color = Colors[Sides.Of(area.camp) switch { 0 => 0, Sides.Own => 1, _ => 2 }];
        var corners = Array.ConvertAll(area.GetBorderPoints(), corner => corner with { Y = Transform.Position.Y });
        var middle = corners.Aggregate(Vector3.Add) / corners.Length;
        for (int i = 0; i < corners.Length; i++)
        {
            // The remainder closes the ring: with four corners the last quad runs from corner 3 to
            // corner 0.
            var (from, to) = (corners[i], corners[(i + 1) % corners.Length]);
            _quads.AddQuad(Outer(from), Outer(to), Inner(to), Inner(from));
        }

        Vertex Outer(Vector3 corner) => new(corner, Vector2.Zero, color.Pack());

        // The inner edge is transparent and 30% of the way to the middle: for a corner 10 m from
        // it, 3 m inwards.
        Vertex Inner(Vector3 corner) => new(Vector3.Lerp(corner, middle, GlowShare), Vector2.Zero, color.WithAlpha(0).Pack());
    }
}
