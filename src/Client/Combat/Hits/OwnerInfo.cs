namespace Client.Combat;

/// <summary>Names the character on whose behalf a hit-box, missile, effect or form was spawned.</summary>
public sealed class OwnerInfo : Component
{
    private Node? _owner;
    private Entity? _entity;

    [Transient]
    public Node? OwnerGO
    {
        get => _owner.Alive();
        set
        {
            _owner = value;
            if (value.IsAlive())
            {
                _entity = value.GetComponent<Entity>();
            }
        }
    }

    public Entity? OwnerEntity => _entity = _entity.Alive() ?? OwnerGO?.GetComponent<Entity>();

    /// <summary>The character behind a node: the one that its owner record names, or else the node itself.</summary>
    public static Node? Behind(Node node) => node.GetComponent<OwnerInfo>() is { } record ? record.OwnerGO : node;

    public void Reset() => (_owner, _entity) = (null, null);

    public void Copy(OwnerInfo other) => _owner = other._owner;
}
