namespace Engine.Pooling;

/// <summary>Hooks for any created component of a pooled instance or its descendants, disabled or not.</summary>
public interface IPoolListener
{
    /// <summary>The instance is placed, active and counts as in use.</summary>
    void OnSpawn();

    /// <summary>The instance no longer counts as in use, but its node is still active.</summary>
    void OnDespawn();
}
