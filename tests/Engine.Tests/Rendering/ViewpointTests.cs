/*
 * Checks that FrontFirst puts the triangles facing the viewer at the head of an index list, by
 * comparing its result with the winding of the same triangles projected to the screen.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class ViewpointTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_triangles_that_come_first_are_those_that_run_clockwise_on_the_screen(bool orthographic)
    {
        using var host = new HeadlessHost();
        var camera = new Node().Add(new Camera { Orthographic = orthographic, FieldOfView = 90 });
        camera.Transform.SetPositionAndRotation(new Vector3(-190, 9, 244), Quaternion.Euler(35, 120, 0));
        var middle = camera.Transform.Position + camera.Transform.Forward * 6;
        // Each vertex lies 4 from a point 6 ahead of the camera, so none falls behind it, where
        // projected winding means nothing.
        PosedVertex[] vertices = [.. Enumerable.Range(0, 300).Select(_ => new PosedVertex(new(middle + Rng.OnUnitSphere * 4, 1), default))];
        int[] indices = [.. Enumerable.Range(0, vertices.Length)], ordered = new int[indices.Length];

        int count = Viewpoint.Of(camera.View * camera.Projection).FrontFirst(vertices, indices, ordered);

        Assert.Equal(indices.Chunk(3).Where(IsClockwise), ordered[..count].Chunk(3));
        // The other triangles must still follow, so sorting gives back 0 to 299 with none lost or
        // doubled.
        Assert.Equal(indices, ordered.Order());

        bool IsClockwise(int[] corners)
        {
            Vector3[] seen = [.. corners.Select(corner => camera.WorldToScreen(vertices[corner].Position.AsVector3()))];
            return Vector3.Cross(seen[1] - seen[0], seen[2] - seen[0]).Z < 0;
        }
    }
}
