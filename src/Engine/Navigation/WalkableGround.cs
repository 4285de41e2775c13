using Engine.Content;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Builds the scene's navigation mesh, when the scene is loaded, from the mesh colliders on its node and below.</summary>
public sealed class WalkableGround : Component, IChecksItself
{
    private WalkMesh? _mesh;

    /// <summary>The box, sphere and capsule colliders on this node and below are walked round; triggers are not.</summary>
    public Node? Obstacles { get; set; }

    public float AgentRadius { get; set; } = 0.35f;

    /// <summary>The ground and the obstacles as they stand now, in world space.</summary>
    public WalkMeshBuilder Collect()
    {
        var builder = new WalkMeshBuilder { AgentRadius = AgentRadius };
        foreach (var ground in Node.GetComponentsInChildren<MeshCollider>())
        {
            if (ground.Shape is { } shape)
            {
                builder.AddGround([.. shape.Positions.Select(ground.Transform.TransformPoint)], shape.Indices);
            }
        }

        foreach (var obstacle in Obstacles.Alive()?.GetComponentsInChildren<SolidCollider>() ?? [])
        {
            if (obstacle is { Enabled: true, IsTrigger: false })
            {
                builder.AddObstacle(obstacle.Solid.OuterPoints());
            }
        }

        return builder;
    }

    void IChecksItself.Check(DataNode data)
    {
        if (Collect().Build().PolygonCount == 0)
        {
            throw data.Error($"Nothing of \"{Name}\" can be walked on: it needs a MeshCollider with level ground, on it or below.");
        }
    }

    protected override void OnEnable() => Navigator.Mesh = _mesh = Collect().Build();

    protected override void OnDisable()
    {
        if (Navigator.Mesh == _mesh)
        {
            Navigator.Mesh = null;
        }
    }
}
