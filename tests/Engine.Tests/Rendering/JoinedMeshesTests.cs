/*
 * Checks that JoinedMeshes merges the meshes of nodes whose names begin with a given text,
 * separately by square and material, without changing where they appear.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class JoinedMeshesTests : Studio
{
    [Fact]
    public void Named_things_of_one_look_are_drawn_as_one_where_they_stand_and_all_others_stay()
    {
        var garden = new Node("Garden");
        garden.Transform.Position = new(0, 0, 8);
        var glass = new Material(ShaderOf("Glass"));
        // Stone1 and Stone2 can be joined. Stone3 is 21 metres farther on, too far for a square of
        // 20, and StoneLamp has another material, so each gives a joined mesh of its own; Tree
        // does not match the name.
        MeshRenderer[] things = [Ball("Stone1", new(-1, 0, 9)), Ball("Stone2", new(2, 1, 9)), Ball("Tree", new(0, 0, 12)), Ball("Stone3", new(0, 0, 30)), Ball("StoneLamp", new(0, 0, 9), glass)];
        Array.ForEach(things, thing => thing.Transform.SetParent(garden.Transform));
        things[1].Transform.LocalScale = new Vector3(2);
        // Taken before joining, as the measure for the joined bounds.
        var bounds = things[0].Bounds.Including(things[1].Bounds.Min).Including(things[1].Bounds.Max);

        garden.Add(new JoinedMeshes { Nodes = ["Stone"], SquareSize = 20 });

        Assert.Equal("Joined Tree Joined Joined", Shoot());
        var joined = Device.Drawn[0];
        Assert.Equal(2 * things[0].Mesh!.TriangleCount, joined.Mesh!.TriangleCount);
        Assert.True(Vector3.Distance(bounds.Min, joined.Bounds.Min) < 1e-4f && Vector3.Distance(bounds.Max, joined.Bounds.Max) < 1e-4f);
        // Stone2 is scaled by 2, so its normals would come out with the wrong length if they were
        // not normalized after the transform.
        Assert.All(joined.Mesh.Normals, normal => Assert.Equal(1, normal.Length(), 4));
    }
}
