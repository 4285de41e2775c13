using Engine.Content;

namespace Client.Resources;

/// <summary>Lets effects and projectiles be tried in a scene where no manager is registered.</summary>
public sealed class ObjectPoolManagerForTest : SingletonMono<ObjectPoolManagerForTest>
{
    private readonly PoolShelf _shelf = new();

    public Node Spawn(Template prefab, Vector3 pos, Quaternion rot, string poolName) => _shelf.Spawn(prefab, pos, rot, poolName);
}
