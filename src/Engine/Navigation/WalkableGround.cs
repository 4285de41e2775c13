using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Builds the scene's navigation mesh, when the scene is loaded, from the mesh colliders on its node and below.</summary>
public sealed class WalkableGround : Component
{
    private WalkMesh? _mesh;

    /// <summary>The box, sphere and capsule colliders on this node and below are walked round; triggers are not.</summary>
    public Node? Obstacles { get; set; }

    public float AgentRadius { get; set; } = 0.35f;

    protected override void OnEnable()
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

        Navigator.Mesh = _mesh = builder.Build();
    }

    protected override void OnDisable()
    {
        if (Navigator.Mesh == _mesh)
        {
            Navigator.Mesh = null;
        }
    }
}
