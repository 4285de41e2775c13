/*
 * Builds a ribbon of quads anew on each submission, since its edges depend on the camera: Across
 * gives the two edge vertices at a point, and Submit joins those of neighbouring points.
 */
namespace Engine.Rendering;

/// <summary>A ribbon through points in world space that always faces the camera.</summary>
public sealed class LineRenderer : Renderer
{
    private readonly QuadMesh _quads = new();

    public Vector3[] Points { get; set; } = new Vector3[2];

    public float StartWidth { get; set; } = 1;

    public float EndWidth { get; set; } = 1;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    protected override void Submit(DrawList list)
    {
        if (list.Camera is not { } camera || Points.Length < 2)
        {
            return;
        }

        _quads.Clear();
        var (left, right) = Across(0, camera);
        for (int i = 1; i < Points.Length; i++)
        {
            var next = Across(i, camera);
            _quads.AddQuad(right, left, next.Left, next.Right);
            (left, right) = next;
        }

        SubmitQuads(list, _quads, (Points[0] + Points[^1]) / 2);
    }

    private (Vertex Left, Vertex Right) Across(int index, Camera camera)
    {
        // Submit turns away fewer than two points, so the divisor is at least 1. Index counts, not
        // distance: of five points the second is at 0.25.
        float along = index / (Points.Length - 1f);
        var point = Points[index];
        // Runs from the previous point to the next; the clamping leaves an end point its only
        // segment.
        var direction = Points[Math.Min(index + 1, Points.Length - 1)] - Points[Math.Max(index - 1, 0)];
        var view = camera.Orthographic ? camera.Transform.Forward : point - camera.Transform.Position;
        // Perpendicular to both view and direction, half the width to either side.
        var side = Vector3.Cross(view, direction).Normalized * Maths.Mix(StartWidth, EndWidth, along) / 2;
        uint color = Color.Mix(StartColor, EndColor, along).Pack();
        return (new Vertex(point + side, new Vector2(along, 1), color), new Vertex(point - side, new Vector2(along, 0), color));
    }
}
