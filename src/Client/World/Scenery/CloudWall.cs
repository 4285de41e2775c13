using Engine.Rendering;

namespace Client.World;

/// <summary>Gives its renderer a wall round the node, seen from inside, with a texture that goes once from its foot to its top.</summary>
public sealed class CloudWall : Component
{
    protected override void OnCreate() => GetComponent<MeshRenderer>()?.Mesh = Shapes.Tube();

    protected override void OnDestroy() => GetComponent<MeshRenderer>()?.Mesh?.Destroy();
}
